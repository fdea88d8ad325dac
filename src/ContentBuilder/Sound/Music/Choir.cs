namespace OVMod.ContentBuilder.Sound.Music;

/// <summary>Voices without words: a reed-like tone through four resonances. Mouth goes from 0 for "oo" to 1 for "ah".</summary>
internal sealed record Choir(double Mouth) : IInstrument
{
    private static readonly Synth s_throats = new(new Waveform(n => Math.Pow(n, -1.25)))
    {
        Players = 7, Detune = 14, Width = 1, Attack = 0.28, Decay = 0.6, Sustain = 0.9, Release = 0.35, Cut = 6000,
        Follow = 0, Open = 0, Vibrato = 16, Drift = 9, Scoop = 25, Air = 0.14, Swell = 0.35,
    };

    private static readonly (double Oo, double Ah, double Q, double OoDb, double AhDb)[] s_cavities =
        [(340, 720, 5, 0, 0), (800, 1150, 8, -9, -4), (2350, 2700, 11, -22, -15), (3100, 3500, 12, -26, -19)];

    public Stereo Play(Tone tone)
    {
        var s = s_throats.Play(tone);
        Speak(s.Left, tone, 1);
        Speak(s.Right, tone, 1.02);
        return s;
    }

    private void Speak(Span<float> side, Tone tone, double size)
    {
        Span<(double, double, double)> bands = stackalloc (double, double, double)[4];
        for (var n = 0; n < 4; n++)
        {
            var (oo, ah, q, ooDb, ahDb) = s_cavities[n];
            var freq = oo * Math.Pow(ah / oo, Mouth);
            // For high notes the first resonance rises to the note itself, as singers do.
            if (n == 0)
                freq = Math.Max(freq, tone.Hertz);
            bands[n] = (freq * size, q, Mono.Db(ooDb + (ahDb - ooDb) * Mouth));
        }
        var cavities = new FourBands(bands);
        foreach (ref var x in side)
            x = cavities.Next(x) + 0.05f * x;
    }
}
