using static OVMod.ContentBuilder.Sound.Source;

namespace OVMod.ContentBuilder.Sound.Effects;

/// <summary>Sounds of the mechs: steps, dashes, reloading, targeting, warnings and arrival.</summary>
internal static class MachineSounds
{
    /// <summary>A step of 20 tons on soil: a thud at 45 to 110 Hz, the metallic ankle at 3 to 6 kHz, then the leg's hydraulics.</summary>
    public static Mono Step(int take)
    {
        var seed = 300 + take * 10;
        var v = new[] { 1.0, 0.94, 1.05, 0.97 }[take];
        return new Mono(0.95)
            .Layer(0, Sweep(0.6, 150 * v, 50 * v, 0.028).Decay(0.07, 0.002))
            .Layer(0, Pink(0.4, seed).Low(t => 420 + 2600 * Math.Exp(-t / 0.014)).High(70).Decay(0.045, 0.001))
            .Drive(8)
            .Layer(-7, Plate(0.35, seed + 1, 16, 2900, 6300, 0.045, 0, 0.4), 0.006) // the ankle
            .Layer(-7, Plate(0.3, seed + 2, 12, 260, 1500, 0.035, -1), 0.004)
            .Layer(-17, Grains(0.25, seed + 3, t => 420 * Math.Exp(-t / 0.06), 500, 2600, 0.003), 0.012)
            .Layer(-25, White(0.35, seed + 4).Band(t => 5200 - 4000 * t, 1).Line((0, 0), (0.03, 1), (0.35, 0)), 0.19 + take * 0.01)
            .Finish();
    }

    /// <summary>The dash of a mech: a hard start, then a howl that rises quickly and falls.</summary>
    public static Mono Dash()
    {
        double Rush(double t) => t < 0.09 ? Math.Sin(t / 0.09 * Math.PI / 2) : Math.Exp(-(t - 0.09) / 0.24);
        return new Mono(1.0)
            .Layer(-3, Sweep(0.4, 230, 62, 0.025).Decay(0.06, 0.001))
            .Layer(0, Pink(0.95, 340).Band(t => 330 + 2300 * Rush(t), 1.5).Shape(t => Rush(t) * Math.Min(1, (0.95 - t) / 0.2)))
            .Layer(-7, Jet(0.95, 341, t => 500 + 900 * Rush(t), 0.6).Shape(t => Rush(t) * Math.Min(1, (0.95 - t) / 0.2)))
            .Layer(-9, Tone(0.9, Waveform.Saw, t => 120 + 330 * Rush(t)).Band(t => 500 + 1900 * Rush(t), 1.6).Shape(t => Rush(t) * Math.Min(1, (0.9 - t) / 0.2)))
            .Drive(5)
            .Low(t => 1200 + 13000 * Rush(t))
            .Finish();
    }

    /// <summary>Reloading, as four metallic contacts: unlatch, slide, insert, lock.</summary>
    public static Mono Reload()
    {
        Mono Clack(int seed, double low, double high, double ring) => Plate(0.3, seed, 18, low, high, ring, -1.5).Add(White(0.01, seed + 1).High(900).Decay(0.0012), 0, -5);
        var servo = Tone(0.36, Waveform.Saw, t => 150 + 230 * Mono.Path([(0, 0), (0.12, 1), (0.26, 1), (0.36, 0.3)], t)).Band(1300, 0.8).Line((0, 0), (0.04, 1), (0.3, 0.8), (0.36, 0));
        return new Mono(1.3)
            .Layer(-4, Clack(350, 900, 6500, 0.017))
            .Layer(-20, servo, 0.09)
            .Layer(-17, Pink(0.3, 352).Band(t => 1500 + 3800 * t, 1.6).Shape(t => 0.6 + 0.4 * Math.Sin(2 * Math.PI * 74 * t)).Line((0, 0), (0.08, 1), (0.3, 0)), 0.14)
            .Layer(-1, new Mono(0.4).Layer(-5, Sweep(0.3, 230, 100, 0.012).Decay(0.028, 0.0008)).Layer(0, Clack(354, 320, 3600, 0.03)), 0.5)
            .Layer(-3, Clack(356, 1300, 7200, 0.02), 0.68)
            .Drive(2)
            .Room(0.35, -18, 4000, 0.004)
            .Finish();
    }

