using System.Numerics;

namespace OVMod.Server.RealTime.Battles;

/// <summary>The floor of the battle scene as the server's pilots know it: a flat, empty disc around the origin.</summary>
public static class Ring
{
    /// <summary>How far from the middle the pilots may go.</summary>
    public const float Radius = 8.6f;

    /// <summary>Where the first team starts. The first member, who fights the duels, stands aside: opponents on the camera's line would hide each other.</summary>
    private static readonly Vector3[] s_starts = [new(-4, 0, -5), new(-1, 0, -6.5f), new(2.2f, 0, -6.5f)];

    /// <summary>Returns the place where a member of a team starts.</summary>
    public static Vector3 Start(int team, int pos) => s_starts[Math.Clamp(pos, 0, s_starts.Length - 1)] * (team == 0 ? 1 : -1);

    /// <summary>Moves a place outside the disc to the disc's edge.</summary>
    public static Vector3 Keep(Vector3 place) => (place with { Y = 0 }) is var flat && flat.Length() > Radius ? Vector3.Normalize(flat) * Radius : flat;

    /// <summary>Returns the direction from one place to another along the floor, with length 1.</summary>
    public static Vector3 Way(Vector3 from, Vector3 to) => (to - from) with { Y = 0 } is var way && way.LengthSquared() > 1e-6f ? Vector3.Normalize(way) : Vector3.UnitZ;
}
