using OVMod.Engine.Rendering;
using OVMod.Instance;

namespace OVMod.UI.RvR;

/// <summary>A cell of the board, coloured by who holds the points near it: the clearer the lead, the stronger the colour.</summary>
public sealed class Area : Component
{
    private const float FaintestColour = 0.3f, ClearLead = 0.5f;

    private ModelView? m_areaSprite;
    private readonly List<BattlePoint> m_battlePoints = [];
    private Color m_color = Color.White;

    /// <summary>No realm where both hold the same.</summary>
    public EREALM_TYPE Holder { get; private set; }

    public float Light
    {
        get;
        set
        {
            field = value;
            m_areaSprite?.Tint = (m_color * value).WithAlpha(1);
        }
    } = 1;

    public void AddBattlePoints(BattlePoint battlePoint) => m_battlePoints.Add(battlePoint);

    public void UpdateStatus()
    {
        var (red, blue, counted) = (0f, 0f, 0);
        foreach (var point in m_battlePoints)
        {
            red += ShareOf(point, EREALM_TYPE.REALM_RED);
            blue += ShareOf(point, EREALM_TYPE.REALM_BLUE);
            counted += point.Reference is { IsHole: true } ? 0 : 1;
        }
        Holder = red > blue ? EREALM_TYPE.REALM_RED : blue > red ? EREALM_TYPE.REALM_BLUE : EREALM_TYPE.REALM_NONE;
        if (RvRConfigure.Instance is not { } settings)
            return;
        var lead = Math.Min(1, Math.Abs(red - blue) / Math.Max(1, counted) / ClearLead);
        var shown = Color.Lerp(settings.m_defCellColor, settings.CellColor(red, blue), float.Lerp(FaintestColour, 1, lead));
        m_color = shown * shown; // the settings are colours of the screen; light wants them linear
        Light = Light;
    }

    /// <summary>A base belongs wholly to its realm.</summary>
    public static float ShareOf(BattlePoint point, EREALM_TYPE realm) => point.Reference is { IsBase: true } row
        ? row.Realm == realm ? 1 : 0
        : realm == EREALM_TYPE.REALM_RED ? point.RedStatus : point.BlueStatus;
}

/// <summary>The lit edges of the realms' ground, in the plane of the board.</summary>
public sealed class Frontier : Drawable
{
    private const float Inset = 0.47f;

    private Color m_red, m_blue;
    private float m_width = 0.02f, m_rimStrength = 0.3f;
    private readonly List<(Vector3 From, Vector3 To, Vector4 Colour)> m_edges = [];

    public float Light { get; set; } = 1;

    public void Clear() => m_edges.Clear();

    /// <summary>The edge of a cell towards its neighbour. Against the other realm it shines more than at the rim of the map.</summary>
    public void Add(Vector3 cell, Vector3 beyond, EREALM_TYPE realm, bool isFront)
    {
        var outward = (beyond - cell) * Inset;
        var along = new Vector3(-outward.Y, outward.X, 0) / MathF.Sqrt(3);
        var colour = (realm == EREALM_TYPE.REALM_RED ? m_red : m_blue) * (isFront ? 1 : m_rimStrength);
        m_edges.Add((cell + outward - along, cell + outward + along, colour.WithAlpha(1).ToVector()));
    }

    protected override void Draw(RenderList list)
    {
        var place = Place;
        foreach (var (from, to, colour) in m_edges)
            list.Sprites.Add(Sprite.Line(SpriteKind.Line, Vector3.Transform(from, place), Vector3.Transform(to, place), m_width * Light, colour * new Vector4(Light, Light, Light, 1)) with { Layer = Node.Layer });
    }
}
