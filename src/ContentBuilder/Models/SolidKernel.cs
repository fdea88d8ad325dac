/*
 * Turns sweeps into a list of triangle corners with positions, normals and face coordinates. A
 * caller sets Place, Joint, Tone and Surface and then calls Build, which keeps the sweep in
 * fields, places the points of its rings, finds the normals from them, and emits the spans and,
 * unless the sweep is open, both ends. Span s lies between rings s - 1 and s, so spans count from
 * 1. Triangles pass through Add, which sets the winding, and Split, which divides long edges. The
 * fields hold one sweep at a time, so one kernel must not run two builds at once.
 */
using System.Numerics;
using OVMod.Engine.Models;

namespace OVMod.ContentBuilder.Models;

/// <summary>
/// One level of a sweep: its height, and how the outline is inset, scaled and shifted there. Bevel marks the span up to the
/// next ring as a bevel.
/// </summary>
public record struct Ring(float Y, float Inset, Vector2 Scale, Vector2 Shift, bool Bevel)
{
    public Ring(float y, float inset = 0, float scale = 1, bool bevel = false) : this(y, inset, new(scale), default, bevel) { }
}

/// <summary>The outline and rings of a sweep. CornerCuts marks the sides of the outline that are bevels.</summary>
public sealed class Sweep
{
    public required Vector2[] Outline { get; set; }
    /// <summary>
    /// The rings should rise in Y, because the side normals then point outwards. Bevel has no
    /// effect on the last ring, as no span follows it.
    /// </summary>
    public required Ring[] Rings { get; init; }
    /// <summary>
    /// Entry k belongs to the side from corner k to corner k + 1, so the length must match Outline.
    /// Build may reverse both arrays together.
    /// </summary>
    public bool[]? CornerCuts { get; set; }
    /// <summary>The outline is round, so normals are smooth from side to side.</summary>
    public bool Round { get; init; }
    /// <summary>Normals are also smooth from ring to ring where the angle between them is small.</summary>
    public bool RoundRings { get; init; }
    /// <summary>The ends are rectangles with a visible edge.</summary>
    public bool FlatEnds { get; init; }
    /// <summary>The ends are open, as in a hoop.</summary>
    public bool Open { get; init; }
}

/// <summary>
/// Builds all solids by moving a closed outline through rings. Flat faces keep their normal up to the edge, and a narrow
/// bevel takes over the normals of its neighbours, which makes it look like a rounded edge.
/// </summary>
public sealed class SolidKernel
{
    /// <summary>Cosine of 37 degrees. Smaller angles between faces do not count as edges.</summary>
    private const float SoftCrease = .8f;

    /// <summary>Half the width, in metres, below which nobody sees the pattern along the edge of an end from far away.</summary>
    private const float SmallEnd = .045f;

    /// <summary>
    /// Add appends three corners at a time, one triangle each, and shares none between triangles.
    /// Occlusion also reads its list in threes.
    /// </summary>
    public List<SolidVertex> Vertices { get; } = [];
    public int Parts { get; set; }
    /// <summary>Longer edges are divided, because the occlusion is stored in the corners.</summary>
    public float LongestEdge { get; set; } = .14f;
    /// <summary>
    /// Widens the strip along the edge of an end; values below 1 act like 1.
    /// </summary>
    public float BevelScale { get; set; } = 1;

    /// <summary>True for the lighter form of a model, which is seen from far away or drawn on weak machines.</summary>
    public bool IsFar { get; init; }

    public Matrix4x4 Place { get; set; } = Matrix4x4.Identity;
    public byte Joint { get; set; }
    public byte Tone { get; set; }
    public Surface Surface { get; set; }

    private readonly int[] m_partsOfJoint = new int[256];

    // The values of the current sweep.
    private Vector3[] m_points = [], m_normals = [];
    private Sweep m_sweep = null!;
    private int m_sides, m_rings;
    private bool m_mirrored;
    private byte m_seed;
    private Vector3 m_lowEnd, m_highEnd;

