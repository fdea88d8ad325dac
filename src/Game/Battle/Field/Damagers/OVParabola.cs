using OVMod.Engine.Rendering;

/// <summary>The path of a thrown object, computed from its height and the seconds that it takes to get there.</summary>
public sealed class OVParabola
{
    public float m_maxHeight = 20;

    private Vector3 m_startPos, m_destPos, m_speed, m_result;
    private float m_gravity, m_timeToEnd, m_time, m_maxTimeToHeight = 1.6f;

    public float TimeToEnd => m_timeToEnd;

    public void Init(Vector3 start, Vector3 dest, float time, float heightOffset)
    {
        (m_startPos, m_destPos, m_maxTimeToHeight) = (start, dest, time);
        m_maxHeight = (start.Y + heightOffset < dest.Y ? dest.Y : start.Y) + heightOffset;
        m_time = 0;
        PreCalculate();
    }

    public void PreCalculate()
    {
        var rise = m_maxHeight - m_startPos.Y;
        var height = m_destPos.Y - m_startPos.Y;
        m_gravity = 2 * rise / (m_maxTimeToHeight * m_maxTimeToHeight);
        m_speed.Y = MathF.Sqrt(2 * m_gravity * rise);
        m_timeToEnd = (m_speed.Y + MathF.Sqrt(Math.Max(0, m_speed.Y * m_speed.Y - 2 * m_gravity * height))) / m_gravity;
        m_speed.X = (m_destPos.X - m_startPos.X) / m_timeToEnd;
        m_speed.Z = (m_destPos.Z - m_startPos.Z) / m_timeToEnd;
        m_result = m_startPos;
    }

    /// <summary>Moves on by so many seconds and returns the new place. Returns false once the object has landed.</summary>
    public bool Move(out Vector3 position, float deltaTime)
    {
        m_time += deltaTime;
        var flies = m_time <= m_timeToEnd;
        if (flies)
            m_result = m_startPos + m_speed * m_time - new Vector3(0, m_gravity * m_time * m_time / 2, 0);
        position = m_result;
        return flies;
    }

    public int CalculateNodes(float resolution) => (int)Math.Abs(m_timeToEnd / resolution);
}

/// <summary>Scrolls the pattern of a beam along it.</summary>
public sealed class ProgressBeam : Component
{
    public float m_scrollSpeed = 0.5f;

    private Drawable? m_renderer;
    private float m_offset;

    protected override void OnCreate() => m_renderer = Get<Drawable>();

    protected override void OnUpdate()
    {
        if (m_scrollSpeed != 0)
            OVSurface.SetOffset(m_renderer, new Vector2(m_offset += GameTime.Delta * m_scrollSpeed, 0));
    }
}
