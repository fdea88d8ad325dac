using OVMod.Engine;

namespace OVMod.ContentBuilder.Sound;

/// <summary>Writes sounds into the files that the game loads.</summary>
internal static class Recording
{
    /// <summary>
    /// QOA files have a fifth of the size of WAV but add noise. If the noise is less than this many dB below the sound, WAV
    /// is used.
    /// </summary>
    private const double LeastNoiseDistance = 26;

    /// <summary>Writes one take. `volume` is the volume at which the game plays it.</summary>
    public static AudioTake Write(BuildOutput output, string bundle, string name, Stereo sound, double volume)
    {
        var rate = IsDull(sound) ? Mono.Rate / 2 : Mono.Rate;
        var isMono = sound.Left.SequenceEqual(sound.Right);
        short[][] channels = isMono ? [To16(sound.Left, rate)] : [To16(sound.Left, rate), To16(sound.Right, rate)];
        var bytes = Qoa.Encode(channels, rate, out var noise);
        var file = name + ".qoa";
        if (noise < LeastNoiseDistance && sound.Seconds < 5)
        {
            bytes = Wav.Encode(channels, rate);
            file = name + ".wav";
        }
        output.Write(bundle, file, bytes);
        return new AudioTake(file, (float)channels[0].Length / rate, (float)Math.Round(volume, 3));
    }

    public static void Describe(BuildOutput output, string bundle, string name, AudioKind kind, bool loops, AudioTake[] takes, string? far = null)
    {
        var (file, text) = AudioClip.Describe(name, kind, loops, takes, far);
        output.Write(bundle, file, text);
    }

    /// <summary>True when there is almost nothing above 4 kHz. Such a sound is stored at half the sample rate, which costs 2 dB at 6 kHz.</summary>
    private static bool IsDull(Stereo sound)
    {
        Filter high = new(4000), higher = new(4000);
        double all = 0, top = 0;
        foreach (var x in sound.Left)
        {
            var y = higher.High(high.High(x));
            all += x * x;
            top += y * y;
        }
        return top < all * 3e-4;
    }

    private static short[] To16(ReadOnlySpan<float> x, int rate)
    {
        var samples = new short[rate == Mono.Rate ? x.Length : (int)Math.Round((double)x.Length * rate / Mono.Rate)];
        for (var i = 0; i < samples.Length; i++)
            samples[i] = (short)Math.Clamp(MathF.Round(32767 * (rate == Mono.Rate ? x[i] : At(x, (double)i * Mono.Rate / rate))), -32768, 32767);
        return samples;
    }

    /// <summary>The value between two samples, by a windowed sinc filter for half the sample rate. The filter prevents aliasing.</summary>
    private static float At(ReadOnlySpan<float> x, double centre)
    {
        const int half = 48;
        const double cut = 0.47;
        double sum = 0;
        for (var k = Math.Max(0, (int)centre - half + 1); k < Math.Min(x.Length, (int)centre + half); k++)
        {
            var d = centre - k;
            var sinc = d == 0 ? 1 : Math.Sin(Math.PI * d * cut) / (Math.PI * d * cut);
            sum += x[k] * sinc * cut * (0.42 + 0.5 * Math.Cos(Math.PI * d / half) + 0.08 * Math.Cos(2 * Math.PI * d / half));
        }
        return (float)sum;
    }
}