    public void Build(Sweep s, in Matrix4x4 local)
    {
        Parts++;
        m_sweep = s;
        m_seed = Seed(Joint, m_partsOfJoint[Joint]++);
        m_sides = s.Outline.Length;
        m_rings = s.Rings.Length;
        // Inset and Triangles need counter-clockwise order. The sweep object itself is changed, so
        // building it again finds it already turned.
        if (Outline.Area(s.Outline) < 0)
            TurnRound(s);

        // The local matrix acts first, then Place. A negative determinant means a mirrored result,
        // which reverses the cross products and the winding.
        var place = local * Place;
        m_mirrored = place.GetDeterminant() < 0;
        PlacePoints(place);
        FindNormals();
        m_lowEnd = EndNormal(0);
        m_highEnd = EndNormal(m_rings - 1);
        // The cube root turns a change of volume into one length factor: doubling all three axes
        // gives a determinant of 8 and a scale of 2.
        var scale = MathF.Cbrt(MathF.Abs(place.GetDeterminant()));
        for (var span = 1; span < m_rings; span++)
            BuildSpan(span, scale);
        if (m_sweep.Open)
            return;
        BuildEnd(0, place, scale);
        BuildEnd(m_rings - 1, place, scale);
    }

    /// <summary>
    /// The seed depends only on the joint and the part's number within it, so adding a part earlier
    /// on the same joint changes the seeds of the later ones.
    /// </summary>
    private static byte Seed(int joint, int part) => (byte)((uint)(joint * 7919 + part * 104729 + 12345) * 2654435761u >> 24);

    private static void TurnRound(Sweep s)
    {
        s.Outline = [.. s.Outline.Reverse()];
        // The closing side still joins the same two corners after the reversal, so its entry stays
        // last: the entries of sides 0, 1, 2, 3 become 2, 1, 0, 3.
        if (s.CornerCuts is { } cuts) // side i joins the corners i and i + 1
            s.CornerCuts = [.. cuts[..^1].Reverse(), cuts[^1]];
    }

    private ref Vector3 Point(int ring, int k) => ref m_points[ring * m_sides + k];
    /// <summary>
    /// Row 0 stays empty, because spans start at 1.
    /// </summary>
    private ref Vector3 Normal(int span, int k) => ref m_normals[span * m_sides + k];

    private void PlacePoints(in Matrix4x4 place)
    {
        m_points = new Vector3[m_rings * m_sides];
        for (var r = 0; r < m_rings; r++)
        {
            var ring = m_sweep.Rings[r];
            var outline = Outline.Inset(m_sweep.Outline, ring.Inset);
            for (var k = 0; k < m_sides; k++)
            {
                // The inset comes before the scale, so the scale of a ring also changes the width
                // of its inset. The outline's y becomes z in space.
                var p = outline[k] * ring.Scale + ring.Shift;
                Point(r, k) = Vector3.Transform(new Vector3(p.X, ring.Y, p.Y), place);
            }
        }
    }

    private void FindNormals()
    {
        m_normals = new Vector3[m_rings * m_sides];
        float sign = m_mirrored ? -1 : 1;
        for (var s = 1; s < m_rings; s++)
        {
            for (var k = 0; k < m_sides; k++)
            {
                var next = (k + 1) % m_sides;
                // The cross product of the diagonals still gives a normal when one ring shrinks to
                // a point, where one edge of the side has no length.
                var normal = Vector3.Cross(Point(s, next) - Point(s - 1, k), Point(s - 1, next) - Point(s, k)) * sign;
                var length = normal.Length();
                Normal(s, k) = length > 1e-12f ? normal / length : Vector3.UnitY;
            }
        }
    }

