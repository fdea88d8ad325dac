/*
 * Maps the instrument names of a score to ready IInstrument objects. ScoreReader checks a track's
 * name against Players, and Studio.Play looks it up again and calls the object once for each note.
 * The same object serves all tracks that name it, and Studio performs up to four tracks in
 * parallel, so an instrument must not keep the state of a note in itself. The waveform fields must
 * stay above Players, because its initializer passes them on.
 */
namespace OVMod.ContentBuilder.Sound.Music;

/// <summary>The instruments that a score can use, apart from the drums.</summary>
internal static class Orchestra
{
    /// <summary>A sawtooth with weaker overtones, like bowed strings.</summary>
    private static readonly Waveform s_bowed = new(n => Math.Pow(n, -1.12) * (1 + 0.5 * Math.Sin(n * 1.7)));
    /// <summary>
    /// The second factor holds back the lowest partials. Partials 1, 2 and 3 get about 0.46, 0.40
    /// and 0.33, so the fundamental stands out much less than the power alone would make it.
    /// </summary>
    private static readonly Waveform s_lips = new(n => Math.Pow(n, -0.85) * (1 - Math.Exp(-n / 1.6)));
    /// <summary>
    /// Nothing sounds above the third partial. The second and third lie about 13 and 22 dB below
    /// the first.
    /// </summary>
    private static readonly Waveform s_round = new(n => n switch { 1 => 1, 2 => 0.22, 3 => 0.08, _ => 0 });

    /// <summary>
    /// The keys are matched exactly, including upper and lower case. A new entry can be used in
    /// scores at once, but its name must not be that of a drum, because Studio asks Drums first and
    /// would never reach it here. Some entries share a class and differ only in numbers: Ping is
    /// Glass with a ring of 0.35 instead of 1.1 and 6 dB more in its two highest partials.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, IInstrument> Players = new Dictionary<string, IInstrument>
    {
        ["Pad"] = new Synth(Waveform.Saw)
        {
            Players = 5, Detune = 11, Width = 1, Attack = 0.7, Decay = 2, Sustain = 0.85, Release = 0.9, Cut = 620, Follow = 0.35,
            Open = 1.6, Opening = 0.9, Closing = 6, Drift = 5, Air = 0.02,
        },
        ["Strings"] = new Synth(s_bowed)
        {
            Players = 7, Detune = 10, Width = 0.9, Attack = 0.19, Decay = 1.2, Sustain = 0.85, Release = 0.22, Cut = 2600,
            Follow = 0.3, Open = 1.3, Opening = 0.16, Closing = 3, Vibrato = 13, Drift = 5, Air = 0.05, Swell = 0.35,
        },
        ["Spiccato"] = new Synth(s_bowed)
        {
            Players = 5, Detune = 8, Width = 0.8, Attack = 0.008, Decay = 0.1, Sustain = 0.12, Release = 0.075, Cut = 2300,
            Follow = 0.4, Open = 2, Opening = 0.004, Closing = 0.09, Drift = 4, Air = 0.12,
        },
        ["Cello"] = new Synth(s_bowed)
        {
            Players = 3, Detune = 6, Width = 0.4, Attack = 0.12, Decay = 0.9, Sustain = 0.85, Release = 0.2, Cut = 1700,
            Follow = 0.35, Open = 1.6, Opening = 0.12, Closing = 2.5, Vibrato = 17, Drift = 4, Air = 0.045, Swell = 0.35,
        },
        ["Horn"] = new Synth(s_lips)
        {
            Players = 3, Detune = 5, Width = 0.5, Attack = 0.07, Decay = 0.8, Sustain = 0.85, Release = 0.14, Cut = 780,
            Follow = 0.55, Open = 2.3, Opening = 0.07, Closing = 2.5, Vibrato = 6, Drift = 4, Scoop = 30, Air = 0.025, Swell = 0.3,
        },
        ["Brass"] = new Synth(s_lips)
        {
            Players = 5, Detune = 8, Width = 0.8, Attack = 0.035, Decay = 0.5, Sustain = 0.8, Release = 0.11, Cut = 1000,
            Follow = 0.5, Open = 3.6, Opening = 0.045, Closing = 0.9, Vibrato = 5, Drift = 5, Scoop = 45, Drive = 4,
        },
        ["Bass"] = new Synth(Waveform.Saw)
        {
            Players = 2, Detune = 3, Width = 0, Attack = 0.004, Decay = 0.25, Sustain = 0.6, Release = 0.05, Cut = 700,
            Follow = 0.3, Open = 2.4, Opening = 0.002, Closing = 0.11, Resonance = 1.3, Sub = 0.2, Drift = 1, Drive = 3,
            Loose = 0.08,
        },
        ["Round"] = new Synth(s_round)
        {
            Players = 1, Attack = 0.03, Decay = 1.5, Sustain = 0.75, Release = 0.18, Cut = 900, Open = 0.5, Drift = 0,
        },
        ["Growl"] = new Synth(Waveform.Saw)
        {
            Players = 4, Detune = 17, Width = 0.35, Attack = 0.006, Decay = 0.4, Sustain = 0.75, Release = 0.07, Cut = 480,
            Follow = 0.2, Open = 3, Opening = 0.05, Closing = 0.25, Resonance = 1.7, Sub = 0.25, Drive = 9, Loose = 0.2,
        },
        ["Pulse"] = new Synth(Waveform.Pulse)
        {
            Players = 2, Detune = 6, Width = 0.6, Attack = 0.003, Decay = 0.13, Sustain = 0.1, Release = 0.08, Cut = 900,
            Follow = 0.5, Open = 2.6, Opening = 0.002, Closing = 0.09, Resonance = 1.4, Drift = 2,
        },
        ["Piano"] = new Piano(1.25),
        ["Harp"] = new Pluck(2.8, 4200, 0.23, 0.55),
        ["Muted"] = new Pluck(0.45, 2600, 0.12, 0.8),
        ["Glass"] = new Glass(),
        ["Ping"] = new Glass(0.35, 6),
        ["Wind"] = new Wind(),
        ["Choir"] = new Choir(0.45),
        ["Chant"] = new Choir(0.95),
    };
}
