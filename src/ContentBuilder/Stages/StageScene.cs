/*
 * Writes the scene of one planned stage as XML. Build sets up the field, then goes through the
 * plan's areas in order: Phase makes what belongs to one fight, while LayFloor, LayWay and finally
 * Surround fill the shared static set m_set. Kit objects enter through Piece, which copies them,
 * and plain elements through Make. Elements refer to each other by "#" paths, so names and
 * references must be changed together. The build also consumes m_random and m_standing, so an
 * instance serves for one scene, and a changed order of random draws changes the result.
 */
using System.Globalization;
using System.Numerics;
using System.Xml.Linq;
using OVMod.Engine;

namespace OVMod.ContentBuilder.Stages;

/// <summary>Creates the scene of a stage with its phases and areas. Ways, devices and scenery are in the other parts of the class.</summary>
internal sealed partial class StageScene(StagePlan plan)
{
    /// <summary>
    /// The least distance between cover and any place that must stay free.
    /// </summary>
    private const float Elbow = 2.1f;
    /// <summary>
    /// Compared exactly with Onward and Ahead, which works because those are unit vectors along the
    /// same axes.
    /// </summary>
    private static readonly Vector2[] s_ways = [Vector2.UnitY, Vector2.UnitX, -Vector2.UnitY, -Vector2.UnitX];

    private readonly XElement m_world = plan.Find("World", plan.World, plan.Xml);
    /// <summary>Random numbers with the scene's name as their seed, so that a stage is the same at every build.</summary>
    private readonly Random m_random = new(plan.Scene.Aggregate(17, static (sum, letter) => unchecked(sum * 31 + letter)));
    /// <summary>
    /// Collects everything that does not belong to a single phase, and is added to the field last.
    /// </summary>
    private readonly XElement m_set = new("Set", new XAttribute("layer", "Static"));

    private bool HasEscort => plan.Xml.Attribute("escort") is not null;

    private static int Players => Layers.Mask("Player");

    public XElement Build()
    {
        var areas = plan.Areas;
        // Starting from zero does not enlarge the bounds, because the first area is centred on the
        // origin.
        var (low, high) = (areas.Aggregate(Vector2.Zero, static (a, b) => Vector2.Min(a, b.Middle - b.Half)), areas.Aggregate(Vector2.Zero, static (a, b) => Vector2.Max(a, b.Middle + b.Half)));
        var boss = plan.Bosses.FirstOrDefault();
        var camera = plan.Find("Camera", plan.Xml.Text("camera", boss is null ? "chase" : "duel"), plan.Xml);
        var field = Make("Use", ("file", "scenes/sets/campaign"), ("mode", plan.Xml.Text("mode", boss is null ? "Adventure" : "PvB")), ("escort", HasEscort ? "#Escort" : ""),
            ("boss", boss is null ? "" : Text(boss.Place)), ("bossTurn", Turn(boss?.Yaw ?? 0)),
            ("pose", Text(areas[^1].Middle + areas[^1].Half * new Vector2(-0.05f, 0.4f))), ("middle", Text((low + high) / 2, 1)), ("size", Text(high - low, 6)));
        // Attributes that already have an owner are copied by Add, and missing ones, being null,
        // are ignored.
        field.Add(plan.Xml.Attribute("hud"), plan.Xml.Attribute("caption"), plan.Xml.Attribute("seconds"), camera.Attribute("eye"), camera.Attribute("eyeTurn"));
        field.Add(new XElement("Chase", camera.Elements()));
        AddEnvironment();
        for (var i = 0; i < areas.Count; i++)
        {
            field.Add(Phase(areas[i], i), Pursuits(areas[i], i));
            // Later phases share the floor of the last area, so laying it again would double it.
            if (areas[i].Xml.Name == "Area")
                LayFloor(areas[i]);
            if (areas[i].Onward != Vector2.Zero)
                LayWay(areas[i], i);
        }
        // Scenery draws from the same random sequence as the cover in LayFloor, so moving this
        // call would change the look of every stage with strewn objects.
        Surround(low, high);
        // The escort starts at the first point of its own first route.
        if (HasEscort)
            field.Add(Make("Use", ("file", "templates/npc/hauler"), ("name", "Escort"), ("pos", Text(RouteOf(0)[0]))));
        // A ward of the whole stage lies on the field and outlasts the phases; an area's own ward
        // is added in Phase.
        if (plan.Xml.Attribute("ward") is { } ward)
            field.Add(Unit(ward.Value, plan.Xml, "Ward", areas[0].At(0, -0.3f)));
        field.Add(m_set);
        return new XElement("Scene", field);
    }

