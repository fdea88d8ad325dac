using System.Numerics;

namespace OVMod.Server.RealTime.Battles;

/// <summary>The floor of the battle scene as the server's pilots know it: a flat, empty disc around the origin.</summary>
public static class Ring
{
    /// <summary>How far from the middle the pilots may go.</summary>
    public const float Radius = 8.6f;

    private const float Depth = 6.5f, Gap = 3;

    /// <summary>
    /// Returns the place where a member of a team starts. The first stands aside, since he also fights the duels: on the
    /// camera's line he and his opponent would hide each other.
    /// </summary>
    public static Vector3 Start(int team, int pos) => new Vector3(pos switch { 0 => -Gap, 1 => 0, _ => Gap }, 0, -Depth) * (team == 0 ? 1 : -1);

    /// <summary>Moves a place outside the disc to the disc's edge.</summary>
    public static Vector3 Keep(Vector3 place) => (place with { Y = 0 }) is var flat && flat.Length() > Radius ? Vector3.Normalize(flat) * Radius : flat;

    /// <summary>Returns the direction from one place to another along the floor, with length 1.</summary>
    public static Vector3 Way(Vector3 from, Vector3 to) => (to - from) with { Y = 0 } is var way && way.LengthSquared() > 1e-6f ? Vector3.Normalize(way) : Vector3.UnitZ;
}