    /// <summary>A target is locked: three fast beeps, then a long double tone.</summary>
    public static Mono Lock()
    {
        Mono Beep(string note, double length) => Tone(length, Waveform.Triangle, _ => Pitch.Of(note)).Add(Tone(length, Waveform.Square, _ => Pitch.Of(note)).Low(2600), 0, -11)
            .Line((0, 0), (0.0025, 1), (length - 0.012, 0.7), (length, 0));
        var s = new Mono(0.6);
        foreach (var (at, db) in new[] { (0.0, -5.0), (0.075, -4), (0.13, -3) })
            s.Layer(db - 2, Beep("A5", 0.028), at).Layer(db, InterfaceSounds.Tap("A5", 0.006), at);
        return s.Layer(0, new Mono(0.16).Add(Beep("D6", 0.15)).Add(Beep("A5", 0.15), 0, -6), 0.172).Layer(-4, InterfaceSounds.Tap("D6", 0.01), 0.172)
            .Room(0.4, -20).Finish();
    }

    /// <summary>One round of an alarm, 1.5 s long, for a loop. It has two soft tones and a pause.</summary>
    public static Mono Alarm()
    {
        Mono Call(double f) => Tone(0.24, Waveform.Pulse, t => f * (1 + 0.02 * Math.Exp(-t / 0.02))).Low(t => 1100 + 1500 * Math.Exp(-t / 0.05), 1.3).Line((0, 0), (0.012, 1), (0.13, 0.6), (0.24, 0));
        var s = new Mono(1.5).Layer(0, Call(Pitch.Of("C5"))).Layer(-1.5, Call(Pitch.Of("A4")), 0.21)
            .Layer(-6, Sweep(0.2, 120, 62, 0.02).Decay(0.05, 0.002)).Layer(-8, Sweep(0.2, 120, 62, 0.02).Decay(0.05, 0.002), 0.21);
        return s.Gain(-3 - 20 * Math.Log10(s.Peak()));
    }

    /// <summary>The catapult on the deck: clamps open, steam, then a rail whose tone rises by a fifth.</summary>
    public static Mono Catapult()
    {
        const double leaves = 0.95;
        double Run(double t) => Math.Pow(Math.Clamp((t - 0.12) / leaves, 0, 1), 1.7);
        return new Mono(3.2)
            .Layer(-4, Plate(0.4, 520, 20, 380, 4800, 0.035, -1)).Layer(-4, Sweep(0.3, 210, 70, 0.02).Decay(0.05))
            .Layer(-10, White(0.6, 521).Band(t => 5200 - 3000 * t, 0.8).Line((0, 0), (0.03, 1), (0.6, 0)), 0.05)
            .Layer(-2, Tone(1.3, Waveform.Saw, t => 73.42 * (1 + 2 * Run(t))).Low(t => 500 + 3600 * Run(t), 1.4).Line((0, 0), (0.1, 0.2), (leaves + 0.1, 1), (1.3, 0)), 0.08)
            .Layer(-3, Jet(2.4, 522, t => 420 + 2100 * Run(t) * Math.Exp(-Math.Max(0, t - 1.05) / 0.5), 1).Shape(t => (0.1 + 0.9 * Run(t)) * Math.Exp(-Math.Max(0, t - 1.1) / 0.4)), 0.08)
            .Layer(-1, Blast(1.0, 526, 5200, 300, 0.08, 0.13), 1.1)
            .Layer(-3, Sweep(0.8, 180, 42, 0.035).Decay(0.12), 1.1)
            .Drive(6)
            .Layer(-12, Tail(1.9, 527, 2800, 240, 0.35), 1.12)
            .Finish();
    }

