namespace OVMod.ContentBuilder.Sound.Music;

/// <summary>A plucked string: noise in a delay loop as long as one cycle, which loses some high frequencies in each round.</summary>
internal sealed record Pluck(double Ring, double Bright, double Place, double Damp) : IInstrument
{
    public Stereo Play(Tone tone)
    {
        var length = Mono.Rate / tone.Hertz;
        var loss = Damp * 0.5; // the loop's filter, x*(1-loss) + last*loss, delays by `loss` samples
        var line = Pull(tone, (int)(length - loss - 0.3));
        var part = length - loss - line.Length; // the remaining part of a sample is delayed by an all-pass filter
        var c = (float)((1 - part) / (1 + part));
        var ring = Ring * Math.Pow(261.6 / tone.Hertz, 0.5);
        var s = new Mono(Math.Min(tone.Held + 0.5, ring * 1.3));
        var held = (int)(tone.Held * Mono.Rate);
        float turn = (float)Math.Pow(10, -3 * length / (ring * Mono.Rate)), stop = (float)Math.Pow(10, -3 * length / (0.35 * Mono.Rate));
        float last = 0, lastIn = 0, lastOut = 0;
        for (int i = 0, at = 0; i < s.Length; i++)
        {
            var x = line[at];
            var low = x * (float)(1 - loss) + last * (float)loss;
            last = x;
            var y = c * (low - lastOut) + lastIn;
            (lastIn, lastOut) = (low, y);
            line[at] = y * (i < held ? turn : stop);
            s.Samples[i] = x * Math.Min(1, i / 20f);
            if (++at == line.Length)
                at = 0;
        }
        return new Stereo(s.Level(20 * Math.Log10(0.3 + 0.7 * tone.Strength)));
    }

    private float[] Pull(Tone tone, int length)
    {
        var random = new Noise(tone.Seed);
        OnePole hard = new(Bright * (0.35 + 0.65 * tone.Strength)), soft = new(Bright * 1.5);
        var line = new float[length];
        for (var i = 0; i < length; i++)
            line[i] = soft.Low(hard.Low(random.Next()));
        // A string that is plucked at `Place` lacks the overtones that have a node there.
        var pulled = new float[length];
        for (var i = 0; i < length; i++)
            pulled[i] = line[i] - line[(i + (int)(length * Place)) % length];
        var middle = pulled.Average();
        for (var i = 0; i < length; i++)
            pulled[i] -= middle;
        return pulled;
    }
}