    /// <summary>Adds the stage's environment, with the fog and the weather of its light.</summary>
    private void AddEnvironment()
    {
        var name = plan.Xml.Text("light", m_world.Text("light"));
        var light = Piece("Light", name, plan.Xml, Vector2.Zero);
        var environment = Make("C", ("type", "Env.Environment"), ("mainCamera", "#Eye"), ("bgmClips", "bgm_battle"), ("weaherFxPrefab", plan.Find("Light", name, plan.Xml).Text("weather")));
        // Fog is written on the environment, not left in the light: its values move there if the
        // density is above 0, and the component is removed from the copy in either case.
        var fog = light.Elements("C").FirstOrDefault(static each => each.Text("type") == "FogSettings");
        if (fog?.Number("density") > 0)
            environment.Add(new XAttribute("fog", true), new XAttribute("fogMode", "Exponential"), new XAttribute("fogColor", fog.Text("colour")), new XAttribute("fogDensity", fog.Text("density")));
        fog?.Remove();
        m_set.Add(environment, light);
    }

    private XElement Phase(Area area, int id)
    {
        var foes = new XElement("Foes", area.Xml.Elements("Stream").Select((stream, i) => Stream(stream, area, id, i)));
        var settings = Make("C", ("type", "Phase"), ("phaseId", id), ("enemiesGroup", $"#Phase{id}/Foes"), ("specifyEscortObject", plan.Xml.Attribute("ward") is null ? "" : "#Ward"));
        // Neither element has a parent yet, so they are attached and not copied. That is why
        // attributes set on settings and keepers added to foes further down still reach the scene.
        var phase = new XElement($"Phase{id}", settings, foes);
        phase.Add(Drums(area).Select(static place => Make("Use", ("file", "templates/npc/drum"), ("pos", Text(place)))));
        // Players need a start position only where they neither walk in over a bridge nor land
        // from pads: in the first phase and after a lift.
        if (!area.IsWalkedInto && (id == 0 || plan.Areas[id - 1].Landing is null))
        {
            phase.Add(Make("Start", ("pos", Text(area.Start)), ("rot", Turn(StagePlan.YawOf(area.Ahead)))));
            settings.SetAttributeValue("startPosition", $"#Phase{id}/Start");
        }
        // The same floor element at the same middle means another round on the same ground, where
        // the light changes in view. Otherwise PhaseEnvironment brings light and fog; only one
        // branch runs, so the name Light{id} is used once.
        if (id > 0 && area.Floor == plan.Areas[id - 1].Floor && area.Middle == plan.Areas[id - 1].Middle && area.Xml.Attribute("light") is { } light)
        {
            m_set.Add(Named(NextLight(light.Value, id), $"Light{id}"));
            settings.SetAttributeValue("light", $"#Light{id}");
        }
        else if (PhaseEnvironment(area, id) is { } environment)
        {
            m_set.Add(environment);
            settings.SetAttributeValue("environment", $"#{environment.Name}");
        }
        if (area.Onward != Vector2.Zero)
        {
            phase.Add(Gate(area, id));
            settings.SetAttributeValue("gate", $"#Phase{id}/Gate");
        }
        if (area.Xml.Attribute("ward") is { } ward)
        {
            phase.Add(Unit(ward.Value, area.Xml, "Ward", area.At(0, -0.3f)));
            // Replaces the ward of the whole stage, if one was set above, for this phase only.
            settings.SetAttributeValue("specifyEscortObject", $"#Phase{id}/Ward");
        }
        AddSwitches(area, id, phase, foes);
        // A hint is added where there is something to find or use: a way on, a switch, pads or an
        // ambush.
        if (area.Onward != Vector2.Zero || area.Switches.Count > 0 || area.Landing is not null || area.Xml.Elements("Wave").Attributes("ambush").Any())
            phase.Add(Make("Use", ("file", "scenes/sets/campaign-hint"), ("phase", $"#Phase{id}")));
        if (area.Landing is { } landing)
            phase.Add(Make("Use", ("file", "scenes/sets/campaign-pads"), ("from", Text(area.Exit)), ("to", Text(landing)), ("mask", Players)));
        if (HasEscort)
        {
            var points = RouteOf(id);
            // The order of this list is the order of the route, and the names must match the
            // points added below.
            var route = Make("Route", ("is", "Route"), ("points", string.Join(',', points.Select((_, i) => $"#Phase{id}/Point{i}"))));
            route.Add(points.Select((place, i) => Make($"Point{i}", ("is", "RoutePoint"), ("pos", Text(place)))));
            phase.Add(route);
            settings.SetAttributeValue("router", $"#Phase{id}/Route");
        }
        return phase;
    }

