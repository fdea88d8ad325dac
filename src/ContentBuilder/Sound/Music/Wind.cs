/*
 * Renders each channel separately from its own seed, so both share pitch and envelope but not
 * their noise, and adds a wide band at 1800 Hz that does not follow the tone.
 */
namespace OVMod.ContentBuilder.Sound.Music;

/// <summary>Wind with a pitch: noise through narrow filters at the tone, its octave and its twelfth.</summary>
internal sealed record Wind : IInstrument
{
    public Stereo Play(Tone tone)
    {
        // The 4 s after the held part are 6.7 decays of 0.6 s, so the level has fallen by about 58
        // dB at the end.
        var s = new Stereo((int)((tone.Held + 4) * Mono.Rate));
        Blow(s.Left, tone, tone.Seed);
        Blow(s.Right, tone, tone.Seed + 9999);
        return s;
    }

    private static void Blow(Span<float> side, Tone tone, int seed)
    {
        var noise = new Noise(seed);
        var gates = new FourBands((tone.Hertz, 45, 0.5), (tone.Hertz * 2, 40, 1), (tone.Hertz * 3, 30, 0.5), (1800, 0.4, 0.03));
        var held = (int)(tone.Held * Mono.Rate);
        float level = 0, rise = (float)(1 - Math.Exp(-1 / (0.9 * Mono.Rate))), fall = (float)Math.Exp(-1 / (0.6 * Mono.Rate));
        for (var i = 0; i < side.Length; i++)
        {
            level = i < held ? level + rise * (1 - level) : level * fall;
            side[i] = level * gates.Next(noise.Pink());
        }
    }
}
