using System.Globalization;
using System.Numerics;
using System.Xml.Linq;
using OVMod.Engine;

namespace OVMod.ContentBuilder.Stages;

/// <summary>Writes the scene of a stage: floors, the ways between them, phases and devices. What stands around is a file of its own.</summary>
internal sealed partial class StageScene(StagePlan plan)
{
    private const float SpanLength = 2, Elbow = 2.1f;
    private static readonly Vector2[] s_ways = [Vector2.UnitY, Vector2.UnitX, -Vector2.UnitY, -Vector2.UnitX];

    private readonly XElement m_world = plan.Find("World", plan.World, plan.Xml);
    /// <summary>The same stage comes out the same every time.</summary>
    private readonly Random m_random = new(plan.Scene.Aggregate(17, static (sum, letter) => unchecked(sum * 31 + letter)));
    private readonly XElement m_set = new("Set", new XAttribute("layer", "Static"));

    private bool HasEscort => plan.Xml.Attribute("escort") is not null;

    public XElement Build()
    {
        var areas = plan.Areas;
        var (low, high) = (areas.Aggregate(Vector2.Zero, static (a, b) => Vector2.Min(a, b.Middle - b.Half)), areas.Aggregate(Vector2.Zero, static (a, b) => Vector2.Max(a, b.Middle + b.Half)));
        var boss = areas.SelectMany(static area => area.Waves).SelectMany(static wave => wave.Units).FirstOrDefault(static unit => unit.Id.StartsWith("boss-", StringComparison.Ordinal));
        var field = Make("Use", ("file", "scenes/sets/campaign"), ("escort", HasEscort ? "#Escort" : ""), ("boss", boss is null ? "" : Text(boss.Place)), ("bossTurn", Turn(boss?.Yaw ?? 0)),
            ("pose", Text(areas[^1].Middle + areas[^1].Half * new Vector2(-0.05f, 0.4f))), ("middle", Text((low + high) / 2, 1)), ("size", Text(high - low, 6)));
        field.Add(plan.Xml.Attribute("mode"), plan.Xml.Attribute("hud"), plan.Xml.Attribute("caption"));
        m_set.Add(Piece("Light", plan.Xml.Text("light", m_world.Text("light")), plan.Xml, Vector2.Zero));
        for (var i = 0; i < areas.Count; i++)
        {
            field.Add(Phase(areas[i], i));
            if (areas[i].Xml.Name == "Area")
                LayFloor(areas[i], i);
            if (areas[i].Onward != Vector2.Zero)
                LayWay(areas[i], i);
        }
        Surround(low, high);
        if (HasEscort)
            field.Add(Make("Use", ("file", "templates/npc/hauler"), ("name", "Escort"), ("pos", Text(RouteOf(0)[0]))));
        field.Add(m_set);
        m_set.Add(new XAttribute("is", "Env.Environment"), new XAttribute("bgmClips", "bgm_battle"));
        return new XElement("Scene", field);
    }

    private XElement Phase(Area area, int id)
    {
        var foes = new XElement("Foes", area.Xml.Elements("Stream").Select(stream => Stream(stream, area)));
        var settings = Make("C", ("type", "Phase"), ("phaseId", id), ("enemiesGroup", $"#Phase{id}/Foes"));
        var phase = new XElement($"Phase{id}", settings, foes);
        if (!area.IsWalkedInto)
        {
            phase.Add(Make("Start", ("pos", Text(area.At(0, -0.6f))), ("rot", Turn(StagePlan.YawOf(area.Ahead)))));
            settings.SetAttributeValue("startPosition", $"#Phase{id}/Start");
        }
        if (area.Xml.Attribute("light") is { } light)
        {
            m_set.Add(Named(Piece("Light", light.Value, area.Xml, Vector2.Zero), $"Light{id}"));
            settings.SetAttributeValue("environment", $"#Light{id}");
        }
        if (area.Onward != Vector2.Zero)
        {
            var opens = area.Way switch { "lift" => "", "plates" => $"#Door{id}.Open;#Bridge{id}.Activate", _ => $"#Door{id}.Open" };
            phase.Add(Make("Use", ("file", "scenes/sets/campaign-gate"), ("pos", Text(area.Gate)), ("rot", Turn(StagePlan.YawOf(area.Onward))),
                ("opened", opens), ("lift", area.HasBridge ? "" : "true"), ("size", area.HasBridge ? "4.4,3,1" : "1.6,3,1.6"), ("mask", Layers.Mask("Player"))));
            settings.SetAttributeValue("gate", $"#Phase{id}/Gate");
        }
        if (HasEscort)
        {
            var points = RouteOf(id);
            var route = Make("Route", ("is", "Route"), ("points", string.Join(',', points.Select((_, i) => $"#Phase{id}/Point{i}"))));
            route.Add(points.Select((place, i) => Make($"Point{i}", ("is", "RoutePoint"), ("pos", Text(place)))));
            phase.Add(route);
            settings.SetAttributeValue("router", $"#Phase{id}/Route");
        }
        return phase;
    }

