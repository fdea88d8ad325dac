using System.Numerics;

namespace OVMod.Server.RealTime.Battles;

/// <summary>The floor of the battle's scene, as far as the server's pilots must know it: round, even and empty.</summary>
public static class Ring
{
    /// <summary>The pilots stay within it.</summary>
    public const float Radius = 8.6f;

    private const float Depth = 6.5f, Gap = 3;

    /// <summary>Where a member begins: the first in the middle, the others to the sides.</summary>
    public static Vector3 Start(int team, int pos) => new Vector3(pos switch { 0 => 0, 1 => -Gap, _ => Gap }, 0, -Depth) * (team == 0 ? 1 : -1);

    public static Vector3 Keep(Vector3 place) => (place with { Y = 0 }) is var flat && flat.Length() > Radius ? Vector3.Normalize(flat) * Radius : flat;

    /// <summary>From one place to another along the floor, of length 1.</summary>
    public static Vector3 Way(Vector3 from, Vector3 to) => (to - from) with { Y = 0 } is var way && way.LengthSquared() > 1e-6f ? Vector3.Normalize(way) : Vector3.UnitZ;
}
