using OVMod.Engine.Rendering;

namespace OVMod.UI.SiegeWar;

/// <summary>Something on the board that replays a voyage. No position is ever sent: the server's times and the way are enough.</summary>
public class SiegeWarCarrier : Component
{
    private const float TurnRate = 3;

    protected Node? m_rotationAnchor;
    protected SiegeWarPlanarFigure? m_figure;

    /// <summary>Shows what is left of the way. It lies on the board, not on the carrier.</summary>
    protected LineView? m_pathLineRenderer;

    private List<Vector3> m_route = [];
    private DateTime m_startTime, m_endTime;
    private Action<SiegeWarCarrier>? m_callback;

    public bool IsMoving => m_route.Count > 0;

    /// <summary>Where it lies; none while it is under way.</summary>
    public Point? Cell { get => IsMoving ? null : field; private set; }

    public DateTime EndTime => m_endTime;

    /// <summary>Which of the places beside a planet or station is its own; below 0 it has none and keeps to the edge.</summary>
    public int Berth { get; set; } = -1;

    public void Init(SiegeWarPlanarFigure figure)
    {
        m_figure = figure;
        m_pathLineRenderer.OrNull()?.Node.Attach(Node.Parent!);
    }

    /// <summary>False when there is nothing to replay: the voyage is over, which the callback hears at once, or there is no way.</summary>
    public bool Move(Point startPoint, Point destPoint, DateTime startTime, DateTime endTime, bool bShowPathLine, Action<SiegeWarCarrier>? callback)
    {
        Set(destPoint);
        if (UCTime.IsOver(endTime))
        {
            callback?.Invoke(this);
            return false;
        }
        (m_route, m_startTime, m_endTime, m_callback) = (m_figure!.Route(startPoint, destPoint, Berth), startTime, endTime, callback);
        if (!IsMoving)
            return false;
        if (bShowPathLine && m_pathLineRenderer.Alive())
            m_pathLineRenderer.Points.AddRange(Enumerable.Reverse(m_route));
        OnMoving(true);
        Advance(1);
        Node.Jump();
        return true;
    }

    /// <summary>Lies still at a cell.</summary>
    public void Set(Point point)
    {
        Stop();
        Cell = point;
        Node.Position = m_figure!.BerthAt(point, Berth);
        if (m_rotationAnchor.Alive())
            m_rotationAnchor.Euler = new Vector3(0, SiegeWarPlanarFigure.BerthHeading, 0);
        Node.Jump();
    }

    public void Stop()
    {
        m_route.Clear();
        m_pathLineRenderer.OrNull()?.Points.Clear();
        OnMoving(false);
    }

    protected virtual void OnMoving(bool isMoving) { }

    protected override void OnUpdate()
    {
        if (!IsMoving)
            return;
        Advance(Math.Min(GameTime.Delta * TurnRate, 1));
        if (!UCTime.IsOver(m_endTime))
            return;
        Stop();
        m_callback?.Invoke(this);
    }

    protected override void OnDestroy() => m_pathLineRenderer.OrNull()?.Node.Destroy();

    private void Advance(float turn)
    {
        var share = Math.Clamp((UCTime.Now - m_startTime).TotalSeconds / Math.Max(1, (m_endTime - m_startTime).TotalSeconds), 0, 1);
        var along = (float)share * (m_route.Count - 1);
        var passed = Math.Min((int)along, m_route.Count - 2);
        Node.Position = Vector3.Lerp(m_route[passed], m_route[passed + 1], along - passed);
        if (m_rotationAnchor.Alive())
            m_rotationAnchor.Rotation = Quaternion.Slerp(m_rotationAnchor.Rotation, Angles.Looking(m_route[passed + 1] - m_route[passed], Vector3.UnitY), turn);

        // The line runs from the goal to the ship, so that its dashes stay where they are while it gets shorter.
        if (m_pathLineRenderer.OrNull()?.Points is not { Count: > 0 } line)
            return;
        var left = Math.Min(m_route.Count - passed, line.Count);
        line.RemoveRange(left, line.Count - left);
        line[^1] = Node.Position;
    }
}