    private Vector3 EndNormal(int ring)
    {
        // Newell's method: the sum over the outline is the end's normal, whatever its tilt and scale.
        var sum = Vector3.Zero;
        for (var k = 0; k < m_sides; k++)
            sum += Vector3.Cross(Point(ring, k) - Point(ring, 0), Point(ring, (k + 1) % m_sides) - Point(ring, 0));
        if (sum.LengthSquared() < 1e-16f)
        {
            // An end that has shrunk to a point or a line has no normal of its own. It takes the
            // line between corner 0 of the first and last rings, pointing away from the solid, or
            // straight up if those meet.
            var up = Point(m_rings - 1, 0) - Point(0, 0);
            sum = up.LengthSquared() > 0 ? (ring == 0 ? -up : up) : Vector3.UnitY;
            return Vector3.Normalize(sum);
        }
        // The sum of a counter-clockwise outline points down, because y became z. That is outwards
        // for ring 0 and must be turned for the last ring; mirroring swaps the two cases.
        return Vector3.Normalize(sum) * (ring == 0 ^ m_mirrored ? 1 : -1);
    }

    /// <summary>The normal of a span at a corner of side k.</summary>
    private Vector3 SideNormal(int span, int k, bool atNext)
    {
        // Span numbers beyond either end stand for the end faces, so a bevel next to an end can
        // take over the end's normal.
        if (span <= 0)
            return m_lowEnd;
        if (span >= m_rings)
            return m_highEnd;
        int before = (k + m_sides - 1) % m_sides, after = (k + 1) % m_sides;
        if (m_sweep.Round)
            return Vector3.Normalize(Normal(span, k) + Normal(span, atNext ? after : before));
        // A cut takes the normal of the side it touches at each corner, so the shading runs from
        // one neighbour to the other across it.
        if (m_sweep.CornerCuts is { } cuts && cuts[k])
            return Normal(span, atNext ? after : before);
        return Normal(span, k);
    }

    private Vector3 CornerNormal(int span, int k, bool atNext, bool top)
    {
        var neighbour = top ? span + 1 : span - 1;
        // With a bevel on ring 0, span 1 takes the low end's normal at its lower corners and the
        // normal of span 2 at its upper ones.
        if (m_sweep.Rings[span - 1].Bevel)
            return SideNormal(neighbour, k, atNext);
        var own = SideNormal(span, k, atNext);
        if (!m_sweep.RoundRings || neighbour <= 0 || neighbour >= m_rings)
            return own;
        var other = SideNormal(neighbour, k, atNext);
        return Vector3.Dot(own, other) > SoftCrease ? Vector3.Normalize(own + other) : own;
    }

    private void BuildSpan(int span, float scale)
    {
        // Round sweeps share one coordinate that runs from -around / 2 to around / 2 over all
        // sides. It is measured on the outline before insets and ring scales, so it stays equal
        // from span to span.
        float around = 0, along = 0;
        if (m_sweep.Round)
        {
            for (var k = 0; k < m_sides; k++)
                around += SideLength(k) * scale;
        }
        for (var k = 0; k < m_sides; k++)
        {
            var next = (k + 1) % m_sides;
            Vector3 a = Point(span - 1, k), b = Point(span - 1, next), c = Point(span, k), d = Point(span, next);
            var bevel = m_sweep.Rings[span - 1].Bevel || m_sweep.CornerCuts is { } cuts && cuts[k];
            // The sum of two corners minus the other two is twice the distance between the edge
            // middles, so a quarter of it is half the height.
            float high = (c + d - a - b).Length() / 4, low = (b - a).Length() / 2, top = (d - c).Length() / 2;
            var soft = bevel ? SoftSides.None : SoftSidesOf(span, k);

            var corner = new SolidVertex { Tone = Tone, Seed = m_seed, Joint = Joint, Surface = Surface, Soft = soft, Light = 1 };
            float from = along - around / 2, to = from;
            if (m_sweep.Round)
            {
                to = from + SideLength(k) * scale;
                along += to - from;
                // The coordinate now runs on across sides, so half the width of a single side no
                // longer fits.
                low = top = 50;
            }
            SolidVertex At(Vector3 p, bool atNext, bool atTop)
            {
                var half = atTop ? top : low;
                var u = m_sweep.Round ? (atNext ? to : from) : atNext ? half : -half;
                var v = corner;
                v.Position = p;
                v.Normal = CornerNormal(span, k, atNext, atTop);
                v.Face = new(u, atTop ? high : -high);
                // For bevels the second value is a marker instead of half the height.
                v.Half = bevel ? new(0, SolidVertex.Bevel) : new(half, high);
                return v;
            }
            SolidVertex va = At(a, false, false), vb = At(b, true, false), vc = At(c, false, true), vd = At(d, true, true);
            // In this order the cross product of the first two edges points outwards. Mirroring
            // reverses that, so Add then swaps two corners.
            Add(va, vc, vb, m_mirrored);
            Add(vb, vc, vd, m_mirrored);
        }
    }

