/*
 * Turns a stage's XML into positions on the ground, with X to the east and Y to the north. The
 * StagePlan constructor does all of it: it chains the areas from the origin, each one set off from
 * the port of the area before, lets Place resolve and position the units of each wave, then
 * appends the phases on the last floor. A rule that is broken throws a StageException, so a
 * finished plan has passed every check here. StageXml supplies the attribute readers, which report
 * errors at the element concerned.
 */
using System.Globalization;
using System.Numerics;
using System.Xml;
using System.Xml.Linq;

namespace OVMod.ContentBuilder.Stages;

/// <summary>An error in a stage or in the kit.</summary>
internal sealed class StageException(XElement place, string message) : Exception(message)
{
    /// <summary>
    /// The line is known only if the document was loaded with line information; otherwise it is 0.
    /// </summary>
    public int Line { get; } = ((IXmlLineInfo)place).LineNumber;
}

/// <summary>A unit in an area, with the lowest difficulty in which it appears.</summary>
internal sealed record Placed(string Id, int FromDiff, Vector2 Place, float Yaw);

internal sealed record Wave(XElement Xml, List<Placed> Units)
{
    /// <summary>
    /// Difficulties are cumulative: a unit listed under "hard" has FromDiff 1 and also comes on 2,
    /// but not on 0.
    /// </summary>
    public bool ComesOn(int diff) => Units.Exists(unit => unit.FromDiff <= diff);
}

/// <summary>Computes the positions of a stage's areas, and of the units in them.</summary>
internal sealed class StagePlan
{
    public const float BridgeLength = 10, BridgeWidth = 4.4f;

    /// <summary>The attributes of a wave that name who comes on each difficulty.</summary>
    public static readonly string[] Difficulties = ["units", "hard", "hell"];

    private const float LiftLength = 26, PadLength = 7, Gap = 1.7f, AmbushRadius = 2.2f;
    private const int InRow = 4;
    /// <summary>
    /// Half the size of the field assumed for phases without any area, where no floor from the kit
    /// gives one.
    /// </summary>
    private static readonly Vector2 s_plainField = new(8, 8.6f);

    /// <summary>
    /// Xml, Kit and IsUnit must be set first, because Find, UnitId and Place read them while the
    /// areas are being built.
    /// </summary>
    public StagePlan(XElement stage, XElement kit, Func<string, bool> isUnit)
    {
        (Xml, Kit, IsUnit) = (stage, kit, isUnit);
        Area? last = null;
        foreach (var xml in stage.Elements("Area"))
        {
            var floor = Find("Floor", xml.Text("floor"), xml);
            var half = floor.Points("half")[0];
            var ahead = last?.Onward ?? Vector2.UnitY;
            // The first area lies at the origin. Multiplying by the direction keeps only the half
            // size along it: with half (8, 8.6) and a bridge to the north, the middle lies 10 +
            // 8.6 = 18.6 beyond the last port; to the west it is 10 + 8 = 18.
            var middle = last is null ? Vector2.Zero : last.Port(ahead) + ahead * (last.HasBridge ? BridgeLength : last.Way == "pads" ? PadLength : LiftLength) + ahead * half;
            // The last area leads nowhere, and a zero Onward is how the other code recognises
            // that.
            var onward = !xml.ElementsAfterSelf("Area").Any() ? Vector2.Zero : xml.Text("to", "north") switch
            {
                "north" => Vector2.UnitY,
                "east" => Vector2.UnitX,
                "west" => -Vector2.UnitX,
                var other => throw new StageException(xml, $"a way leads north, east or west, not \"{other}\""),
            };
            var area = new Area(xml, floor, middle, half, ahead, onward, last is { HasBridge: true });
            if (onward == -ahead || area.Way is not ("bridge" or "plates" or "lock" or "lift" or "pads"))
                throw new StageException(xml, "the way on is a bridge, plates, a lock, a lift or pads, and does not lead back");
            if (area.Switches.Count > (area.HasBridge ? Area.MostSwitches : 0))
                throw new StageException(xml, $"switches open the shutters of a bridge, {Area.MostSwitches} at most");
            if (xml.Element("Pursuit") is not null && !area.HasBridge)
                throw new StageException(xml, "pursuers need a bridge to follow over");
            // Pads need to know where they land, which is only settled now that the next area has
            // its position.
            if (last is { Way: "pads" })
                last.Landing = area.Start;
            foreach (var wave in xml.Elements("Wave"))
                area.Waves.Add(new Wave(wave, Place(wave, area)));
            // Looks at units of all difficulties, so a boss that comes only on "hell" is refused
            // here too.
            if (last is { HasBridge: true } && area.Waves.Exists(static wave => wave.Units.Exists(static unit => IsBoss(unit.Id))))
                throw new StageException(xml, "a boss could leave its area over a bridge: let a lift or pads lead there");
            // Difficulty 0 is the strictest case, since whoever comes there comes on the higher
            // ones too. A stream also counts as somebody.
            if (!area.Waves.Exists(static wave => wave.ComesOn(0)) && xml.Element("Stream") is null)
                throw new StageException(xml, "nobody waits in this area");
            Areas.Add(last = area);
        }
        foreach (var xml in stage.Elements("Phase"))
        {
            // A phase takes place on the floor of the last area, so phases follow all areas
            // whatever their order in the XML. Without areas the phase element itself serves as
            // the floor, around the origin.
            var area = last is null ? new Area(xml, xml, Vector2.Zero, s_plainField, Vector2.UnitY, Vector2.Zero, false)
                : new Area(xml, last.Floor, last.Middle, last.Half, last.Ahead, Vector2.Zero, true);
            area.Waves.AddRange(xml.Elements("Wave").Select(wave => new Wave(wave, Place(wave, area))));
            Areas.Add(area);
        }
        if (Areas.Count == 0 || Scene.Length == 0)
            throw new StageException(stage, "a stage has a scene, and areas or phases");
        if (Bosses.Count() > 1)
            throw new StageException(stage, "the death of its boss ends a stage, so it has one at most");
        // A missing total reads as 0 and therefore counts as endless.
        if (stage.Attribute("seconds") is null && stage.Descendants("Stream").FirstOrDefault(static stream => stream.Number("total") <= 0) is { } endless)
            throw new StageException(endless, "only a stage whose phases end by time can have a stream without a total");
    }

