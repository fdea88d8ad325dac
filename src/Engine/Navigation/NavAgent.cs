namespace OVMod.Engine.Navigation;

/// <summary>
/// Walks its object over the <see cref="NavArea"/> to a destination, round obstacles and past other agents. It starts and
/// stops at once, without acceleration.
/// </summary>
[Order(-100)] // moves before the units decide what to do
public sealed class NavAgent : Component
{
    private const float Arrived = .05f, ReplanAfter = .3f, GoalMoved = .4f, Wedged = .2f;

    /// <summary>An agent that walks for <see cref="StuckSeconds"/> without getting so many metres away is stuck.</summary>
    private const float Headway = 1.5f, StuckSeconds = 2.5f;

    private readonly List<Vector3> m_corners = new(8);
    private Vector3 m_goal, m_planned, m_headwayStart;
    private int m_next, m_gridVersion;
    private float m_planAge, m_side, m_timeWithoutHeadway;

    /// <summary>Metres a second.</summary>
    public float Speed { get; set; } = 3.5f;

    /// <summary>Radius of the room that it keeps free from others, in metres.</summary>
    public float Radius { get; set; } = .5f;

    /// <summary>The lower, the more others make way: 0 to 99.</summary>
    public int Priority { get; set; } = 50;

    /// <summary>Others keep their distance from it, but nothing moves it.</summary>
    public bool IsFixed { get; set; }

    public float StoppingDistance { get; set; }

    public bool HasPath { get; private set; }
    public bool IsStopped { get; set; }

    /// <summary>The velocity along its path, before it avoids others, in metres per second; zero while it stands.</summary>
    public Vector3 DesiredVelocity { get; private set; }

    /// <summary>The agent's actual velocity in the last tick, in metres per second.</summary>
    public Vector3 Velocity { get; private set; }

    /// <summary>Where it goes. Setting it finds a new path only when the goal has moved noticeably.</summary>
    public Vector3 Destination
    {
        get => m_goal;
        set
        {
            m_goal = value;
            IsStopped = false;
            if (!HasPath || Vector3.DistanceSquared(m_planned, value) > GoalMoved * GoalMoved)
                Plan();
            else if (m_corners.Count > 0)
                m_corners[^1] = NavArea.Current?.Sample(value, GoalMoved * 2, out var ground) == true ? ground : m_corners[^1];
        }
    }

    public void ResetPath()
    {
        HasPath = false;
        m_corners.Clear();
        DesiredVelocity = default;
    }

    /// <summary>Moves it by an offset at once. It stops at other agents and where the ground ends.</summary>
    public void Move(Vector3 way) => Move(way, 0);

    /// <summary>Like <see cref="Move(Vector3)"/>, but the move leads round corners and posts.</summary>
    public void Steer(Vector3 way) => Move(way, 2.5f);

    private void Move(Vector3 way, float reach)
    {
        if (way == Vector3.Zero)
            return;
        var from = Node.WorldPosition;
        way = NavCrowd.Stop(this, from, way);
        var to = from + way;
        if (NavArea.Current is { } grid)
            to = grid.SlideRound(from, to, reach);
        Node.WorldPosition = to;
    }

    protected override void OnEnable() => NavCrowd.Add(this);

    protected override void OnDisable()
    {
        NavCrowd.Remove(this);
        ResetPath();
        Velocity = default;
    }

    private void Plan()
    {
        m_planned = m_goal;
        m_planAge = 0;
        m_next = 0;
        if (NavArea.Current is { } grid)
        {
            HasPath = grid.FindPath(Node.WorldPosition, m_goal, m_corners);
            m_gridVersion = grid.Version;
            return;
        }
        m_corners.Clear();
        m_corners.Add(m_goal);
        HasPath = true;
    }

    protected override void OnUpdate()
    {
        var seconds = GameTime.Delta;
        Velocity = default;
        if (seconds <= 0 || IsFixed)
            return;
        DesiredVelocity = default;
        var here = Node.WorldPosition;
        if (HasPath && !IsStopped)
        {
            m_planAge += seconds;
            if (NavArea.Current is { } grid && (grid.Version != m_gridVersion || (m_planAge > ReplanAfter && m_next < m_corners.Count && !grid.IsClear(here, m_corners[m_next]))))
                Plan();
            Follow(here, seconds);
        }
        // A stuck agent keeps to its path and squeezes past the others, until it has made headway.
        var isStuck = UpdateHeadway(here, seconds);
        var push = isStuck ? Vector3.Zero : NavCrowd.Push(this, here, seconds);
        var velocity = isStuck || DesiredVelocity == Vector3.Zero ? DesiredVelocity : NavCrowd.Avoid(this, here, DesiredVelocity, ref m_side);
        var way = velocity * seconds + push;
        if (way.LengthSquared() < 1e-10f)
            return;
        var to = NavArea.Current?.Slide(here, here + way) ?? here + way;
        // Avoiding others led it into a wall: it keeps to its path instead.
        if (DesiredVelocity != Vector3.Zero && Vector3.DistanceSquared(here, to) < way.LengthSquared() * Wedged * Wedged && NavArea.Current is { } ground)
            to = ground.Slide(here, here + DesiredVelocity * seconds + push);
        Node.WorldPosition = to;
        Velocity = (to - here) / seconds;
    }

    /// <summary>Returns true while it is stuck. This happens because paths ignore other agents, who may leave no room.</summary>
    private bool UpdateHeadway(Vector3 here, float seconds)
    {
        if (DesiredVelocity == Vector3.Zero || Vector3.DistanceSquared(here, m_headwayStart) > Headway * Headway)
            (m_headwayStart, m_timeWithoutHeadway) = (here, 0);
        else
            m_timeWithoutHeadway += seconds;
        return m_timeWithoutHeadway > StuckSeconds;
    }

    private void Follow(Vector3 here, float seconds)
    {
        // Skips a corner once the next one can be reached in a straight line, since another agent may stand on the corner.
        if (m_next + 1 < m_corners.Count && NavArea.Current?.IsClear(here, m_corners[m_next + 1]) == true)
            m_next++;
        while (m_next < m_corners.Count)
        {
            var way = m_corners[m_next] - here;
            way.Y = 0;
            var left = way.Length();
            var last = m_next == m_corners.Count - 1;
            // It walks right up to a corner: a step before it, the way on can still be blocked.
            if (left > (last ? MathF.Max(Arrived, StoppingDistance) : Arrived))
            {
                DesiredVelocity = way * (MathF.Min(Speed, left / seconds) / left);
                return;
            }
            m_next++;
        }
        HasPath = false;
    }
}