    private float SideLength(int k) => (m_sweep.Outline[(k + 1) % m_sides] - m_sweep.Outline[k]).Length();

    private SoftSides SoftSidesOf(int span, int k)
    {
        if (m_sweep.Round)
        {
            var round = SoftSides.Left | SoftSides.Right;
            if (m_sweep.RoundRings && span > 1 && Vector3.Dot(Normal(span, k), Normal(span - 1, k)) > SoftCrease)
                round |= SoftSides.Low;
            if (m_sweep.RoundRings && span < m_rings - 1 && Vector3.Dot(Normal(span, k), Normal(span + 1, k)) > SoftCrease)
                round |= SoftSides.High;
            return round;
        }
        var soft = SoftSides.None;
        int before = (k + m_sides - 1) % m_sides, after = (k + 1) % m_sides;
        if (Soft(k, before))
            soft |= SoftSides.Left;
        if (Soft(k, after))
            soft |= SoftSides.Right;
        // The flag on ring span - 2 belongs to the span below, and the one on ring span to the
        // span above. At the outermost spans the neighbour is an end, which stays a hard edge.
        if (span > 1 && !m_sweep.Rings[span - 2].Bevel)
            soft |= SoftSides.Low;
        if (span < m_rings - 1 && !m_sweep.Rings[span].Bevel)
            soft |= SoftSides.High;
        return soft;

        bool Soft(int one, int other) =>
            !(m_sweep.CornerCuts is { } cuts && (cuts[one] || cuts[other])) && Vector3.Dot(Normal(span, one), Normal(span, other)) > SoftCrease;
    }

