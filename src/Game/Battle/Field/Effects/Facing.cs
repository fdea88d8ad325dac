using OVMod.Engine.Models;
using OVMod.Engine.Rendering;

/// <summary>Turns to the camera, or only about one axis.</summary>
public sealed class OVBillboard : Component
{
    public enum LockAxis { NONE = 0, X = 1, Y = 2, Z = 3 }

    public LockAxis m_lockedAxis;

    private Camera? m_camera;

    protected override void OnStart() => m_camera = Loop.FindFirst<Camera>();

    protected override void OnUpdate()
    {
        if (!m_camera.Alive())
            return;
        Vector3 own = Node.WorldPosition, place = m_camera.Node.WorldPosition;
        if (m_lockedAxis != LockAxis.NONE)
            place[(int)m_lockedAxis - 1] = own[(int)m_lockedAxis - 1];
        Node.LookAt(place);
    }
}

/// <summary>Stands as the camera does.</summary>
public sealed class Billboard : Component
{
    /// <summary>Only once.</summary>
    public bool m_oneTime = true;

    private Camera? m_camera;

    protected override void OnUpdate()
    {
        m_camera = m_camera.OrNull() ?? Loop.FindFirst<Camera>();
        if (m_camera is null)
            return;
        Node.WorldRotation = m_camera.Node.WorldRotation;
        if (m_oneTime)
            Enabled = false;
    }
}

/// <summary>Turns against its parent.</summary>
public sealed class InverseRotation : Component
{
    protected override void OnUpdate()
    {
        if (Node.Parent is { } parent)
            Node.Rotation = Angles.FromEuler(-Angles.ToEuler(parent.WorldRotation));
    }
}

/// <summary>Sways to and fro.</summary>
public sealed class SinusWiggle : Component
{
    public bool animate = true;
    public float multiplier = 5, timeFactor = 0.5f;

    protected override void OnUpdate()
    {
        if (animate)
            Node.WorldRotation = Angles.FromEuler(0, MathF.Sin((float)(GameTime.Now * timeFactor % MathF.Tau)) * multiplier, 0);
    }
}

/// <summary>A sky that goes along with the camera.</summary>
public sealed class OVSkybox : Component
{
    private static readonly Vector3 s_below = new(0, 1.5f, 0);

    private Node? m_mainCameraTransform;
    private ModelView? m_meshRenderer;

    protected override void OnCreate() => m_meshRenderer = Get<ModelView>();

    protected override void OnEnable()
    {
        if (m_meshRenderer.Alive())
            m_meshRenderer.Enabled = true;
        m_mainCameraTransform = m_mainCameraTransform.OrNull() ?? Loop.FindFirst<Camera>()?.Node;
    }

    public void SetMaterial(ToneSet material)
    {
        if (m_meshRenderer.Alive())
            m_meshRenderer.Tones = material;
    }

    protected override void OnLateUpdate()
    {
        if (m_mainCameraTransform.Alive())
            Node.WorldPosition = m_mainCameraTransform.WorldPosition - s_below;
    }
}
