namespace OVMod.Engine.Motion;

/// <summary>Computes rotations from directions, and bends limbs of two bones.</summary>
public static class Turns
{
    /// <summary>The shortest rotation from one direction to another.</summary>
    public static Quaternion Between(Vector3 from, Vector3 to)
    {
        var dot = Vector3.Dot(from, to);
        if (dot < -.9999f)
            return new Quaternion(0, 1, 0, 0);
        return Quaternion.Normalize(new Quaternion(Vector3.Cross(from, to), 1 + dot));
    }

    /// <summary>The rotation whose y axis lies along <paramref name="y"/> and whose z axis is as near as possible to <paramref name="z"/>.</summary>
    public static Quaternion Axes(Vector3 y, Vector3 z)
    {
        y = Vector3.Normalize(y);
        z = Vector3.Normalize(z - y * Vector3.Dot(z, y));
        return FromAxes(Vector3.Cross(y, z), y, z);
    }

    /// <summary>The rotation of a bone that lies along <paramref name="y"/> and bends about the axis <paramref name="x"/>.</summary>
    public static Quaternion Hinge(Vector3 y, Vector3 x)
    {
        y = Vector3.Normalize(y);
        x = Vector3.Normalize(x - y * Vector3.Dot(x, y));
        return FromAxes(x, y, Vector3.Cross(x, y));
    }

    private static Quaternion FromAxes(Vector3 x, Vector3 y, Vector3 z)
        => Quaternion.CreateFromRotationMatrix(new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));

    /// <summary>
    /// Returns the position of the knee or elbow of a limb that reaches from one point to another, bent towards the pole. A
    /// target out of reach is moved nearer. With soft, the limb never becomes quite straight.
    /// </summary>
    public static Vector3 Bend(Vector3 from, ref Vector3 to, float upper, float lower, Vector3 pole, bool soft)
    {
        var way = to - from;
        var distance = way.Length();
        way /= MathF.Max(distance, 1e-5f);
        var longest = upper + lower;
        distance = soft ? SoftLimit(distance, longest * .998f) : MathF.Min(distance, longest * .9985f);
        distance = Math.Clamp(distance, MathF.Abs(upper - lower) + .02f, longest);
        to = from + way * distance;
        var side = Vector3.Normalize(pole - way * Vector3.Dot(pole, way));
        var cos = Math.Clamp((upper * upper + distance * distance - lower * lower) / (2 * upper * distance), -1, 1);
        return from + (way * cos + side * MathF.Sqrt(1 - cos * cos)) * upper;
    }

    /// <summary>Approaches the limit without ever reaching it.</summary>
    public static float SoftLimit(float value, float max, float from = .94f)
    {
        var start = max * from;
        return value <= start ? value : start + (max - start) * (1 - MathF.Exp(-(value - start) / (max - start)));
    }
}
