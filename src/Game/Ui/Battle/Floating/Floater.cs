namespace OVMod.UI;

/// <summary>Keeps its widget above an object of the scene.</summary>
[Order(Orders.FloatingWidgets)]
public class Floater : Component
{
    public Node? Anchor { get; set; }

    /// <summary>The distance from the object's place on the screen, in screen units.</summary>
    public Vector3 Offset { get; set; }

    protected override void OnLateUpdate()
    {
        if (!Anchor.Alive() || Scene.Scene.CurInstance?.m_mainCamera.OrNull() is not { } camera)
            return;
        Node.WorldPosition = FloatingManager.ToScreen(camera, Anchor.WorldPosition);
        Node.Position += Offset;
    }
}