    public XElement Xml { get; }

    /// <summary>The only difficulty on which the stage is fought in this scene; null for all.</summary>
    public int? Tour { get; init; }

    public XElement Kit { get; }

    public string Scene => Xml.Text("scene");

    /// <summary>
    /// The fallback is evaluated even if the stage names its own world, so a stage must always have
    /// a parent element.
    /// </summary>
    public string World => Xml.Text("world", Xml.Parent!.Text("world"));

    /// <summary>In the campaign each world is an episode. In other modes each stage is one.</summary>
    public string Episode => Xml.Text("episode", Xml.Attribute("mode") is null ? World : Scene);

    public IEnumerable<Placed> Bosses => Areas.SelectMany(static area => area.Waves).SelectMany(static wave => wave.Units)
        .Where(static unit => IsBoss(unit.Id));

    public static bool IsBoss(string unit) => unit.StartsWith("boss-", StringComparison.Ordinal);

    /// <summary>True when the stage's scene is written by hand, and this file only lists its enemies.</summary>
    public bool HasOwnScene => Xml.Element("Area") is null;

    /// <summary>
    /// The order is that of play, and StageScene uses the index as the phase's id.
    /// </summary>
    public List<Area> Areas { get; } = [];

    private Func<string, bool> IsUnit { get; }

    /// <summary>
    /// Degrees clockwise from north, rounded to whole ones: north is 0, east 90, west -90 and south
    /// 180.
    /// </summary>
    public static float YawOf(Vector2 way) => MathF.Round(MathF.Atan2(way.X, way.Y) * 180 / MathF.PI);

    public XElement Find(string kind, string name, XElement user) =>
        Kit.Elements(kind).FirstOrDefault(each => each.Text("name") == name) ?? throw new StageException(user, $"the kit has no {kind} \"{name}\"");

    /// <summary>The id of a unit's template. "gunner" stands for "npc-gunner"; bosses have their full name.</summary>
    public string UnitId(string word, XElement user) =>
        IsUnit("npc-" + word) ? "npc-" + word : IsUnit(word) ? word : throw new StageException(user, $"there is no unit \"{word}\"");

    private List<Placed> Place(XElement wave, Area area)
    {
        // Units are collected from the lowest difficulty up, and the index in this list decides
        // the place. With units="2 gunner sniper" and hard="gunner" the indices 0 to 2 come on
        // every difficulty and 3 only from "hard" on.
        var ids = new List<(string Id, int Diff)>();
        for (var diff = 0; diff < Difficulties.Length; diff++)
        {
            var times = 1;
            foreach (var word in wave.Text(Difficulties[diff]).Split([',', ' '], StringSplitOptions.RemoveEmptyEntries))
            {
                // A number applies to the next name alone, then falls back to 1.
                if (int.TryParse(word, out var count))
                    times = count;
                else
                {
                    ids.AddRange(Enumerable.Repeat((UnitId(word, wave), diff), times));
                    times = 1;
                }
            }
        }
        if (ids.Count == 0)
            throw new StageException(wave, "nobody comes in this wave");
        return [.. ids.Select((unit, i) =>
        {
            var place = Spot(wave, area, i, ids.Count);
            // Units look towards the back of the area, wherever they stand.
            return new Placed(unit.Id, unit.Diff, place, YawOf(area.At(0, -0.9f) - place));
        })];
    }