    /// <summary>The light of a round on the same floor as the one before. It takes over slowly, and the planet stays where it is.</summary>
    private XElement NextLight(string name, int id)
    {
        var area = plan.Areas[id].Xml;
        // The light before is the last one named by an earlier area or phase, however far back, or
        // else that of the stage.
        var before = plan.Areas.Take(id).Select(static each => each.Xml.Text("light")).LastOrDefault(static each => each.Length > 0)
            ?? plan.Xml.Text("light", m_world.Text("light"));
        var light = Piece("Light", name, area, Vector2.Zero);
        // The old sky is read from the kit and only the copy is changed. A property the old sky
        // lacks is null here, which removes it from the new one.
        if (Sky(light) is { } sky && Sky(plan.Find("Light", before, area)) is { } old)
            foreach (var property in (string[])["planet", "planetAngle", "planetPitch", "planetYaw", "planetScale", "planetSeed"])
                sky.SetAttributeValue(property, old.Attribute(property)?.Value);
        light.Add(Make("C", ("type", "LightChange")));
        return light;

        static XElement? Sky(XElement light) => light.Elements("C").FirstOrDefault(static each => each.Text("type") == "SkyView");
    }

    /// <summary>The light of an area, its fog, or both on one object; null for neither.</summary>
    private XElement? PhaseEnvironment(Area area, int id)
    {
        var environment = area.Xml.Attribute("light") is { } light ? Piece("Light", light.Value, area.Xml, Vector2.Zero) : null;
        // The air joins the light's object if there is one; otherwise it gets an object of its
        // own.
        if (area.Xml.Attribute("air") is { } air)
            (environment ??= new XElement("Air")).Add(plan.Find("Air", air.Value, area.Xml).Elements());
        return environment is null ? null : Named(environment, $"Light{id}");
    }

    /// <summary>
    /// The route of an escorted unit while an area is fought for: through the area before, which is clear, and to the end of the
    /// bridge. There it waits until the way on is open.
    /// </summary>
    private Vector2[] RouteOf(int id) => plan.Areas[id].IsWalkedInto ? [Halt(id - 1), .. Waypoints(plan.Areas[id - 1]), Halt(id)] : [Halt(id)];

    private Vector2 Halt(int id)
    {
        var area = plan.Areas[id];
        // After a bridge the unit waits beside the gate of the area before, elsewhere beside the
        // start. Both offsets go to the left, out of the players' way in.
        return area.IsWalkedInto ? plan.Areas[id - 1].Gate - area.Right * 1.2f : area.Start - area.Right * 2.4f;
    }

    /// <summary>
    /// Offsets from the middle along the compass. Without "route" there are none, and the route has
    /// only its halts.
    /// </summary>
    private static IEnumerable<Vector2> Waypoints(Area area) => area.Xml.Points("route").Select(point => area.Middle + point);

    /// <summary>Explosive drums, at places where enemies pass.</summary>
    private static IEnumerable<Vector2> Drums(Area area) =>
        Enumerable.Range(0, (int)area.Xml.Number("drums")).Select(i => area.At(i % 2 == 0 ? 0.3f : -0.32f, 0.34f - i / 2 * 0.4f));

