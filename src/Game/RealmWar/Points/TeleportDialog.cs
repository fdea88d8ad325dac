using OVMod.Engine.Rendering;

namespace OVMod.UI;

/// <summary>
/// The short scene after a jump, in both wars: the battleship drifts, shoots away, and the dialog closes itself. Until then
/// it cannot be left. Its template hides the lobby's bar with a <see cref="LobbyNavigationHider"/>.
/// </summary>
public sealed class TeleportDialog : Dialog
{
    private float m_cameraFov = 90;
    private AudioClip? m_teleportSfxClip;
    private Instance.Ship? m_ship;
    private Node? m_model;
    private Camera? m_dstCamera;
    private float m_befFov;
    private bool m_increaseFov, m_hasArrived;

    /// <summary>Sets the ship that jumps. Call it before the dialog's first tick.</summary>
    public void SetShip(Instance.Ship? ship) => m_ship = ship;

    public override bool MayLeave => m_ship is null || m_hasArrived;

    protected override void OnStart()
    {
        base.OnStart();
        var group = DisplayGroup.Current;
        m_dstCamera = group?.m_specifyCamera.OrNull() ?? Scene.Scene.CurInstance?.m_mainCamera.OrNull();
        m_befFov = m_dstCamera?.FieldOfView ?? 0;
        if (m_ship is null)
            return;
        if (group is { m_attachInfo.Length: > 0 } && (m_model = Data.ShipTable.Instantiate(m_ship.Reference)) is { } model)
        {
            group.Attach(0, model);
            group.m_cameraPosition.OrNull()?.Position = new Vector3(0, 0, -(model.Get<Entity.Ship>()?.m_radius ?? 0));
        }
        Jump();
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        if (m_increaseFov && m_dstCamera.Alive())
            m_dstCamera.FieldOfView = float.Lerp(m_dstCamera.FieldOfView, m_cameraFov, GameTime.Delta);
    }

    protected override void OnDestroy()
    {
        if (m_increaseFov && m_dstCamera.Alive())
            m_dstCamera.FieldOfView = m_befFov;
        m_model.OrNull()?.Destroy();
        Bus.Send(Message.TUTORIAL_TRIGGER);
        base.OnDestroy();
    }

    /// <summary>Made of delayed calls, which go on when something covers the dialog.</summary>
    private void Jump()
    {
        if (m_model.Alive())
            OVTransform.MoveBy(m_model, m_model.Forward * 50, 2, "linear", false);
        Delay(0.5f, ShootAway);
        Delay(1.5f, () => OVFadeController.FadeOut(0.5f));
        Delay(2, Arrive);
    }

    private void ShootAway()
    {
        m_increaseFov = true;
        if (m_model.Alive())
        {
            OVTransform.MoveBy(m_model, m_model.Forward * 10000, 2, "easeInQuart", false);
            OVTransform.ScaleTo(m_model, new Vector3(2, 1, 150), 2, "easeInCubic");
        }
        Audio.Manager.Instance?.PlayUISfx(m_teleportSfxClip);
    }

    /// <summary>Restores the camera's field of view before the next display group sets its own.</summary>
    private void Arrive()
    {
        (m_increaseFov, m_hasArrived) = (false, true);
        if (m_dstCamera.Alive())
            m_dstCamera.FieldOfView = m_befFov;
        OVFadeController.FadeIn(0.5f);
        OnBack();
    }
}
