/*
 * Converts between Euler degrees and quaternions, and builds rotations from directions. FromEuler
 * applies roll first, then pitch, then yaw, and ToEuler undoes that order, so the two must change
 * together. Several angle triples can name one rotation, so a round trip may return other numbers.
 */
namespace OVMod.Engine;

/// <summary>Rotations as angles in degrees. Positive pitch looks down, positive yaw turns right (x is right, y up, z forward).</summary>
public static class Angles
{
    public const float ToRadians = MathF.PI / 180;
    public const float ToDegrees = 180 / MathF.PI;

    public static Quaternion FromEuler(Vector3 degrees) => Quaternion.CreateFromYawPitchRoll(degrees.Y * ToRadians, degrees.X * ToRadians, degrees.Z * ToRadians);

    public static Quaternion FromEuler(float pitch, float yaw, float roll) => FromEuler(new Vector3(pitch, yaw, roll));

    public static Vector3 ToEuler(Quaternion q)
    {
        // Rounding can push the sine just past 1, where Asin would give NaN.
        var sine = Math.Clamp(2 * (q.W * q.X - q.Y * q.Z), -1, 1);
        float pitch = MathF.Asin(sine), yaw, roll;
        // Near pitch 90 or -90, yaw and roll share an axis, so yaw takes the whole turn: pitch 90,
        // yaw 30, roll 10 comes back as yaw 20, roll 0.
        if (MathF.Abs(sine) > 0.99999f)
        {
            yaw = 2 * MathF.Atan2(q.Y, q.W);
            roll = 0;
        }
        else
        {
            yaw = MathF.Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y));
            roll = MathF.Atan2(2 * (q.W * q.Z + q.X * q.Y), 1 - 2 * (q.X * q.X + q.Z * q.Z));
        }
        return new Vector3(Positive(pitch), Positive(yaw), Positive(roll));

        static float Positive(float radians)
        {
            var degrees = radians * ToDegrees;
            // -10 becomes 350, but rounding noise just below zero becomes 0 and not 359.9999.
            return degrees < -0.0005f ? degrees + 360 : MathF.Max(0, degrees);
        }
    }

    /// <summary>The rotation whose z axis points in the given direction.</summary>
    public static Quaternion Looking(Vector3 way, Vector3 up)
    {
        var z = Vector3.Normalize(way);
        var x = Vector3.Cross(up, z);
        // An up vector parallel to the direction gives no sideways axis, so a world axis replaces
        // it.
        if (x.LengthSquared() < 1e-8f)
            x = Vector3.Cross(MathF.Abs(z.X) < 0.9f ? Vector3.UnitX : Vector3.UnitZ, z);
        x = Vector3.Normalize(x);
        var y = Vector3.Cross(z, x);
        return Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1)));
    }

    /// <summary>The shortest turn from one angle to another, -180 to 180.</summary>
    public static float Difference(float from, float to)
    {
        // The remainder keeps its sign: from 350 to 10 it is -340, which wraps to 20.
        var d = (to - from) % 360;
        return d > 180 ? d - 360 : d < -180 ? d + 360 : d;
    }
}
