namespace OVMod.UI.Ship;

/// <summary>
/// Puts a page's ship into the scene behind it and draws the camera back until the whole ship is seen. The ship is destroyed
/// with the page.
/// </summary>
public sealed class ShipStage : Component
{
    private const float StartShare = 0.72f, Pace = 2;

    /// <summary>The camera's position in units of the ship's radius: aside, above, behind.</summary>
    private Vector3 m_eye = new(0, 0, -1);

    private DisplayGroup.Group? m_group;

    public Entity.Ship? ShipEntity { get; private set; }

    public void Show(Data.Ship? model)
    {
        if (ShipEntity.Alive() && ShipEntity.Reference == model)
            return;
        ShipEntity.OrNull()?.Node.Destroy();
        ShipEntity = null;
        if ((m_group ??= DisplayGroup.Current) is not { m_attachInfo.Length: > 0 } group || Data.ShipTable.Instantiate(model) is not { } node)
            return;
        group.Attach(0, node);
        ShipEntity = node.Get<Entity.Ship>()!;
        if (Dock.Owned(model) is { } owned)
            ShipEntity.SetInstance(owned);
        else
            ShipEntity.SetReference(model!);
        node.SetActive(IsRunning);
        if (!IsRunning || !group.m_cameraPosition.Alive())
            return;
        group.m_cameraPosition.Position = m_eye * ShipEntity.m_radius * StartShare;
        group.m_cameraPosition.Jump();
    }

    protected override void OnEnable() => ShipEntity.Reveal(true);

    protected override void OnDisable() => ShipEntity.Reveal(false);

    protected override void OnDestroy() => ShipEntity.OrNull()?.Node.Destroy();

    protected override void OnLateUpdate()
    {
        if (ShipEntity.Alive() && m_group?.m_cameraPosition.OrNull() is { } eye)
            eye.Position = Vector3.Lerp(eye.Position, m_eye * ShipEntity.m_radius, Math.Min(1, Pace * GameTime.Delta));
    }
}
