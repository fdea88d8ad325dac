using static OVMod.ContentBuilder.Sound.Pitch;
using static OVMod.ContentBuilder.Sound.Source;

namespace OVMod.ContentBuilder.Sound.Effects;

/// <summary>
/// The sounds of the user interface. All are made of the same short tap on metal, on the notes D F G A C, which fit the
/// game's music. Rising notes mean open, yes or more; falling ones mean close, no or less.
/// </summary>
internal static class InterfaceSounds
{
    /// <summary>One tap. A larger `soft` removes the contact noise and the overtones; `ring` is the decay time of the note.</summary>
    internal static Mono Tap(string note, double ring = 0.009, double soft = 0, int seed = 1)
    {
        var f = Of(note);
        return new Mono(ring * 8 + 0.03)
            .Layer(0, Modes(ring * 8, (f, ring, 0), (f * 2.756, ring * 0.5, -9 - soft), (f * 5.404, ring * 0.22, -15 - soft * 1.5)))
            .Layer(-13 - soft, White(0.006, seed).Band(2600, 0.9).Decay(0.0011))
            .Layer(-7, Sweep(0.04, 260, 165, 0.008).Decay(0.007, 0.0008))
            .Low(7500 - soft * 250);
    }

    /// <summary>Soft noise for windows that open and close.</summary>
    private static Mono Air(double seconds, double from, double to, int seed) =>
        Pink(seconds, seed).Band(t => from * Math.Pow(to / from, t / seconds), 1.1).Line((0, 0), (seconds * 0.4, 1), (seconds, 0));

    /// <summary>A longer, glassy note for rewards.</summary>
    private static Mono Glass(string note, double ring, int seed = 1)
    {
        var f = Of(note);
        return new Mono(ring * 7)
            .Layer(0, Modes(ring * 7, (f, ring, 0), (f * 1.0022, ring * 0.9, -4), (f * 2.003, ring * 0.5, -14), (f * 2.756, ring * 0.28, -15), (f * 5.404, ring * 0.08, -19)))
            .Layer(-15, Tap(note, 0.008, 0, seed));
    }

    public static Mono Click(int take) => Tap("A5", 0.0075, take * 0.7, take + 1).Finish();
    public static Mono Back() => Tap("D5", 0.0085, 3, 5).Finish();
    public static Mono ToggleOn() => new Mono(0.12).Layer(-5, Tap("D5", 0.005, 1, 6)).Layer(0, Tap("A5", 0.0075, 1, 7), 0.034).Finish();
    public static Mono ToggleOff() => new Mono(0.12).Layer(-4, Tap("A5", 0.005, 2, 6)).Layer(0, Tap("D5", 0.0075, 2, 7), 0.034).Finish();

    public static Mono Open() => new Mono(0.4)
        .Layer(-3, Tap("D5", 0.012, 2, 8)).Layer(0, Tap("A5", 0.02, 2, 9), 0.055).Layer(-15, Air(0.2, 500, 2600, 10)).Finish();

    public static Mono Close() => new Mono(0.4)
        .Layer(-2, Tap("A5", 0.011, 3, 11)).Layer(0, Tap("D5", 0.015, 4, 12), 0.05).Layer(-16, Air(0.16, 2200, 450, 13)).Finish();

    public static Mono Confirm() => new Mono(0.7)
        .Layer(-4, Tap("D5", 0.02, 0, 14)).Layer(0, Glass("A5", 0.05, 15), 0.07).Layer(-5, Glass("D6", 0.045, 16), 0.075).Finish();

    /// <summary>Two low, dull knocks a semitone apart, for something that is refused.</summary>
    public static Mono Refuse()
    {
        Mono Knock(double f, int seed) => new Mono(0.12).Layer(0, Modes(0.12, (f, 0.014, 0), (f * 1.0595, 0.012, -3), (f * 2.3, 0.006, -10)))
            .Layer(-14, White(0.01, seed).Low(1400).Decay(0.002)).Low(1800);
        return new Mono(0.3).Layer(0, Knock(Of("F4"), 17)).Layer(-1.5, Knock(Of("D4"), 18), 0.095).Finish();
    }

    /// <summary>Played up to 20 times a second while a number counts up. The game raises its pitch from 1 to 1.5.</summary>
    public static Mono Count() => Tap("D6", 0.003, 2, 19).High(400).Finish();

    /// <summary>A typed letter. It has hardly any pitch, because a text plays it very often.</summary>
    public static Mono Type(int take)
    {
        var f = new[] { 1560.0, 1680, 1490, 1620 }[take];
        return new Mono(0.03).Layer(-2, Modes(0.03, (f, 0.0016, 0), (f * 2.31, 0.0009, -6)))
            .Layer(-4, White(0.01, 20 + take).Band(2300 + take * 130, 0.9).Decay(0.0012))
            .Layer(-14, Sweep(0.03, 420, 300, 0.004).Decay(0.0025)).Low(6000).Finish();
    }

    public static Mono Notice() => new Mono(1.4).Layer(-2, Glass("A5", 0.11, 24)).Layer(0, Glass("C6", 0.15, 25), 0.13).Room(0.9, -15).Finish();

    /// <summary>The main motif of the music (D A G C A), fast and glassy.</summary>
    public static Stereo Reward()
    {
        var s = Melody(1.7, 0.085, 0.11, "D5", "A5", "G5", "C6", "A5");
        s.Add(new Mono(1.0).Layer(-10, Glass("A6", 0.1, 39)), (int)(0.425 * Mono.Rate), 0.5f, 1);
        return Wide(s, 0.9);
    }

    /// <summary>The motif again, ending on a high D with an open chord.</summary>
    public static Stereo LevelUp()
    {
        var s = Melody(3.0, 0.105, 0.18, "D5", "A5", "G5", "C6", "D6");
        foreach (var (note, pan) in new[] { ("D4", 0.0), ("A4", -0.5), ("E5", 0.5), ("A5", -0.7), ("D6", 0.7) })
            s.Add(Glass(note, 0.33), (int)(0.42 * Mono.Rate), (float)(0.3 - 0.2 * pan), (float)(0.3 + 0.2 * pan));
        s.Add(new Mono(0.5).Layer(-6, Sweep(0.5, 130, 73.4, 0.03).Decay(0.1, 0.002)), (int)(0.42 * Mono.Rate), 0.9f, 0.9f);
        s.Add(new Mono(0.6).Layer(-22, Air(0.6, 900, 7000, 40)), 0, 1, 1);
        return Wide(s, 1.6);
    }

    private static Stereo Melody(double seconds, double step, double ring, params string[] notes)
    {
        var s = new Stereo((int)(seconds * Mono.Rate));
        for (var n = 0; n < notes.Length; n++)
        {
            var pan = n % 2 == 0 ? -0.3 : 0.3;
            var last = n == notes.Length - 1;
            s.Add(new Mono(ring * 14).Layer(last ? 0 : -3, Glass(notes[n], last ? ring * 1.6 : ring, 30 + n)), (int)(n * step * Mono.Rate), (float)(0.7 - pan), (float)(0.7 + pan));
        }
        return s;
    }

    private static Stereo Wide(Stereo s, double seconds)
    {
        var room = new Reverb(seconds, 6000, 0.015);
        s.Through((l, r) => { var (a, b) = room.Next(l, r); return (l + 0.22f * a, r + 0.22f * b); });
        return s.Finish();
    }
}
