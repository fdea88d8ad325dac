using System.Runtime.InteropServices;

namespace OVMod.Engine.Models;

/// <summary>
/// A vertex, in the same 40 bytes in the mesh file and on the graphics card. The upper four bits of Surface are its
/// <see cref="SoftSides"/>.
/// </summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public readonly record struct ModelVertex(Vector3 Position, short NormalX, short NormalY, short NormalZ, short Joint, Vector2 Face, Vector2 Half, byte Tone, byte Light, byte Seed, byte Surface)
{
    public const int Size = 40;

    public static ModelVertex From(in SolidVertex v)
    {
        static short Pack(float x) => (short)MathF.Round(Math.Clamp(x, -1, 1) * 32767);
        return new(v.Position, Pack(v.Normal.X), Pack(v.Normal.Y), Pack(v.Normal.Z), v.Joint, v.Face, v.Half,
            v.Tone, (byte)MathF.Round(v.Light * 255), v.Seed, (byte)((int)v.Surface | (int)v.Soft << 4));
    }
}
