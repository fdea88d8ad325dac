using OVMod.Engine.Ui;

/// <summary>Adds up how far two fingers are pinched: the value rises as they come together.</summary>
public sealed class OVPinchZoom : Component
{
    /// <summary>Change of the value for each pixel.</summary>
    public float m_zoomSpeed = 0.5f;
    public float m_zoomValue;

    protected override void OnUpdate()
    {
        if (Pointer.Touches is [var one, var other])
            m_zoomValue += (Vector2.Distance(one.Position - one.Delta, other.Position - other.Delta) - Vector2.Distance(one.Position, other.Position)) * m_zoomSpeed;
    }
}
