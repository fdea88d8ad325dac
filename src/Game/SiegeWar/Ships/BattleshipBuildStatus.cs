/*
 * Polls the local player's construction on each update and swaps the progress display for the
 * completed one when the work is done. SetBattleship arms it, OnUpdate draws until completion
 * clears IsBuilding, and OnTakeOver then ends the build through the server.
 */
using OVMod.Engine.Ui;
using OVMod.UI.Ship;
using static OVMod.UI.Ship.Dock;

namespace OVMod.UI;

/// <summary>Shows the progress of the ship under construction, and takes it over when it is finished.</summary>
public sealed class BattleshipBuildStatus : Component
{
    private Label? m_timeLabel;
    private ProgressBar? m_progressBar;
    private Cost? m_immediatelyCost;
    private Node? m_buildProgressObject, m_buildCompletedObject;
    private TimeLeft m_countdown;

    public Data.Ship? RefShip { get; private set; }

    public bool IsBuilding { get; private set; }

    public void SetBattleship(Data.Ship refShip)
    {
        (RefShip, IsBuilding, m_countdown) = (refShip, true, default);
        // Draws without waiting for the next update; the countdown was reset above, so the time is
        // printed even if it equals the last one shown.
        OnUpdate();
    }

    protected override void OnUpdate()
    {
        if (!IsBuilding || PlayerManager.LocalPlayer is not { IsBuildingShip: true } player)
            return;
        // Once this turns false, the groups below are switched one last time and later updates
        // return at the top.
        IsBuilding = !player.IsBattleshipBuildCompleted;
        m_buildProgressObject.Reveal(IsBuilding);
        m_buildCompletedObject.Reveal(!IsBuilding);
        m_timeLabel.Reveal(IsBuilding);
        if (!IsBuilding || !m_countdown.Show(m_timeLabel, player.BattleshipBuildTime))
            return;
        // BuildTime is in minutes: for 10 minutes and 150 seconds left the value is 150 / 600 =
        // 0.25, so the bar shrinks as work goes on. Max keeps a build time of 0 from dividing by
        // zero.
        m_progressBar.Fill((float)(player.BattleshipBuildTime / Math.Max(1, RefShip!.BuildTime * 60)));
        m_immediatelyCost.OrNull()?.SetCost(player.CalculateImmShipBuildCost(), EPOINT_TYPE.CASH_POINTS);
    }

    public void OnTakeOver()
    {
        if (RefShip is null || PlayerManager.LocalPlayer?.IsBattleshipBuildCompleted != true)
            return;
        EndBuild(RefShip, () => DialogManager.Notice("BATTLESHIP_BUILD_COMPLETION_MESSAGE"));
    }
}
