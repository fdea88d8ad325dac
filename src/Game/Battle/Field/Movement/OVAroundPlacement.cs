/*
 * Clones a widget in Prepare and spreads the copies evenly over a circle, which OnUpdate turns by
 * advancing one shared angle. Until Prepare has added elements, OnUpdate does nothing. A callback
 * has to be set before Prepare, which calls it once for each new copy.
 */
using OVMod;

/// <summary>Places copies of a widget on a turning ring.</summary>
public sealed class OVAroundPlacement : Component
{
    public float m_radius = 100;

    /// <summary>Radians a second.</summary>
    public float m_speed = 1;

    public int m_elementCount = 10;

    /// <summary>The widget that is copied. The original is hidden.</summary>
    public Node? m_prefab;

    private readonly List<(Node Node, OVUIAdjustDepth? Depth)> m_elementList = [];
    private float m_curAngle, m_baseRadius, m_baseSpeed;
    private Action<int, Node>? m_newElementCallback;

    public float Radius { get => m_radius; set => m_radius = value; }

    public float Speed { get => m_speed; set => m_speed = value; }

    /// <summary>
    /// These are the values that Init returns to after the setters have changed the radius or
    /// speed.
    /// </summary>
    protected override void OnCreate() => (m_baseRadius, m_baseSpeed) = (m_radius, m_speed);

    public void Init()
    {
        (m_radius, m_speed) = (m_baseRadius, m_baseSpeed);
        // The ring is left at zero size, so it stays invisible until its scale is raised again.
        Node.Scale = Vector3.Zero;
    }

    public void SetNewElementCallback(Action<int, Node>? callback) => m_newElementCallback = callback;

    public void Prepare(int count)
    {
        if (!m_prefab.Alive())
            return;
        // The prefab is active only while it is being copied, so that the copies start out active.
        m_prefab.SetActive(true);
        // A count of zero or less keeps the current m_elementCount.
        if (count > 0)
            m_elementCount = count;
        for (var i = 0; i < m_elementCount; i++)
        {
            var copy = m_prefab.Clone(Node);
            copy.Scale = Vector3.One;
            m_elementList.Add((copy, copy.Get<OVUIAdjustDepth>()));
            m_newElementCallback?.Invoke(i, copy);
        }
        m_prefab.SetActive(false);
    }

    protected override void OnUpdate()
    {
        if (m_elementList.Count == 0)
            return;
        m_curAngle += m_speed * GameTime.Delta;
        var center = Node.WorldPosition;
        for (var i = 0; i < m_elementList.Count; i++)
        {
            var (element, depth) = m_elementList[i];
            // Ten elements stand a tenth of a turn, or 36 degrees, apart.
            var (sin, cos) = MathF.SinCos(MathF.Tau / m_elementList.Count * i + m_curAngle);
            element.Position = new Vector3((int)(center.X + m_radius * cos), 0, (int)(center.Z + m_radius * sin));
            // A smaller Z gives a higher depth: Z -30 becomes 300, and Z 30 becomes -300.
            depth.OrNull()?.SetBaseDepth(-10 * (int)element.Position.Z); // elements in front cover those behind
        }
    }
}