    /// <summary>The gate of a hangar: motor, rollers, and the heavy part that falls into the lock.</summary>
    public static Mono Gate()
    {
        const double shut = 1.25;
        double Speed(double t) => Mono.Path([(0, 0), (0.25, 1), (1.0, 1), (shut, 0.2)], t);
        return new Mono(2.4)
            .Layer(-5, Plate(0.3, 530, 16, 420, 3800, 0.03, -1))
            .Layer(-5, Tone(shut, Waveform.Saw, t => 55 + 55 * Speed(t)).Low(t => 260 + 900 * Speed(t), 1.2).Shape(Speed))
            .Layer(-5, Grains(shut, 531, t => 10 + 60 * Speed(t), 260, 1700, 0.012))
            .Layer(-9, Pink(shut, 532).Band(t => 500 + 700 * Speed(t), 0.9).Shape(t => Speed(t) * (0.75 + 0.25 * Math.Sin(2 * Math.PI * 17 * t))))
            .Layer(0, new Mono(1).Layer(0, Sweep(0.7, 170, 48, 0.03).Decay(0.1)).Layer(-1, Plate(0.9, 533, 30, 170, 2900, 0.09, -1)), shut)
            .Drive(4)
            .Room(1.4, -13, 3000)
            .Finish();
    }

    /// <summary>A special move is charged: all sounds rise until a flash on the note A.</summary>
    public static Mono Charge()
    {
        const double full = 0.62;
        double Pull(double t) => Math.Pow(Math.Clamp(t / full, 0, 1), 2.2);
        var core = Tone(full, Waveform.Saw, t => 146.83 * Math.Pow(2, 1.585 * Pull(t))).Add(Tone(full, Waveform.Saw, t => 147.9 * Math.Pow(2, 1.585 * Pull(t)), 0.4));
        return new Mono(1.4)
            .Layer(-4, core.Low(t => 400 + 5200 * Pull(t), 1.6).Shape(t => 0.06 + Pull(t)))
            .Layer(-8, Pink(full, 540).Band(t => 700 + 6200 * Pull(t), 1.5).Shape(Pull))
            .Layer(-12, Grains(full, 541, t => 30 + 260 * Pull(t), 2400, 9000, 0.002))
            .Layer(-1, Modes(0.7, (440, 0.09, 0), (880, 0.08, -2), (1318.5, 0.06, -6), (2637, 0.03, -11)), full)
            .Layer(-2, Blast(0.5, 542, 8200, 700, 0.03, 0.05), full)
            .Drive(3)
            .Room(0.7, -16, 5000)
            .Finish();
    }

    /// <summary>A good effect on a unit: the notes D and A, rising.</summary>
    public static Mono Boon() => new Mono(1.2)
        .Layer(-3, Modes(0.8, (293.66, 0.1, 0), (587.3, 0.08, -4), (1174.7, 0.05, -9)))
        .Layer(0, Modes(0.9, (440, 0.13, 0), (880, 0.1, -4), (1760, 0.06, -9)), 0.085)
        .Layer(-11, Pink(0.5, 550).Band(t => 900 + 5200 * t, 1.5).Line((0, 0), (0.12, 1), (0.5, 0)))
        .Layer(-14, Grains(0.6, 551, t => 120 * Math.Exp(-t / 0.2), 2600, 8200, 0.003), 0.08)
        .Room(0.7, -15, 5000)
        .Finish();

    /// <summary>A bad effect on a unit: the same two notes, falling and out of tune.</summary>
    public static Mono Bane()
    {
        double Sink(double t) => 1 - 0.12 * (1 - Math.Exp(-t / 0.2));
        var core = Tone(0.7, Waveform.Pulse, t => 220 * Sink(t)).Add(Tone(0.7, Waveform.Pulse, t => 233.1 * Sink(t), 0.3), 0, -3).Add(Tone(0.7, Waveform.Saw, t => 146.83 * Sink(t)), 0, -2);
        return new Mono(1.1)
            .Layer(0, core.Low(t => 500 + 2400 * Math.Exp(-t / 0.12), 1.5).Decay(0.16, 0.006))
            .Layer(-9, White(0.6, 552).Band(t => 2600 * Math.Exp(-t / 0.3), 1.4).Decay(0.1, 0.004))
            .Drive(4)
            .Room(0.6, -17, 3500)
            .Finish();
    }
}