    /// <summary>The position of an ambush. Only places that every player passes are allowed, because the phase waits for the ambush.</summary>
    private static Vector2 AmbushPlace(XElement wave, Area area) => wave.Text("ambush") switch
    {
        "exit" when area.Onward != Vector2.Zero => area.Middle + area.Onward * area.Half * 0.6f,
        var number when int.TryParse(number, out var index) && index >= 1 && index <= area.Switches.Count => area.SwitchPlace(index - 1),
        _ => throw new StageException(wave, "an ambush lies at the area's exit or at one of its switches"),
    };

    /// <summary>The position of a unit in its row. Rows are filled from the middle, so that higher difficulties only add units at the ends.</summary>
    private static Vector2 Spot(XElement wave, Area area, int i, int count)
    {
        // An ambush overrides "at". Its units form a circle; the half step puts a single unit
        // straight south of the place and four units on the diagonals.
        if (wave.Attribute("ambush") is not null)
            return AmbushPlace(wave, area) + new Vector2(MathF.Sin((i + 0.5f) * MathF.Tau / count), MathF.Cos((i + 0.5f) * MathF.Tau / count)) * AmbushRadius;
        // Rows behind the first grow towards the inside of the area. "flanks" deals units out left
        // and right in turn, and "ring" spreads all difficulties evenly, so lower ones leave gaps.
        // A point is an offset from the middle along the compass, not along the way ahead.
        return wave.Text("at", "far") switch
        {
            "far" => Row(area.At(0, 0.58f), area.Right, -area.Ahead, i),
            "middle" => Row(area.At(0, 0.1f), area.Right, area.Ahead, i),
            "back" => Row(area.At(0, -0.7f), area.Right, area.Ahead, i),
            "left" => Side(-1, i),
            "right" => Side(1, i),
            "flanks" => Side(i % 2 == 0 ? -1 : 1, i / 2),
            "ring" => area.At(MathF.Sin(i * MathF.Tau / count) * 0.58f, MathF.Cos(i * MathF.Tau / count) * 0.58f),
            var point when point.Contains(',') => Row(area.Middle + wave.Points("at")[0], area.Right, area.Ahead, i),
            var other => throw new StageException(wave, $"an area has no place \"{other}\""),
        };

        // A side row runs along the way ahead, and further rows move in towards the middle.
        Vector2 Side(int side, int number) => Row(area.At(side * 0.66f, 0.12f), area.Ahead, area.Right * -side, number);

        // Integer division gives the column: numbers 0 to 3 stand at 0, 1.7, -1.7 and 3.4 along
        // the row, and number 5 stands at 1.7 in the second row, 1.7 behind. The parity of the
        // number matches that of its column only while InRow is even.
        static Vector2 Row(Vector2 middle, Vector2 along, Vector2 behind, int number) =>
            middle + along * ((number % InRow + 1) / 2 * (number % 2 == 1 ? Gap : -Gap)) + behind * (number / InRow * Gap);
    }
}

internal static class StageXml
{
    /// <summary>
    /// The fallback applies to a missing attribute only; an empty one stays empty.
    /// </summary>
    public static string Text(this XElement element, string name, string otherwise = "") => (string?)element.Attribute(name) ?? otherwise;

    public static string[] Words(this XElement element, string name) => element.Text(name).Split(' ', StringSplitOptions.RemoveEmptyEntries);

    public static float Number(this XElement element, string name, float otherwise = 0) =>
        element.Attribute(name) is { } attribute ? Parse(attribute.Value, element) : otherwise;

    /// <summary>
    /// A missing attribute gives an empty array, so callers that take the first point need the
    /// attribute to be there.
    /// </summary>
    public static Vector2[] Points(this XElement element, string name) => [.. element.Words(name).Select(pair =>
        pair.Split(',') is [var x, var z] ? new Vector2(Parse(x, element), Parse(z, element)) : throw new StageException(element, $"\"{pair}\" is no x,z"))];

    /// <summary>
    /// The invariant culture makes "0.5" read the same on every machine.
    /// </summary>
    private static float Parse(string text, XElement element) =>
        float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : throw new StageException(element, $"\"{text}\" is no number");
}
