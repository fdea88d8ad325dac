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

    /// <summary>The realm that holds the larger share of the area, or the value for no realm when both hold the same.</summary>
    public EREALM_TYPE Holder { get; private set; }

    /// <summary>At 0 the cell is not drawn.</summary>
    public float Alpha
    {
        get;
        set
        {
            field = value;
            m_areaSprite?.Tint = (m_color * value).WithAlpha(1);
            m_areaSprite?.Presence = value;
            m_areaSprite?.Enabled = value > 0;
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
        m_color = shown * shown; // the settings are screen colours, but tints are linear
        Alpha = Alpha;
    }

    /// <summary>The share of a point that a realm holds. A base belongs wholly to its realm.</summary>
    public static float ShareOf(BattlePoint point, EREALM_TYPE realm) => point.Reference is { IsBase: true } row
        ? row.Realm == realm ? 1 : 0
        : realm == EREALM_TYPE.REALM_RED ? point.RedStatus : point.BlueStatus;
}