    private void LayFloor(Area area)
    {
        m_set.Add(Piece("Floor", area.Floor.Text("name"), area.Xml, area.Middle));
        // Closes each side of the floor, except where a bridge leaves or arrives. A lift or pads
        // need no opening, so those sides are closed too.
        foreach (var way in s_ways)
            if (!(way == area.Onward && area.HasBridge) && !(way == -area.Ahead && area.IsWalkedInto))
                m_set.Add(Piece("Piece", area.Floor.Text("cap", "cap"), area.Xml, area.Port(way), StagePlan.YawOf(way)));
        // Includes the hatches of later phases on this floor, since the floor is laid only once.
        // Distinct drops those that several phases share.
        var hatches = plan.Areas.Where(phase => phase.Middle == area.Middle).SelectMany(Hatches).Distinct().ToList();
        m_set.Add(hatches.Select(hatch => Piece("Piece", "hatch", area.Xml, hatch)));
        // Cover must not stand on these: units of all difficulties, hatches, drums, the route,
        // switches with machine and keeper, exit, start and the place of a ward.
        List<Vector2> taken =
        [
            .. area.Waves.SelectMany(static wave => wave.Units).Select(static unit => unit.Place), .. hatches, .. Drums(area), .. Waypoints(area),
            .. area.Switches.SelectMany((_, i) => new[] { area.SwitchPlace(i), MachinePlace(area, i), KeeperPlace(area, i) }), area.Exit, area.At(0, -0.3f), area.Start,
        ];
        var cover = area.Xml.Words("cover");
        var free = area.Floor.Points("cover").Select(spot => area.Middle + spot).Where(spot => taken.TrueForAll(other => Vector2.Distance(spot, other) > Elbow)).ToArray();
        // Shuffled with the seeded generator, so cover varies between stages but not between
        // builds.
        m_random.Shuffle(free);
        // If fewer spots are free than cover is listed, the rest is left out without an error.
        for (var i = 0; i < cover.Length && i < free.Length; i++)
            m_set.Add(Piece("Piece", cover[i], area.Xml, LeaveLane(area, free[i], taken), m_random.Next(-35, 36)));
    }

    /// <summary>
    /// Moves cover away from the side with the gate, as far as there is room. Whoever walks along that side to the gate would
    /// be caught in the corner behind the cover. Cover is wide from west to east, so only these two sides need it.
    /// </summary>
    private static Vector2 LeaveLane(Area area, Vector2 spot, List<Vector2> taken)
    {
        // Applies only if the bridge leaves to the east or west and the cover stands on that half
        // of the floor.
        if (area is { HasBridge: true, Onward.X: not 0 } && Vector2.Dot(spot - area.Middle, area.Onward) > 0)
            for (var shift = 1.6f; shift > 0.3f; shift -= 0.2f)
                if (spot - area.Onward * shift is var moved && taken.TrueForAll(other => Vector2.Distance(moved, other) > Elbow))
                    return moved;
        return spot;
    }

    /// <summary>A copy of an object from the kit, in the colours of this world.</summary>
    private XElement Piece(string kind, string name, XElement user, Vector2 place, float yaw = 0, float height = 0, float scale = 1)
    {
        var copy = Make(name, ("scope", "true"), ("pos", Text(place, height)), ("rot", Turn(yaw)), ("scale", scale));
        // Only the children are copied; attributes such as radius and height serve the planning
        // and stay in the kit. Add clones them, as they have a parent, so the kit can be used
        // again.
        copy.Add(plan.Find(kind, name, user).Elements());
        // Only models with this prefix take the world's colours; others keep their own.
        foreach (var model in copy.Descendants().Where(static each => each.Text("model").StartsWith("field-", StringComparison.Ordinal)))
            model.SetAttributeValue("tones", m_world.Text("tones"));
        return copy;
    }

    private static XElement Named(XElement element, string name)
    {
        // Renames the element itself and returns it for chaining, so it must be a fresh copy,
        // never one from the kit.
        element.Name = name;
        return element;
    }

    /// <summary>
    /// An empty string means "leave this attribute out", which lets callers write optional settings
    /// inline. 0 and false are kept, and numbers are written independently of the culture.
    /// </summary>
    private static XElement Make(string name, params (string Name, object Value)[] attributes) =>
        new(name, attributes.Where(static each => each.Value is not "").Select(static each => new XAttribute(each.Name, each.Value)));

    /// <summary>
    /// The plane's Y becomes the third number and the height goes between: (1.234, 5) gives
    /// "1.23,0,5". The invariant culture matters, because a decimal comma would look like a
    /// separator.
    /// </summary>
    private static string Text(Vector2 place, float height = 0) => string.Create(CultureInfo.InvariantCulture, $"{place.X:0.##},{height:0.##},{place.Y:0.##}");

    /// <summary>
    /// Whole degrees only: a landmark at bearing 42 is turned by 25.2 and written as "0,25,0".
    /// </summary>
    private static string Turn(float yaw) => string.Create(CultureInfo.InvariantCulture, $"0,{yaw:0},0");
}
