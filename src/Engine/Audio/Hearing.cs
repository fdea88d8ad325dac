namespace OVMod.Engine;

/// <summary>Computes the volume, side and relative distance at which the listener hears a sound.</summary>
internal static class Hearing
{
    /// <summary>The widest pan. A sound wholly on one side is unpleasant in headphones.</summary>
    private const float Widest = 0.8f;

    /// <param name="Volume">0 to 1</param>
    /// <param name="Pan">-1 left to 1 right</param>
    /// <param name="Distance">0 within the near edge of the range, 1 at its far edge</param>
    public readonly record struct Heard(float Volume, float Pan, float Distance);

    public static Heard At(Vector3 ears, Quaternion facing, Vector3 position, AudioRange range)
    {
        var way = Vector3.Transform(position - ears, Quaternion.Conjugate(facing));
        var length = way.Length();
        var distance = Math.Clamp((length - range.Near) / Math.Max(range.Far - range.Near, 0.001f), 0, 1);
        // Within the near edge of the range, a sound is panned less the closer it is.
        var side = way.X / Math.Max(Math.Max(length, range.Near), 0.001f);
        var volume = (1 - distance) * (1 - distance);
        return new Heard(1 + (volume - 1) * range.Blend, side * Widest * range.Blend, distance * range.Blend);
    }

    /// <summary>
    /// The volumes of the near and the far recording. The far one already sounds distant, so it only fades near the end of
    /// the range.
    /// </summary>
    public static (float Near, float Far) Shares(float distance)
    {
        var turn = Smooth(0.25f, 0.75f, distance) * MathF.PI / 2;
        return (MathF.Cos(turn), MathF.Sin(turn) * (1 - Smooth(0.85f, 1, distance)));
    }

    private static float Smooth(float from, float to, float x)
    {
        x = Math.Clamp((x - from) / (to - from), 0, 1);
        return x * x * (3 - 2 * x);
    }
}
