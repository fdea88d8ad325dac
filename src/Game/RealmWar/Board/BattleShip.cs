using OVMod.Engine.Rendering;

namespace OVMod.UI.RvR;

/// <summary>The player's own ship, with the circles within which teams fight and units explore.</summary>
public sealed class BattleShip : Carrier
{
    private const int RingPoints = 72;

    private LineView? m_battleRange, m_exploreRange;
    private Node? m_halo;

    /// <summary>The ship's place beside a point's model, and how far it moves into view as it shrinks for the close view.</summary>
    private Vector3 m_berth, m_closeUp;
    private Data.Ship? m_battleShip;

    public void SetBattleShip(Data.Ship? battleShip) => m_battleShip = battleShip;

    public void BuildBattleShip()
    {
        if (m_battleShip is null)
            return;
        ShowHull(m_battleShip);
        BuildRing(m_battleRange, OVMod.RvR.Map.DispatchRange);
        BuildRing(m_exploreRange, OVMod.RvR.Map.ExploreRange);
    }

    public void ShowRanges(bool show)
    {
        m_halo?.SetActive(show);
        m_battleRange?.Enabled = show;
        m_exploreRange?.Enabled = show;
    }

    public void OnInfo() => DialogManager.Open("RVR_MOVING_BATTLESHIP_INFO_DIALOG");

    protected override void ShowOffing()
    {
        m_rotationAnchor?.Position = m_berth * (1 - Offing) + m_closeUp * (1 - Size);
        m_rotationAnchor?.Scale = new Vector3(Size);
    }

    private static void BuildRing(LineView? ring, float radius) => ring?.Points =
        [.. Enumerable.Range(0, RingPoints).Select(i => MathF.SinCos(i * MathF.Tau / RingPoints)).Select(at => new Vector3(at.Cos, at.Sin, 0) * radius)];
}
