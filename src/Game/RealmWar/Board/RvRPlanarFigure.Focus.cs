using OVMod.Entity.Tile;
using OVMod.Instance;

namespace OVMod.UI.RvR;

// Switches between the overview and the view of one point.
public sealed partial class RvRPlanarFigure
{
    private const float FadeSeconds = 0.5f, CloseUpShipSize = 0.4f, Hidden = 0.001f, RideSeconds = 2;

    private Node? m_cameraAnchor;
    private Structure? m_focusedStructure;
    private float m_alpha = 1;

    /// <summary>The models that stay while the board is faded out: the point in focus, and a cannon's target.</summary>
    private readonly HashSet<Node> m_keptModels = [];

    public void OnOpenBattlePointInfo(BattlePoint battlePoint)
    {
        if (battlePoint.Reference is not { } row || War.FocusedPoint is not null)
            return;
        var name = row.IsCannonPoint ? "RVR_CANNON_DIALOG" : row.IsBase ? "RVR_SPACESHIP_DIALOG" : row.IsHole ? "RVR_BLACKHOLE_DIALOG" : "RVR_BATTLE_POINT_DIALOG";
        if (DialogManager.Open<StructureDialog>(name, row.NameCode) is not { } dialog)
            return;
        SetFocusedMode(battlePoint, true);
        dialog.SetBattlePoint(battlePoint, this, m_focusedStructure, OnMoveToBattlePoint, OnTeleported, ResetFocusMode);
    }

    /// <summary>Moves the camera to a point. When it comes from the overview, the rest of the board fades out.</summary>
    public void SetFocusedMode(BattlePoint battlePoint, bool isFocusedFromMap)
    {
        m_focusedStructure.OrNull()?.SetFocus(false);
        m_keptModels.Clear();
        m_focusedStructure = InstantiateStructure(battlePoint);
        if (isFocusedFromMap)
            FadeBoard(0);
        ShowOverview(false);
        if (m_focusedStructure is null)
            return;
        m_focusedStructure.SetFocus(true);
        SpaceMapController.Current?.SetFocusedMode(m_focusedStructure.Node);
    }

    public void ResetFocusMode()
    {
        if (!this.Alive())
            return;
        Node.GetBelow<SpaceMapController>(true)?.ResetFocusMode();
        FadeBoard(1);
        ShowOverview(true);
        m_focusedStructure.OrNull()?.SetFocus(false);
        m_focusedStructure = null;
        OnUpdatePointStatus(0);
    }

    /// <summary>
    /// Moves the camera to another place and turns it to lookAt, until the next change of focus. For use while a point is in
    /// focus. The player's ship is not shown meanwhile, since it may lie between the two.
    /// </summary>
    public void Ride(Vector3 place, Vector3 lookAt)
    {
        m_battleShip?.Size = Hidden;
        if (!m_cameraAnchor.Alive())
            return;
        Tween.MoveTo(m_cameraAnchor, place, RideSeconds, "easeInOutQuart", world: true);
        Tween.RotateTo(m_cameraAnchor, Angles.Looking(lookAt - place, Vector3.UnitY), RideSeconds, "easeInOutQuart", world: true);
    }

    private void OnFocusedBattlePoint(BattlePointIndicator indicator, bool cameraMove)
    {
        if (indicator.BattlePoint is { } point)
            OnOpenBattlePointInfo(point);
    }

    private void ShowOverview(bool show)
    {
        m_baseGridObject.Reveal(show);
        IndicatorGroup.Reveal(show);
        m_battleShip.OrNull()?.ShowRanges(show);
        m_battleShip.OrNull()?.ShowRoute(show);
        foreach (var explorer in m_explorerCarrierTable.Values)
            explorer.Node.SetActive(show);
    }

    private void FadeBoard(float to) => Tween.Value(m_mapBasePosition, m_alpha, to, FadeSeconds, SetBoardAlpha);

    /// <summary>Fades the cells, shrinks rocks and models until they are gone, and shrinks ships to a size that suits the close view.</summary>
    private void SetBoardAlpha(float alpha)
    {
        m_alpha = alpha;
        foreach (var area in m_areaList)
            area.Alpha = alpha;
        foreach (var (node, size) in m_solids)
        {
            var share = m_keptModels.Contains(node) ? 1 : alpha;
            node.Scale = size * Math.Max(share, 0.01f);
            node.SetActive(share > 0);
        }

        m_frontier?.Light = alpha;
        var shipSize = float.Lerp(CloseUpShipSize, 1, alpha);
        m_battleShip?.Size = shipSize;
        foreach (var carrier in m_playerCarrierTable.Values)
            carrier.Size = shipSize;
    }
}
