using System.Runtime.Intrinsics;

namespace OVMod.ContentBuilder.Sound;

/// <summary>Measures loudness as broadcasters do: K-weighted and gated, in LUFS.</summary>
internal static class Loudness
{
    private const int Block = Mono.Rate / 10;

    public static double Of(Stereo mix)
    {
        var windows = Windows(mix);
        var loud = windows.Where(p => Lufs(p) > -70).ToArray();
        if (loud.Length == 0)
            return -99;
        var gate = Lufs(loud.Average()) - 10;
        return Lufs(loud.Where(p => Lufs(p) > gate).Average());
    }

    /// <summary>The loudness of the loudest 0.4 s, or of the whole sound if it is shorter. Used for single effects.</summary>
    public static double Strike(Stereo mix) => Lufs(Windows(mix).Max());

    private static double Lufs(double power) => power <= 0 ? -99 : -0.691 + 10 * Math.Log10(power);

    /// <summary>The mean power of each window of 0.4 s. The windows begin 0.1 s apart.</summary>
    private static double[] Windows(Stereo mix)
    {
        var blocks = Blocks(mix);
        var windows = new double[Math.Max(1, blocks.Length - 3)];
        for (var n = 0; n < windows.Length; n++)
            for (var k = n; k < Math.Min(n + 4, blocks.Length); k++)
                windows[n] += blocks[k] / 4;
        return windows;
    }

    private static double[] Blocks(Stereo mix)
    {
        var power = new double[(mix.Length + Block - 1) / Block];
        ReadOnlySpan<float> left = mix.Left, right = mix.Right;
        // The two filters of the K-weighting, for both channels at once: 4 dB more for high frequencies, and less for very low ones.
        Vector128<double> x1 = default, x2 = default, y1 = default, y2 = default, z1 = default, z2 = default;
        for (var block = 0; block < power.Length; block++)
        {
            var sum = Vector128<double>.Zero;
            var end = Math.Min(mix.Length, (block + 1) * Block);
            for (var i = block * Block; i < end; i++)
            {
                var x = Vector128.Create((double)left[i], right[i]);
                var y = 1.53512485958697 * x - 2.69169618940638 * x1 + 1.19839281085285 * x2 + 1.69065929318241 * y1 - 0.73248077421585 * y2;
                var z = y - (y1 + y1) + y2 + 1.99004745483398 * z1 - 0.99007225036621 * z2;
                (x2, x1, y2, y1, z2, z1) = (x1, x, y1, y, z1, z);
                sum += z * z;
            }
            power[block] = Vector128.Sum(sum) / Block;
        }
        return power;
    }
}
