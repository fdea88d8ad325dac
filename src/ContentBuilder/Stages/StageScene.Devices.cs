/*
 * Builds what connects one area to the next, and what appears there. Gate, LayWay, AddSwitches and
 * Pursuits produce elements that find each other only by names made of the area's id and an index,
 * such as Bridge2 or Shutter2_0, so a name must change in all of these methods at once. Lasting
 * objects go into the shared m_set, while gates, switches, streams and keepers go into the phase.
 * Hatches supplies the same places to the spawners here and to the floor, which draws a hatch at
 * each.
 */
using System.Numerics;
using System.Xml.Linq;

namespace OVMod.ContentBuilder.Stages;

// The ways between the areas, with their devices and spawners.
internal sealed partial class StageScene
{
    /// <summary>
    /// A bridge of length 10 gets five spans, and the lock at 5 stands halfway along it.
    /// </summary>
    private const float SpanLength = 2, ShutterGap = 1.8f, LockDistance = 5;

    private static XElement Gate(Area area, int id)
    {
        // Collects what happens when the gate opens, joined by semicolons. Area 2 with a plain
        // bridge, no switches and one pursuit gives "#Pursuit2_0.Activate;#Door2.Open".
        var opens = area.Xml.Elements("Pursuit").Select((_, i) => $"#Pursuit{id}_{i}.Activate").ToList();
        if (area.Landing is not null)
            opens.Add($"#Phase{id}/Pads.Activate");
        if (HasDoor(area))
            opens.Add($"#Door{id}.Open");
        if (area.Way == "plates")
            opens.Add($"#Bridge{id}.Activate");
        return Make("Use", ("file", "scenes/sets/campaign-gate"), ("pos", Text(area.Gate)), ("rot", Turn(StagePlan.YawOf(area.Onward))),
            ("opened", string.Join(';', opens)), ("lift", area.HasBridge ? "" : "true"), ("size", area.HasBridge ? "4.4,3,1" : "1.6,3,1.6"), ("mask", Players));
    }

    /// <summary>True when the area has a door. Shutters replace it, except in front of a bridge of plates that are still hidden.</summary>
    private static bool HasDoor(Area area) => area.HasBridge && (area.Switches.Count == 0 || area.Way == "plates");

    private void LayWay(Area area, int id)
    {
        if (!area.HasBridge)
        {
            // Ways without a bridge get a lift piece at the exit, and pads a second one at the
            // landing. Add ignores the null.
            m_set.Add(Piece("Piece", "lift", area.Xml, area.Exit), area.Landing is { } landing ? Piece("Piece", "lift", area.Xml, landing) : null);
            return;
        }
        var (start, yaw, isLaidLate) = (area.Port(area.Onward), StagePlan.YawOf(area.Onward), area.Way == "plates");
        var bridge = Named(Piece("Piece", "bridge", area.Xml, start, yaw), $"Bridge{id}");
        var spans = Enumerable.Range(0, (int)(StagePlan.BridgeLength / SpanLength)).ToArray();
        // Spans are children of the bridge, so their places are relative to its start and turn
        // with it: 1, 3, 5, 7 and 9 along its length.
        bridge.Add(spans.Select(i => Named(Piece("Piece", "span", area.Xml, new Vector2(0, (i + 0.5f) * SpanLength)), $"Span{i}")));
        // Plates appear one after another in the order of this list, 0.14 apart, once the gate
        // activates the bridge.
        if (isLaidLate)
            bridge.Add(Make("C", ("type", "DelayedActivator"), ("activateInterval", 0.14f), ("targetArray", string.Join(',', spans.Select(i => $"#Span{i}")))));
        m_set.Add(bridge);
        // Both pieces get the same name, so the gate opens either without knowing which it is.
        if (HasDoor(area))
            m_set.Add(Named(Piece("Piece", isLaidLate ? "brink" : "door", area.Xml, start, yaw), $"Door{id}"));
        if (area.Way == "lock")
            m_set.Add(Piece("Piece", "lock", area.Xml, start + area.Onward * LockDistance, yaw));
        // The first shutter stands at the start of the bridge and each further one 1.8 beyond.
        // AddSwitches refers to them by the same index.
        m_set.Add(area.Switches.Select((_, i) => Named(Piece("Piece", "shutter", area.Xml, start + area.Onward * (i * ShutterGap), yaw), $"Shutter{id}_{i}")));
    }

