using OVMod.Engine.Rendering;

namespace OVMod.UI.RvR;

/// <summary>Draws glowing lines along the borders of the realms, in the plane of the board.</summary>
public sealed class Frontier : Drawable
{
    private const float Inset = 0.47f;

    private Color m_red, m_blue;
    private float m_width = 0.02f, m_rimStrength = 0.3f;
    private readonly List<(Vector3 From, Vector3 To, Vector4 Colour)> m_edges = [];

    public float Light { get; set; } = 1;

    public void Clear() => m_edges.Clear();

    /// <summary>Adds the edge of a cell towards its neighbour. At the front it is brighter than at the rim of the map.</summary>
    public void Add(Vector3 cell, Vector3 beyond, EREALM_TYPE realm, bool isFront)
    {
        var outward = (beyond - cell) * Inset;
        var along = new Vector3(-outward.Y, outward.X, 0) / MathF.Sqrt(3);
        var colour = (realm == EREALM_TYPE.REALM_RED ? m_red : m_blue) * (isFront ? 1 : m_rimStrength);
        m_edges.Add((cell + outward - along, cell + outward + along, colour.WithAlpha(1).ToVector()));
    }

    protected override void Draw(RenderList list)
    {
        if (Light <= 0)
            return;
        var place = Place;
        foreach (var (from, to, colour) in m_edges)
            list.Sprites.Add(Sprite.Line(SpriteKind.Line, Vector3.Transform(from, place), Vector3.Transform(to, place), m_width * Light, colour * new Vector4(Light, Light, Light, 1)) with { Layer = Node.Layer });
    }
}