    /// <summary>The escort crosses the area, waits at its door, and goes on at one side of the bridge.</summary>
    private Vector2[] RouteOf(int id)
    {
        var area = plan.Areas[id];
        var start = area.IsWalkedInto ? End(plan.Areas[id - 1]) : area.At(0, -0.6f) - area.Right * 2.4f;
        return [start, area.Onward == Vector2.Zero ? area.At(-0.2f, -0.3f) : End(area)];

        static Vector2 End(Area area) => area.Gate + new Vector2(-area.Onward.Y, area.Onward.X) * (area.HasBridge ? 1.2f : 2.6f);
    }

    private XElement Stream(XElement stream, Area area)
    {
        var spawner = Make("Stream", ("is", "Spawner"), ("prefab", "npc:" + plan.UnitId(stream.Text("unit"), stream)), ("delay", stream.Number("after")),
            ("maxMaintainCount", stream.Number("alive", 2)), ("maxSpawnCount", stream.Number("total", 6)), ("useRandomSpawnPosition", "false"));
        spawner.Add(Hatches(area).Select(place => Make("Point", ("is", "OVSpawnPoint"), ("pos", Text(place)))));
        return spawner;
    }

    private static Vector2[] Hatches(Area area) =>
        area.Xml.Element("Stream") is null ? [] : [area.At(-0.3f, 0.72f), area.At(0.68f, -0.25f), area.At(0.3f, 0.72f), area.At(-0.68f, -0.25f)];

    private void LayFloor(Area area, int id)
    {
        m_set.Add(Piece("Floor", area.Floor.Text("name"), area.Xml, area.Middle));
        foreach (var way in s_ways)
            if (!(way == area.Onward && area.HasBridge) && !(way == -area.Ahead && area.IsWalkedInto))
                m_set.Add(Piece("Piece", area.Floor.Text("cap", "cap"), area.Xml, area.Port(way), StagePlan.YawOf(way)));
        var taken = area.Waves.SelectMany(static wave => wave.Units).Select(static unit => unit.Place).Concat([area.Gate, area.At(0, -0.3f), area.At(0, -0.6f)]).ToList();
        foreach (var hatch in Hatches(area))
        {
            m_set.Add(Piece("Piece", "hatch", area.Xml, hatch));
            taken.Add(hatch);
        }
        // Drums stand where foes come by.
        for (var i = 0; i < area.Xml.Number("drums"); i++)
        {
            taken.Add(area.At(i % 2 == 0 ? 0.3f : -0.32f, 0.34f - i / 2 * 0.4f));
        }
        var cover = area.Xml.Words("cover");
        var free = area.Floor.Points("cover").Select(spot => area.Middle + spot).Where(spot => taken.TrueForAll(other => Vector2.Distance(spot, other) > Elbow)).ToArray();
        m_random.Shuffle(free);
        for (var i = 0; i < cover.Length && i < free.Length; i++)
            m_set.Add(Piece("Piece", cover[i], area.Xml, free[i], m_random.Next(-35, 36)));
    }

    private void LayWay(Area area, int id)
    {
        if (!area.HasBridge)
        {
            m_set.Add(Piece("Piece", "lift", area.Xml, area.Gate));
            return;
        }
        var (start, yaw, isLaidLate) = (area.Port(area.Onward), StagePlan.YawOf(area.Onward), area.Way == "plates");
        var bridge = Named(Piece("Piece", "bridge", area.Xml, start, yaw), $"Bridge{id}");
        var spans = Enumerable.Range(0, (int)(StagePlan.BridgeLength / SpanLength)).ToArray();
        bridge.Add(spans.Select(i => Named(Piece("Piece", "span", area.Xml, new Vector2(0, (i + 0.5f) * SpanLength)), $"Span{i}")));
        if (isLaidLate)
            bridge.Add(Make("C", ("type", "DelayedActivator"), ("activateInterval", 0.14f), ("targetArray", string.Join(',', spans.Select(i => $"#Span{i}")))));
        m_set.Add(bridge, Named(Piece("Piece", isLaidLate ? "brink" : "door", area.Xml, start, yaw), $"Door{id}"));
    }

    /// <summary>A copy of something in the kit, in the tones of this world.</summary>
    private XElement Piece(string kind, string name, XElement user, Vector2 place, float yaw = 0, float height = 0, float scale = 1)
    {
        var copy = Make(name, ("scope", "true"), ("pos", Text(place, height)), ("rot", Turn(yaw)), ("scale", scale));
        copy.Add(plan.Find(kind, name, user).Elements());
        foreach (var model in copy.Descendants().Where(static each => each.Text("model").StartsWith("field-", StringComparison.Ordinal)))
            model.SetAttributeValue("tones", m_world.Text("tones"));
        return copy;
    }

    private static XElement Named(XElement element, string name)
    {
        element.Name = name;
        return element;
    }

    private static XElement Make(string name, params (string Name, object Value)[] attributes) =>
        new(name, attributes.Select(static each => new XAttribute(each.Name, each.Value)));

    private static string Text(Vector2 place, float height = 0) => string.Create(CultureInfo.InvariantCulture, $"{place.X:0.##},{height:0.##},{place.Y:0.##}");

    private static string Turn(float yaw) => string.Create(CultureInfo.InvariantCulture, $"0,{yaw:0},0");
}