    /// <summary>
    /// Adds the switches of an area. Each starts a machine and opens a shutter. A switch with a keeper appears when the
    /// keeper is dead.
    /// </summary>
    private void AddSwitches(Area area, int id, XElement phase, XElement foes)
    {
        for (var i = 0; i < area.Switches.Count; i++)
        {
            var (xml, place) = (area.Switches[i], area.SwitchPlace(i));
            // The machine goes into the static set and not into the phase, so the switch reaches
            // it by a name that holds the area's id.
            var machine = Make("Use", ("file", "scenes/sets/campaign-machine"), ("name", $"Machine{id}_{i}"), ("pos", Text(MachinePlace(area, i))),
                ("clip", plan.Find("Machine", xml.Text("machine"), xml).Text("clip")));
            machine.Add(Piece("Machine", xml.Text("machine"), xml, Vector2.Zero));
            m_set.Add(machine, Piece("Piece", "tread", xml, place));
            var keeper = xml.Attribute("keeper");
            // With a keeper the switch starts inactive, and the checker below gets it as its
            // target. "active" is written even when false, since Make drops only empty strings.
            phase.Add(Make("Use", ("file", "scenes/sets/campaign-switch"), ("name", $"Switch{i}"), ("pos", Text(place)), ("active", keeper is null),
                ("doors", $"#Machine{id}_{i},#Shutter{id}_{i}"), ("mask", Players)));
            if (keeper is null)
                continue;
            var group = Make("Keepers", ("is", "ActorGroup"));
            group.Add(Unit(keeper.Value, xml, $"Keeper{i}", KeeperPlace(area, i)));
            // Keepers lie under Foes, the group that the phase names as its enemies.
            foes.Add(group);
            phase.Add(Make("Checker", ("is", "ActorChecker"), ("targetArray", $"#Phase{id}/Keeper{i}"), ("targetObject", $"#Phase{id}/Switch{i}")));
        }
    }

    /// <summary>The machine is north of its switch, where it does not hide it.</summary>
    private static Vector2 MachinePlace(Area area, int index) => area.SwitchPlace(index) + new Vector2(0, 1.6f);

    /// <summary>
    /// The keeper stands 1.7 to the east or west of the switch, on the side of the area's middle: a
    /// switch at x 5 with the middle at 0 gives 3.3. At equal x it stands to the east.
    /// </summary>
    private static Vector2 KeeperPlace(Area area, int index) => area.SwitchPlace(index) + new Vector2(MathF.CopySign(1.7f, area.Middle.X - area.SwitchPlace(index).X), 0);

    /// <summary>
    /// A turn of 180 makes the unit look south, where the camera is.
    /// </summary>
    private XElement Unit(string word, XElement user, string name, Vector2 place) =>
        Make("Use", ("file", "templates/npc/" + plan.UnitId(word, user)), ("name", name), ("pos", Text(place)), ("rot", Turn(180)));

    private XElement Stream(XElement stream, Area area, int id, int index)
    {
        // "follows" links a stream to the one before it, so it has no effect on the first. A total
        // of 0 passes the plan's checks only in a stage with "seconds".
        var spawner = Make($"Stream{index}", ("is", "Spawner"), ("prefab", "npc:" + plan.UnitId(stream.Text("unit"), stream)), ("delay", stream.Number("after")),
            ("maxMaintainCount", stream.Number("alive", 2)), ("maxSpawnCount", stream.Number("total")), ("useRandomSpawnPosition", "false"),
            ("precedenceSpawner", stream.Text("follows") == "true" && index > 0 ? $"#Phase{id}/Stream{index - 1}" : ""));
        spawner.Add(SpawnPoints(Hatches(area)));
        return spawner;
    }

    /// <summary>
    /// The pursuers of an area. They do not belong to the phase, so they stay when it ends. Each group waits until the group
    /// before has lost a unit.
    /// </summary>
    private IEnumerable<XElement> Pursuits(Area area, int id) => area.Xml.Elements("Pursuit").Select((pursuit, i) =>
    {
        // The id is part of the name because pursuers of all areas lie side by side on the field.
        // The gate activates them by this name.
        var spawner = Make($"Pursuit{id}_{i}", ("is", "OVDelayedSpawner"), ("prefab", "npc:" + plan.UnitId(pursuit.Text("unit"), pursuit)),
            ("delayTime", pursuit.Number("after", 1)), ("maxSpawnCount", pursuit.Number("total", 2)), ("precedenceSpawner", i > 0 ? $"#Pursuit{id}_{i - 1}" : ""));
        spawner.Add(SpawnPoints(RearHatches(area)));
        return spawner;
    });

    private static IEnumerable<XElement> SpawnPoints(Vector2[] places) => places.Select(static place => Make("Point", ("is", "OVSpawnPoint"), ("pos", Text(place))));

    private static Vector2[] RearHatches(Area area) => [area.At(0.68f, -0.25f), area.At(-0.68f, -0.25f)];

    private static Vector2[] Hatches(Area area)
    {
        var rear = RearHatches(area);
        // A stream alternates between far and rear hatches, and since random choice is off, their
        // order matters. Pursuers alone need only the rear pair, and an area with neither has
        // none.
        return area.Xml.Element("Stream") is not null ? [area.At(-0.3f, 0.72f), rear[0], area.At(0.3f, 0.72f), rear[1]] : area.Xml.Element("Pursuit") is null ? [] : rear;
    }
}