    private void BuildEnd(int ring, in Matrix4x4 place, float scale)
    {
        var level = m_sweep.Rings[ring];
        var outline = new Vector2[m_sides];
        var inset = Outline.Inset(m_sweep.Outline, level.Inset);
        Vector2 low = new(1e9f), high = new(-1e9f);
        for (var k = 0; k < m_sides; k++)
        {
            outline[k] = inset[k] * level.Scale + level.Shift;
            low = Vector2.Min(low, outline[k]);
            high = Vector2.Max(high, outline[k]);
        }
        // Ends that have shrunk to a point or a line have nothing to fill.
        if (MathF.Abs(Outline.Area(outline)) < 1e-7f)
            return;

        var normal = ring == 0 ? m_lowEnd : m_highEnd;
        var middle = (low + high) / 2;
        var half = (high - low) / 2;
        // A local function cannot capture an in parameter, so it needs this copy.
        var transform = place;
        var flip = m_mirrored ^ ring == 0;
        SolidVertex At(Vector2 p, Vector2 edge) => new()
        {
            Position = Vector3.Transform(new Vector3(p.X, level.Y, p.Y), transform),
            Normal = normal,
            Face = (p - middle) * scale,
            Half = edge,
            Tone = Tone,
            Seed = m_seed,
            Joint = Joint,
            Surface = Surface,
            Light = 1,
        };

        if (m_sweep.FlatEnds)
        {
            // A fan from corner 0 is enough, because these ends are rectangles.
            for (var k = 1; k < m_sides - 1; k++)
                Add(At(outline[0], half * scale), At(outline[k + 1], half * scale), At(outline[k], half * scale), flip);
            return;
        }
        // A strip along the edge holds the distance to the edge, which the shader needs.
        var width = MathF.Min(.05f * MathF.Max(1, BevelScale), MathF.Min(half.X, half.Y) * .45f);
        var inner = Outline.Inset(outline, width);
        var innerArea = Outline.Area(inner);
        Vector2 rim = new(0, SolidVertex.Cap), inside = new(width * scale, SolidVertex.Cap);
        // An inset that turned over or grew has folded across itself, as can happen in narrow
        // shapes. The end is then filled without a strip, with distance 0 throughout.
        if (innerArea < 0 || innerArea > Outline.Area(outline))
        {
            inner = outline;
            width = 0;
            inside = rim;
        }
        else if (IsFar && MathF.Min(half.X, half.Y) * scale < SmallEnd)
        {
            // Unlike above, inside keeps its width, so the whole end counts as lying away from the
            // edge.
            inner = outline;
            width = 0;
        }
        for (var k = 0; width > 0 && k < m_sides; k++)
        {
            var next = (k + 1) % m_sides;
            Add(At(outline[k], rim), At(inner[k], inside), At(outline[next], rim), flip);
            Add(At(outline[next], rim), At(inner[k], inside), At(inner[next], inside), flip);
        }
        // The triangles run counter-clockwise in the outline's plane, which faces down in space,
        // so two corners are swapped to face up. For ring 0, flip swaps them back.
        foreach (var (a, b, c) in Outline.Triangles(inner))
            Add(At(inner[a], inside), At(inner[c], inside), At(inner[b], inside), flip);
    }

    /// <summary>
    /// Stores the corners as given, apart from dividing long edges; Place, Joint, Tone and Surface
    /// are not applied here.
    /// </summary>
    public void Add(in SolidVertex a, in SolidVertex b, in SolidVertex c, bool flip)
    {
        if (flip)
            Split(a, c, b, 0);
        else
            Split(a, b, c, 0);
    }

    private void Split(in SolidVertex a, in SolidVertex b, in SolidVertex c, int depth)
    {
        // Drops triangles with almost no area, such as one of the two in a side whose ring has
        // shrunk to a point.
        if (Vector3.Cross(b.Position - a.Position, c.Position - a.Position).LengthSquared() < 1e-14f)
            return;
        float ab = Vector3.Distance(a.Position, b.Position), bc = Vector3.Distance(b.Position, c.Position), ca = Vector3.Distance(c.Position, a.Position);
        var longest = MathF.Max(ab, MathF.Max(bc, ca));
        // Halving the longest edge keeps the pieces from getting ever thinner. With a limit of
        // .14, an edge of .5 goes to .25 and then .125. The depth limit caps one triangle at 8192
        // pieces, even if LongestEdge is 0.
        if (longest <= LongestEdge || depth > 12)
        {
            Vertices.Add(a);
            Vertices.Add(b);
            Vertices.Add(c);
        }
        else if (longest == ab)
        {
            var m = SolidVertex.Middle(a, b);
            Split(a, m, c, depth + 1);
            Split(m, b, c, depth + 1);
        }
        else if (longest == bc)
        {
            var m = SolidVertex.Middle(b, c);
            Split(a, b, m, depth + 1);
            Split(a, m, c, depth + 1);
        }
        else
        {
            var m = SolidVertex.Middle(c, a);
            Split(a, b, m, depth + 1);
            Split(m, b, c, depth + 1);
        }
    }
}
