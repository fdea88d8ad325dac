using System.Globalization;
using System.Xml.Linq;
using OVMod.Entity.Equip;

namespace OVMod.Server.RealTime.Battles;

/// <summary>A type of weapon as the server needs to know it, from "content/server/weapons.txt".</summary>
public sealed class Weapon
{
    /// <summary>
    /// The type for invaders, who fight without an item. The game's weapon types have no line for them, so their reach is
    /// that of short blades.
    /// </summary>
    private const string Claws = "CLAWS";

    private static readonly Dictionary<string, Weapon> s_all = ServerContent.Sheet("weapons.txt").ToDictionary(line => line["type"], line => new Weapon(line));

    private Weapon(Dictionary<string, string> line)
    {
        var type = line["type"];
        var settings = XDocument.Parse(ServerContent.Read("weapon-types.xml")).Descendants().First(e => (string?)e.Attribute("m_type") == (type == Claws ? "M_DUAL" : type));
        float Setting(string name) => (float?)settings.Attribute(name) ?? 0;
        Delivery = new Delivery(Math.Max(Setting("effectiveRange"), Setting("effectiveRangeMax")), line.Real("speed"), line.Real("burst"));
        (Nearest, Push, Rest) = (Setting("effectiveRangeMin"), Setting("pushIntensity"), Math.Max(Setting("coolTime"), Setting("reloadTime")));
        Shots = (int)line.Number("shots");
        IsWide = (bool?)settings.Attribute("useMultiCheck") ?? false;
        IsStream = line["strokes"].Length == 0;
        float Power(int stroke) => type == Claws ? 1 : Configure.Instance.GetSingle(IsMelee ? $"{type}_ACTION_DMG_{stroke:00}" : $"{type}_ACTION_DMG", 1);
        Strokes = IsStream
            ? [.. Enumerable.Repeat(new Stroke(1 / Setting("frequency"), 0, 0, Power(0)), (int)Setting("magazine"))]
            : [.. line["strokes"].Split(' ').Select(text => Array.ConvertAll(text.Split('/'), part => float.Parse(part, CultureInfo.InvariantCulture)))
                .Select((numbers, at) => new Stroke(numbers[0], numbers[1], numbers[2], Power(at)))];
        DashStroke = line["dash"].Length > 0 ? Strokes[line.Number("dash")] : null;
    }

    public Delivery Delivery { get; }

    /// <summary>The shortest distance at which the weapon is meant to be used; 0 for blades.</summary>
    public float Nearest { get; }

    public float Push { get; }

    /// <summary>
    /// Seconds from the start of one series of strokes to the start of the next. For a stream, seconds to refill an empty
    /// magazine.
    /// </summary>
    public float Rest { get; }

    public int Shots { get; }

    public bool IsMelee => Delivery.Speed == 0;

    /// <summary>Whether a stroke hits all enemies in front instead of only the nearest.</summary>
    public bool IsWide { get; }

    /// <summary>Whether the weapon fires for as long as the trigger is held, even while its unit runs.</summary>
    public bool IsStream { get; }

    /// <summary>The strokes that follow one another while the trigger is held. A stream has one for each shot in its magazine.</summary>
    public Stroke[] Strokes { get; }

    /// <summary>The stroke that ends a dash; null when the weapon cannot dash.</summary>
    public Stroke? DashStroke { get; }

    public static Weapon Of(Instance.Character unit) =>
        s_all.GetValueOrDefault(unit.Reference!.IsInvader ? Claws : unit.GetEquippedItem("WEAPON")?.Reference?.Type ?? "")
        ?? s_all[nameof(MeleeWeapon.Type.M_UNARMED)];
}
