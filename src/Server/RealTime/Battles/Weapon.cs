using System.Globalization;
using System.Xml.Linq;
using OVMod.Entity.Equip;

namespace OVMod.Server.RealTime.Battles;

/// <summary>A type of weapon as the server needs to know it, from "content/server/weapons.txt".</summary>
public sealed class Weapon
{
    /// <summary>What invaders fight with: no item, and no line among the types of weapons. They reach as far as short blades.</summary>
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

    /// <summary>A gun likes its target no nearer than this.</summary>
    public float Nearest { get; }

    public float Push { get; }

    /// <summary>Seconds from one start to the next; for a stream, to fill the empty magazine.</summary>
    public float Rest { get; }

    public int Shots { get; }

    public bool IsMelee => Delivery.Speed == 0;

    /// <summary>Strikes everybody in reach.</summary>
    public bool IsWide { get; }

    /// <summary>Fires on the run for as long as the trigger is held.</summary>
    public bool IsStream { get; }

    /// <summary>What follows while the trigger is held.</summary>
    public Stroke[] Strokes { get; }

    public Stroke? DashStroke { get; }

    public static Weapon Of(Instance.Character unit) =>
        s_all.GetValueOrDefault(unit.Reference!.IsInvader ? Claws : unit.GetEquippedItem("WEAPON")?.Reference?.Type ?? "")
        ?? s_all[nameof(MeleeWeapon.Type.M_UNARMED)];
}
