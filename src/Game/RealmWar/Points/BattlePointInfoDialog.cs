/*
 * Hands the point and its two lists of captains to the info widget and the list panel, and moves
 * the main camera meanwhile. SetBattlePoint has to run before OnStart, which reads the point to
 * decide on the move. Closing eases the camera back, and OnDestroy puts it back at once if the
 * dialog goes without closing.
 */
using OVMod.Instance;

namespace OVMod.UI.RvR;

/// <summary>Shows a point with the captains who are stationed there, while the camera slowly approaches the planet.</summary>
public sealed class BattlePointInfoDialog : Dialog
{
    private BattlePointInfo? m_battlePointInfo;
    private StationedPlayerListPanel? m_playerListPanel;

    /// <summary>How far the camera moves from its own place.</summary>
    private Vector3 m_zoom = new(-20, 0, 50);
    /// <summary>
    /// Null while no return is owed: before the zoom, for points that are not battle points, and
    /// once closing has begun.
    /// </summary>
    private Node? m_zoomedCamera;

    public BattlePoint? BattlePoint { get; private set; }

    public void SetBattlePoint(BattlePoint point, List<CConsociate> redConsociate, List<CConsociate> blueConsociate)
    {
        BattlePoint = point;
        m_battlePointInfo?.SetBattlePoint(point);
        m_playerListPanel?.Initialize(PlayerManager.LocalPlayer?.AssignedRealm ?? EREALM_TYPE.REALM_NONE, point, redConsociate, blueConsociate);
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (BattlePoint?.Reference?.IsBattlePoint == true && (m_zoomedCamera = Scene.Scene.CurInstance?.m_mainCamera.OrNull()?.Node) is { } camera)
            OVTransform.MoveTo(camera, m_zoom, 10, "easeOutCubic", isLocal: true);
    }

    protected override void OnPrepareToClose()
    {
        base.OnPrepareToClose();
        if (m_zoomedCamera.Alive())
            OVTransform.MoveTo(m_zoomedCamera, Vector3.Zero, 0.35f, "easeInCubic", isLocal: true);
        // Forgetting the camera keeps OnDestroy from cutting short the return that has just begun.
        m_zoomedCamera = null;
    }

    protected override void OnDestroy()
    {
        if (m_zoomedCamera.Alive())
        {
            // The move is stopped first, or it could carry the camera away again after the reset.
            Tween.Stop(m_zoomedCamera, TweenKind.Move);
            m_zoomedCamera.Position = Vector3.Zero;
        }
        base.OnDestroy();
    }
}
