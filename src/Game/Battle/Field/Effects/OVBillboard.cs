/*
 * Looks up a camera once at the start and turns the object to it in every update; without a living
 * camera the object keeps its rotation.
 */
using OVMod.Engine.Rendering;

/// <summary>Turns its object to the camera, or only about one axis.</summary>
public sealed class OVBillboard : Component
{
    /// <summary>
    /// The values matter: less one, they are the index of the vector component.
    /// </summary>
    public enum LockAxis { NONE = 0, X = 1, Y = 2, Z = 3 }

    public LockAxis m_lockedAxis;

    private Camera? m_camera;

    protected override void OnStart() => m_camera = Loop.FindFirst<Camera>();

    protected override void OnUpdate()
    {
        if (!m_camera.Alive())
            return;
        Vector3 own = Node.WorldPosition, place = m_camera.Node.WorldPosition;
        // With Y locked, an object at height 2 looks at the camera's place as if that were at
        // height 2 too, so it does not tilt.
        if (m_lockedAxis != LockAxis.NONE)
            place[(int)m_lockedAxis - 1] = own[(int)m_lockedAxis - 1];
        Node.LookAt(place);
    }
}
