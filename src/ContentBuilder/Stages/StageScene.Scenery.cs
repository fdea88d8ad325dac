/*
 * Places the ground, landmarks and strewn objects around the areas. Surround goes from the most to
 * the least important: ground, what lies below bridges and the landmarks of each area, then random
 * objects. Landmarks and strewn objects go through TryPlace, which refuses places that touch or
 * hide walked ground and records accepted ones in m_standing. What is placed earlier therefore
 * limits what comes later.
 */
using System.Numerics;
using System.Xml.Linq;

namespace OVMod.ContentBuilder.Stages;

// The scenery around the areas. It must not be on an area's floor, or between a floor and the camera in the south.
internal sealed partial class StageScene
{
    /// <summary>How steeply the camera looks down: metres of height for each metre of distance.</summary>
    private const float SightSlope = 0.6f, CameraDistance = 9;
    /// <summary>The directions in which an area's landmarks are tried, in degrees from north. The most visible ones come first.</summary>
    private static readonly float[] s_bearings = [0, -42, 42, -62, 62, -24, 24, -80, 80, -100, 100];

    /// <summary>
    /// Circles already occupied. The ground is not among them, or nothing could stand on it.
    /// </summary>
    private readonly List<(Vector2 Place, float Radius)> m_standing = [];

    private float Level => m_world.Number("level");

    private void Surround(Vector2 low, Vector2 high)
    {
        // The ground is centred on the whole stage and only ever enlarged: corners 120 apart and a
        // radius of 40 give 60 / 40 = 1.5.
        if (m_world.Attribute("ground") is { } ground)
        {
            // The hills around a long stage begin farther out, or they would cover its first and last floors.
            var size = MathF.Max(1, Vector2.Distance(low, high) / 2 / plan.Find("Piece", ground.Value, m_world).Number("radius"));
            m_set.Add(Piece("Piece", ground.Value, m_world, (low + high) / 2, 0, Level, size));
        }
        foreach (var area in plan.Areas)
        {
            if (area.HasBridge && m_world.Attribute("below") is { } below)
            {
                var under = area.Port(area.Onward) + area.Onward * (StagePlan.BridgeLength / 2);
                m_set.Add(Piece("Piece", below.Value, m_world, under, StagePlan.YawOf(area.Onward), Level));
                // Reserves the space under the bridge before landmarks are tried.
                m_standing.Add((under, 4.5f));
            }
            foreach (var name in area.Xml.Words("scenery"))
                PlaceLandmark(name, area);
        }
        foreach (var strew in m_world.Elements("Strew"))
            Strew(strew);
    }

    private void PlaceLandmark(string name, Area area)
    {
        var prop = plan.Find("Piece", name, area.Xml);
        var radius = prop.Number("radius");
        // Every bearing is tried at one distance before the search moves farther out, from 0.6 to
        // 18.1 beyond the edge.
        for (var away = 0.6f; away < 20; away += 2.5f)
            foreach (var bearing in s_bearings)
            {
                var way = new Vector2(MathF.Sin(bearing * MathF.PI / 180), MathF.Cos(bearing * MathF.PI / 180));
                // Distance from the middle to the edge of the floor in this direction. With half
                // (8, 8.6) and bearing 0 the floor of 0.01 avoids a division by zero, and 8.6 wins
                // over 800.
                var edge = MathF.Min(area.Half.X / MathF.Max(0.01f, MathF.Abs(way.X)), area.Half.Y / MathF.Max(0.01f, MathF.Abs(way.Y)));
                if (TryPlace(prop, area.Middle + way * (edge + radius + away), bearing * 0.6f, 1, Level, hasFooting: true))
                    return;
            }
        // A landmark is asked for by name, so lack of room stops the build; strewn objects are
        // just left out.
        throw new StageException(area.Xml, $"there is no room for \"{name}\"");
    }

    /// <summary>Adds a number of objects for each area, at random places between two distances from its centre.</summary>
    private void Strew(XElement strew)
    {
        const int tries = 12;
        var names = strew.Words("pieces");
        // Without "scale" the range is 1 to 1, and without "height" it is the world's level.
        var (distance, scale, height) = (strew.Points("distance")[0], strew.Points("scale").FirstOrDefault(Vector2.One), strew.Points("height").FirstOrDefault(new Vector2(Level)));
        var isBuilt = strew.Text("built") == "true";
        foreach (var area in plan.Areas)
            for (var i = 0; i < strew.Number("count"); i++)
                for (var attempt = 0; attempt < tries; attempt++)
                {
                    // Bearings stay within 115 degrees of north, which keeps the south, the side
                    // of the camera, free.
                    var bearing = Between(new Vector2(-115, 115));
                    var place = area.Middle + new Vector2(MathF.Sin(bearing * MathF.PI / 180), MathF.Cos(bearing * MathF.PI / 180)) * Between(distance);
                    var prop = plan.Find("Piece", names[m_random.Next(names.Length)], strew);
                    // Built objects stand in steps of 45 degrees, so a bearing of 100 gives 90.
                    // Others get any turn.
                    if (TryPlace(prop, place, isBuilt ? MathF.Round(bearing / 45) * 45 : m_random.Next(360), Between(scale), Between(height), isBuilt))
                        break;
                }
    }

    /// <summary>
    /// Draws a random number even if both ends are equal, so the sequence does not depend on the
    /// range.
    /// </summary>
    private float Between(Vector2 range) => float.Lerp(range.X, range.Y, m_random.NextSingle());

    private bool TryPlace(XElement prop, Vector2 place, float yaw, float scale, float height, bool hasFooting)
    {
        var radius = prop.Number("radius") * scale;
        var top = prop.Number("height") * scale + height;
        // Circles may overlap a little: radii of 4 and 6 need a distance of 8.5, not 10.
        if (m_standing.Exists(other => Vector2.Distance(other.Place, place) < (other.Radius + radius) * 0.85f))
            return false;
        foreach (var (middle, half) in Walked())
        {
            // Half the length of floor that the object would hide. A top at 3.6 hides (3.6 - 0.6)
            // / 0.6 = 5, so the next line extends the rectangle by 5 to the south only, by
            // shifting its middle 2.5 and adding 2.5 to its half size.
            var south = Math.Clamp((top - 0.6f) / SightSlope, 0, CameraDistance) / 2;
            var outside = Vector2.Max(Vector2.Abs(place - middle + new Vector2(0, south)) - half - new Vector2(0, south), Vector2.Zero);
            if (outside.Length() < radius)
                return false;
        }
        m_standing.Add((place, radius));
        m_set.Add(Piece("Piece", prop.Text("name"), prop, place, yaw, height, scale));
        // The footing is scaled to the object's radius: 3 on a footing of radius 1.5 gives 2.
        if (hasFooting && prop.Text("footing") != "false" && m_world.Attribute("footing") is { } footing)
            m_set.Add(Piece("Piece", footing.Value, m_world, place, yaw, height, radius / plan.Find("Piece", footing.Value, m_world).Number("radius")));
        return true;
    }

    private IEnumerable<(Vector2 Middle, Vector2 Half)> Walked()
    {
        foreach (var area in plan.Areas)
        {
            yield return (area.Middle, area.Half);
            // Bridges count as walked ground, one metre wider than they are: to the north the half
            // size is (2.7, 5).
            if (area.HasBridge)
                yield return (area.Port(area.Onward) + area.Onward * (StagePlan.BridgeLength / 2),
                    Vector2.Max(Vector2.Abs(area.Onward) * StagePlan.BridgeLength, new Vector2(StagePlan.BridgeWidth + 1)) / 2);
        }
    }
}
