/*
 * Keeps a turned box as half sizes and three world axes, which Place renews when Refresh finds a
 * new pose or size; Nearest and Strike work in those axes and need that to have happened.
 */
namespace OVMod.Engine;

public sealed class BoxCollider : Collider
{
    public Vector3 Size { get; set { field = value; Changed(); } } = Vector3.One;
    internal Vector3 Half, X, Y, Z;

    protected override void Place(Vector3 scale)
    {
        // Abs keeps the half sizes from going below 0 under a mirrored scale, as Clamp in Nearest
        // needs.
        Half = Vector3.Abs(Size * scale) / 2;
        var turn = Node.WorldRotation;
        X = Vector3.Transform(Vector3.UnitX, turn);
        Y = Vector3.Transform(Vector3.UnitY, turn);
        Z = Vector3.Transform(Vector3.UnitZ, turn);
        Around = Half.Length();
    }

    /// <summary>
    /// Turns without moving, so a point needs Middle subtracted first and a direction does not.
    /// </summary>
    private Vector3 In(Vector3 way) => new(Vector3.Dot(way, X), Vector3.Dot(way, Y), Vector3.Dot(way, Z));

    public override Vector3 Nearest(Vector3 point)
    {
        var own = Vector3.Clamp(In(point - Middle), -Half, Half);
        return Middle + X * own.X + Y * own.Y + Z * own.Z;
    }

    internal override bool Strike(Vector3 from, Vector3 way, float length, out float distance, out Vector3 normal)
    {
        if (!Shapes.StrikeBox(Half, In(from - Middle), In(way), length, out distance, out var own))
        {
            normal = default;
            return false;
        }
        normal = X * own.X + Y * own.Y + Z * own.Z;
        return true;
    }
}
