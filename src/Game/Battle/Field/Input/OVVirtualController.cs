using OVMod.Engine.Ui;

/// <summary>Base of controls that react to touches which begin in their area of the screen.</summary>
public class OVVirtualController : Component
{
    protected TouchBox? m_collider;
    protected IUiView m_colliderCamera = ScreenView.Instance;

    public void InitCollider(Node node) => (m_collider, m_colliderCamera) = (node.Get<TouchBox>(), OVCameraUtils.FindCamera(node));

    /// <summary>True when the pixel lies in the area, edges included.</summary>
    public bool AABBContains(Vector2 pixel)
    {
        if (!m_collider.Alive())
            return false;
        var (box, world) = (m_collider.Box, m_collider.Node.World);
        return m_colliderCamera.ToPixel(Vector3.Transform(new Vector3(box.Left, box.Bottom, 0), world), out var low)
            && m_colliderCamera.ToPixel(Vector3.Transform(new Vector3(box.Right, box.Top, 0), world), out var high)
            && Vector2.Clamp(pixel, Vector2.Min(low, high), Vector2.Max(low, high)) == pixel;
    }
}
