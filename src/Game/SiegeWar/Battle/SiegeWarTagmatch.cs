/*
 * Runs a battle for a planet as a versus scene whose opponent comes from the war's system.
 * OnCreate hangs a model of the planet in the scene. After the fight, ReportPlayResult sends the
 * result with the ship's id and the play time, and OpenResultDialog shows the answer.
 */
using HttpRecvData;
using OVMod.Data;
using OVMod.Instance;
using OVMod.SubSystem;
using OVMod.UI;

namespace OVMod.Scene;

/// <summary>A battle for a planet. The war's system has started it with the server, and knows the place and the defender.</summary>
public abstract class SiegeWar : Versus
{
    public override Player? Opponent => War?.Opponent;

    public override string GetExitPrice() => "LEAVE_COSTS_ATTACK";

    protected static SiegeWarSystem? War => SiegeWarSystem.Instance;
}

/// <summary>Crew against crew, one unit at a time, high over the planet.</summary>
public sealed class SiegeWarTagmatch : SiegeWar
{
    public Node? m_planetAnchor;

    protected override double PrepareSeconds => 5;

    protected override void OnCreate()
    {
        base.OnCreate();
        InstantiatePlanet();
    }

    protected override MatchInfoDialog? OpenMatchInfo() => DialogManager.Open<MatchInfoDialog>("SIEGEWAR_MATCH_INFO_DIALOG");

    protected override void ReportPlayResult(ERESULT_TYPE result)
    {
        Logger.Trace("Report siege war result: " + result);
        // Without a ship or the war's system there is nothing to send, so the failure handler is
        // called directly.
        if (PlayerManager.LocalPlayer?.SiegeWarBattleShip is { } ship && War is { } war)
            war.SiegeWarBattleEnd((byte)result, ship.RefId, (uint)PlayTime, OnCompletedPlayReport, OnFailedPlayReport);
        else
            OnFailedPlayReport(0);
    }

    protected override void OpenResultDialog(IRecv response)
    {
        // If the answer has another type or the dialog does not open, play ends at once without
        // showing a result.
        if (response is SSiegeWarBattelEndRecv answer && DialogManager.Open<SiegeWarResultDialog>("SIEGEWAR_RESULT_DIALOG") is { } dialog)
            dialog.UpdateInfo((int)answer.Result, answer.Reward ?? default);
        else
            OnEndPlay();
    }

    private void InstantiatePlanet()
    {
        // The model is found by the war's board and the point's tile number. If any link is
        // missing, the scene goes on without a planet.
        if (!m_planetAnchor.Alive() || War is not { CurStartBattleWar: { } war, CurStartBattlePoint: { } point }
            || TileMapInfoTable.Instance.Find(war.TileMapId, point.TileId)?.GetPlanetObject() is not { } planet)
            return;
        planet.Attach(m_planetAnchor);
        planet.SetLayer(m_planetAnchor.Layer);
    }
}
