namespace OVMod.UI;

/// <summary>Keeps its widget over a place of the scene.</summary>
[Order(Orders.FloatingWidgets)]
public class Floater : Component
{
    public Node? Anchor { get; set; }

    /// <summary>In units of the screen.</summary>
    public Vector3 Offset { get; set; }

    protected override void OnLateUpdate()
    {
        if (!Anchor.Alive() || Scene.Scene.CurInstance?.m_mainCamera.OrNull() is not { } camera)
            return;
        Node.WorldPosition = FloatingManager.ToScreen(camera, Anchor.WorldPosition);
        Node.Position += Offset;
    }
}
