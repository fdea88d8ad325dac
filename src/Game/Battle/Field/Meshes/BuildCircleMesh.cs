using OVMod.Engine.Ui;

/// <summary>
/// A flat ring or arc in the <see cref="FlatMesh"/> of its object, built anew from its fields in each frame. Angles are
/// degrees, clockwise from the top.
/// </summary>
public sealed class BuildCircleMesh : Component
{
    private const float Wobble = 0.4f, LeastCap = 2, MostCap = 30;

    /// <summary>Number of segments of a full circle.</summary>
    public int elements = 60;
    public float startAngle, endAngle = 360;
    public float innerRadius = 50, circleWidth = 10;

    /// <summary>Adds a cap to each end of an arc.</summary>
    public bool addCaps;

    /// <summary>Texture coordinates of the inner and the outer edge.</summary>
    public Vector2 uv1, uv2 = Vector2.UnitY;

    /// <summary>How fast the edges wobble; 0 for not at all.</summary>
    public float innerSinTime, outerSinTime;
    public bool createNewMeshInAwake = true;

    private FlatMesh? m_mesh;
    private Vector3[] m_allVertices = [];
    private Vector2[] m_allUVs = [];
    private int[] m_allTriangles = [];
    private (int First, int Count, bool IsFull, float InnerRadius, float Width) m_saved;
    private (float Start, float End, float InnerRadius, float Width) m_seen;

    private bool IsWobbling => innerSinTime != 0 || outerSinTime != 0;

    public void RecalculateMesh() => RecalculateMesh(uv1, uv2, forceRefresh: false);

    public void ForceRefreshMesh() => RecalculateMesh(uv1, uv2, forceRefresh: true);

    public void RecalculateMesh(Vector2 uvOne, Vector2 uvTwo, bool forceRefresh)
    {
        m_seen = (startAngle, endAngle, innerRadius, circleWidth);
        m_mesh ??= Node.GetOrAdd<FlatMesh>();
        var (start, end, step) = (Math.Max(0, startAngle), Math.Min(360, endAngle), 360f / Math.Max(1, elements));
        var first = (int)MathF.Ceiling(start / step - 1e-4f);
        var count = Math.Min(elements - 1, (int)MathF.Floor(end / step + 1e-4f)) - first + 1;
        var shape = (first, count, IsFull: start == 0 && end == 360, innerRadius, circleWidth);
        m_mesh.IsHidden = count < 2;
        if (count < 2 || !forceRefresh && !IsWobbling && shape == m_saved)
            return;
        m_saved = shape;

        var hasCaps = addCaps && !shape.IsFull;
        var pairs = count + (hasCaps ? 2 : 0);
        Array.Resize(ref m_allVertices, 2 * pairs);
        Array.Resize(ref m_allUVs, 2 * pairs);
        Array.Resize(ref m_allTriangles, 6 * (shape.IsFull ? pairs : pairs - 1));
        var inner = innerRadius * (1 + Wobble * (float)Math.Sin(GameTime.Now * innerSinTime));
        var outer = innerRadius + circleWidth * (1 + Wobble * (float)Math.Sin(GameTime.Now * outerSinTime));
        for (var i = 0; i < count; i++)
        {
            SetPair(i, (first + i) * step, Vector2.Zero);
            if (i + 1 < count || shape.IsFull)
                Join(i, i, (i + 1) % count);
        }
        if (hasCaps)
        {
            var cap = float.Lerp(LeastCap, MostCap, innerRadius > 0 ? Math.Clamp(circleWidth / innerRadius, 0, 1) : 1);
            SetPair(count, start - cap, Vector2.UnitX);
            SetPair(count + 1, end + cap, Vector2.UnitX);
            Join(count - 1, count - 1, count + 1);
            Join(count, count, 0);
        }
        m_mesh.Set(m_allVertices, m_allUVs, m_allTriangles);

        void SetPair(int pair, float angle, Vector2 uvShift)
        {
            var way = RimDirection(angle);
            (m_allVertices[2 * pair], m_allVertices[2 * pair + 1]) = (way * inner, way * outer);
            (m_allUVs[2 * pair], m_allUVs[2 * pair + 1]) = (uvOne + uvShift, uvTwo + uvShift);
        }
    }

    /// <summary>The direction from the centre to the rim at an angle in degrees, clockwise from the top.</summary>
    public static Vector3 RimDirection(float angle) => new(MathF.Sin(angle * Angles.ToRadians), MathF.Cos(angle * Angles.ToRadians), 0);

    protected override void OnCreate()
    {
        if (createNewMeshInAwake)
            RecalculateMesh();
    }

    protected override void OnUpdate()
    {
        if (m_mesh is null || IsWobbling || m_seen != (startAngle, endAngle, innerRadius, circleWidth))
            RecalculateMesh();
    }

    /// <summary>Writes the two triangles of a segment between two pairs of vertices.</summary>
    private void Join(int segment, int from, int to)
    {
        ReadOnlySpan<int> corners = [2 * from, 2 * from + 1, 2 * to + 1, 2 * from, 2 * to + 1, 2 * to];
        corners.CopyTo(m_allTriangles.AsSpan(6 * segment));
    }
}
