/*
 * Samples a computed throw between two nodes and writes the points to a LineView. OnCreate fetches
 * the components before the first Recalculate, which needs the line to draw on. After that the
 * line is renewed by each update if m_useRealTimeCalculating is set, and otherwise only when
 * Recalculate is called.
 */
using OVMod.Engine.Rendering;

/// <summary>Draws the path of a throw as a line.</summary>
public sealed class OVParabolaLiner : Component
{
    public Node? m_startTransform, m_destTransform;

    /// <summary>Seconds to the path's highest point.</summary>
    public float m_time = 1;

    /// <summary>Metres from the higher end of the path up to its highest point.</summary>
    public float m_offset = 0.5f;

    /// <summary>
    /// Seconds of flight between two points; a smaller value gives a smoother line with more
    /// points.
    /// </summary>
    public float m_resolution = 0.1f;
    public bool m_useRealTimeCalculating;
    public float m_tilingFactor = 1;
    public Vector3 m_lineRendererOffset = new(0, 0.5f, 0);

    private readonly OVParabola m_parabola = new();
    private LineView? m_lineRenderer;
    private OVUVController? m_uvController;

    protected override void OnCreate()
    {
        m_lineRenderer = Node.GetOrAdd<LineView>();
        m_uvController = Get<OVUVController>();
        Recalculate();
        Enabled = m_useRealTimeCalculating;
    }

    protected override void OnUpdate() => Recalculate();

    public void Recalculate()
    {
        // When either end is gone, the last line stays as it was drawn.
        if (!m_startTransform.Alive() || !m_destTransform.Alive() || m_lineRenderer is null)
            return;
        var start = m_startTransform.WorldPosition + m_lineRendererOffset;
        var dest = m_destTransform.WorldPosition + m_lineRendererOffset;
        m_parabola.Init(start, dest, m_time, m_offset);
        var points = m_lineRenderer.Points; // in the object's own space
        points.Clear();
        points.Add(Node.ToLocal(start));
        var length = 0f;
        var last = start;
        // The count is rounded down: with m_time 1 and m_offset 0.5 a throw over level ground
        // takes 2 seconds, so steps of 0.3 give 6 points, the last at 1.8 seconds.
        for (var i = m_parabola.CalculateNodes(m_resolution); i > 0 && m_parabola.Move(out var place, m_resolution); i--)
        {
            if (points.Count > 1)
                length += Vector3.Distance(last, place);
            points.Add(Node.ToLocal(last = place));
        }
        // The samples can stop short of the landing, so the exact end is added to close the line.
        points.Add(Node.ToLocal(dest));
        m_uvController?.SetTiling(new Vector2(length * m_tilingFactor, 1));
    }
}
