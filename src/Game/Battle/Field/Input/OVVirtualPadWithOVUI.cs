using OVMod.Engine.Ui;

/// <summary>A virtual pad made of widgets. A drag is measured from the pixel where the finger came down.</summary>
public sealed class OVVirtualPadWithOVUI : OVVirtualPadBase
{
    public override void SetPosition(Node part, Vector3 position) => part.Position = position with { Z = part.Position.Z };

    protected override bool Initialize()
    {
        if (!base.Initialize())
            return false;
        if (m_collider is null)
            OVMod.Logger.Error("ORVANE - NO COLLIDER ATACHED TO THIS OBJECT");
        return m_collider is not null;
    }

    protected override void InitOriginValues()
    {
        m_colliderCamera.ToPixel(m_movingStick!.WorldPosition, out m_touchOriginScreen);
        m_movingPartOrigin = m_movingStick.Position;
    }

    /// <summary>Touches on a dialog that covers the pad are ignored.</summary>
    protected override bool Colliding(OVTouch touch) => touch.Active && AABBContains(touch.position) && Picker.Pick(touch.position, m_colliderCamera) == m_colliderObject;

    protected override void ProcessTouch(OVTouch touch)
    {
        m_touchOriginScreen = touch.position;
        if (m_usingFirstTouchePosition && Picker.ToLocal(m_movingStick!.Parent!, m_colliderCamera, touch.position, out var place))
            MoveOrigin(new Vector3(place, m_movingPartOrigin.Z));
    }
}
