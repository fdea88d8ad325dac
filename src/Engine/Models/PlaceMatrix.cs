namespace OVMod.Engine.Models;

/// <summary>The matrix of a position, a rotation and a scale as model files give them.</summary>
public static class PlaceMatrix
{
    /// <summary>Rotations are in degrees: first about z, then x, then y.</summary>
    public static Matrix4x4 Of(Vector3 at, Vector3 turn, Vector3 scale)
    {
        const float radians = MathF.PI / 180;
        return Matrix4x4.CreateScale(scale) * Matrix4x4.CreateRotationZ(turn.Z * radians) * Matrix4x4.CreateRotationX(turn.X * radians)
            * Matrix4x4.CreateRotationY(turn.Y * radians) * Matrix4x4.CreateTranslation(at);
    }

    public static Matrix4x4 Of(Vector3 at, Vector3 turn) => Of(at, turn, Vector3.One);
}
