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
    /// <summary>How far from the unit's heart nothing may hide it: to its sides and above.</summary>
    private const float Aside = 0.35f, Above = 0.5f;

    /// <summary>What is wider is a floor or the horizon, and stays.</summary>
    private const float MostWidth = 10;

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

    /// <summary>What could hide the unit on whose crane the camera is, and what would have. The latter is not drawn during the shot.</summary>
    private readonly List<ModelView> m_around = [], m_hidden = [];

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
        if (Node.GetAbove<Actor>() is { } unit)
            m_around.AddRange(Loop.FindAll<ModelView>().Where(body => body.Width < MostWidth && body.Node.GetAbove<Actor>() != unit));
        Animation?.Play();
        Animation?.Sample();
        OnLateUpdate();
        m_borrowed.Node.Jump();
        return Animation?.Clip?.Length ?? 0;
    }

    /// <summary>Leaves a unit out of the shot.</summary>
    public void Hide(Actor unit)
    {
        foreach (var body in unit.Node.EachBelow<ModelView>())
        {
            if (!body.Enabled)
                continue;
            body.Enabled = false;
            m_hidden.Add(body);
        }
    }

    /// <summary>Shows again what was hidden, and returns the camera with its old settings.</summary>
    public void Inactivate()
    {
        foreach (var body in m_hidden)
            if (body.Alive())
                body.Enabled = true;
        m_hidden.Clear();
        if (s_running != this)
            return;
        s_running = null;
        Animation?.Stop();
        m_around.Clear();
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
            ClearSight(eye, unit);
    }

    /// <summary>Hides whatever stands between the camera and the unit: cover, machines, gates, and other units.</summary>
    private void ClearSight(Node eye, Actor unit)
    {
        var (from, heart, side) = (eye.WorldPosition, unit.HitPosition, eye.Right * Aside);
        for (var i = m_around.Count - 1; i >= 0; i--)
        {
            var body = m_around[i];
            if (!body.Alive() || !body.Enabled || !body.Node.IsActive || !(body.IsBetween(from, heart + side) || body.IsBetween(from, heart - side) || body.IsBetween(from, heart + new Vector3(0, Above, 0))))
                continue;
            body.Enabled = false;
            m_hidden.Add(body);
            m_around.RemoveAt(i);
        }
    }
}
