using OVMod.Engine.Ui;

/// <summary>Sums up the pinching of two fingers: the value rises as they come together.</summary>
public sealed class OVPinchZoom : Component
{
    /// <summary>For each pixel.</summary>
    public float m_zoomSpeed = 0.5f;
    public float m_zoomValue;

    protected override void OnUpdate()
    {
        if (Pointer.Touches is [var one, var other])
            m_zoomValue += (Vector2.Distance(one.Position - one.Delta, other.Position - other.Delta) - Vector2.Distance(one.Position, other.Position)) * m_zoomSpeed;
    }
}
