using OVMod.Engine.Motion;
using OVMod.Engine.Rendering;
using OVMod.Entity;

namespace OVMod.Cam;

/// <summary>
/// A camera crane: it borrows the main camera for one shot. The camera follows the crane's mount without being its child, so
/// a crane that is destroyed with its unit does not take the camera along.
/// </summary>
[Order(Orders.Cameras + 1)]
public sealed class Jimmyjib : Component
{
    /// <summary>How near the line of sight an enemy's edge may be, and how far enemies are looked for, in metres.</summary>
    private const float SightWidth = 0.6f, SightRange = 6;

    private static Jimmyjib? s_running;

    /// <summary>The camera to borrow.</summary>
    public Camera? m_srcCamera;
    /// <summary>The mount that the camera follows, and the object that it looks at.</summary>
    public Node? m_attachTarget, m_lookAtTarget;
    public float m_fov = 60;

    private Camera? m_borrowed;
    private float m_befFov;
    private bool m_keptWidth;
    private Vector3 m_befPosition;
    private Quaternion m_befRotation;

    /// <summary>The bodies that would hide the unit on whose crane the camera is. They are not drawn during the shot.</summary>
    private readonly List<ModelView> m_hidden = [];

    private ClipAnimation? Animation => Get<ClipAnimation>();

    public bool IsEnd => Animation is not { IsPlaying: true, Clip: { } clip } player || player[clip.Name]!.Time >= clip.Length;

    public void Set(Camera? camera, Node? foot)
    {
        m_srcCamera = camera;
        if (foot is not null)
            Node.Attach(foot);
    }

    /// <summary>Starts the shot and returns its length in seconds. A crane whose shot still runs is stopped first.</summary>
    public float Activate()
    {
        s_running.OrNull()?.Inactivate();
        if (!m_srcCamera.Alive())
            return 0;
        (s_running, m_borrowed) = (this, m_srcCamera);
        Node.SetActive(true);
        Controller.Pause(true);
        (m_befFov, m_befPosition, m_befRotation) = (m_borrowed.FieldOfView, m_borrowed.Node.Position, m_borrowed.Node.Rotation);
        (m_keptWidth, m_borrowed.KeepsWidth, m_borrowed.FieldOfView) = (m_borrowed.KeepsWidth, true, m_fov); // a shot's field of view is its width
        Animation?.Play();
        Animation?.Sample();
        OnLateUpdate();
        m_borrowed.Node.Jump();
        return Animation?.Clip?.Length ?? 0;
    }

    /// <summary>Returns the camera with its old settings.</summary>
    public void Inactivate()
    {
        if (s_running != this)
            return;
        s_running = null;
        Animation?.Stop();
        foreach (var body in m_hidden)
            if (body.Alive())
                body.Enabled = true;
        m_hidden.Clear();
        if (m_borrowed.Alive())
        {
            (m_borrowed.FieldOfView, m_borrowed.Node.Position, m_borrowed.Node.Rotation) = (m_befFov, m_befPosition, m_befRotation);
            m_borrowed.KeepsWidth = m_keptWidth;
            m_borrowed.Node.Jump();
        }
        m_borrowed = null;
        Controller.Pause(false);
    }

    protected override void OnDisable() => Inactivate();

    protected override void OnLateUpdate()
    {
        if (!m_borrowed.Alive())
            return;
        var (eye, mount) = (m_borrowed.Node, m_attachTarget ?? Node);
        (eye.WorldPosition, eye.WorldRotation) = (mount.WorldPosition, mount.WorldRotation);
        if (m_lookAtTarget.Alive() && Vector3.Distance(m_lookAtTarget.WorldPosition, eye.WorldPosition) > 0.001f)
            eye.LookAt(m_lookAtTarget.WorldPosition);
        if (Node.GetAbove<Actor>() is { } unit)
            ClearSight(eye.WorldPosition, unit);
    }

    private void ClearSight(Vector3 eye, Actor unit)
    {
        var way = (unit.Node.WorldPosition - eye) with { Y = 0 };
        if (unit.FindNearestEnemyList(SightRange) is not { } enemies || way.LengthSquared() < 0.01f)
            return;
        foreach (var enemy in enemies)
        {
            var place = (enemy.Node.WorldPosition - eye) with { Y = 0 };
            var share = Math.Max(0, Vector3.Dot(place, way) / way.LengthSquared());
            if (share >= 1 || (place - way * share).Length() > enemy.ColliderSize + SightWidth)
                continue;
            foreach (var body in enemy.Node.EachBelow<ModelView>())
                if (body.Enabled)
                {
                    body.Enabled = false;
                    m_hidden.Add(body);
                }
        }
    }
}
