using static OVMod.ContentBuilder.Sound.Source;

namespace OVMod.ContentBuilder.Sound.Effects;

/// <summary>What the mechs themselves do: walk, rush, load, aim, warn, arrive.</summary>
internal static class MachineSounds
{
    /// <summary>20 tons on soil: the ground answers at 45 to 110 Hz, the ankle clanks at 3 to 6 kHz, then the leg's press lets go.</summary>
    public static Mono Step(int take)
    {
        var seed = 300 + take * 10;
        var v = new[] { 1.0, 0.94, 1.05, 0.97 }[take];
        return new Mono(0.95)
            .Layer(0, Sweep(0.6, 150 * v, 50 * v, 0.028).Decay(0.07, 0.002))
            .Layer(0, Pink(0.4, seed).Low(t => 420 + 2600 * Math.Exp(-t / 0.014)).High(70).Decay(0.045, 0.001))
            .Drive(8)
            .Layer(-7, Plate(0.35, seed + 1, 16, 2900, 6300, 0.045, 0, 0.4), 0.006)      // the ankle
            .Layer(-7, Plate(0.3, seed + 2, 12, 260, 1500, 0.035, -1), 0.004)
            .Layer(-17, Grains(0.25, seed + 3, t => 420 * Math.Exp(-t / 0.06), 500, 2600, 0.003), 0.012)
            .Layer(-25, White(0.35, seed + 4).Band(t => 5200 - 4000 * t, 1).Line((0, 0), (0.03, 1), (0.35, 0)), 0.19 + take * 0.01)
            .Finish();
    }

    /// <summary>A blow from the nozzles, then a howl that shoots up and sinks: speed, not size.</summary>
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

    /// <summary>Unlatch, slide, seat, lock: four contacts in a rhythm that can be learned by ear.</summary>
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

    /// <summary>Three quick taps that close in, then a held pair: the frame snaps on to its prey.</summary>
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

    /// <summary>One round of 1.5 s, to be repeated: two soft calls, then a pause in which the fight stays audible.</summary>
    public static Mono Alarm()
    {
        Mono Call(double f) => Tone(0.24, Waveform.Pulse, t => f * (1 + 0.02 * Math.Exp(-t / 0.02))).Low(t => 1100 + 1500 * Math.Exp(-t / 0.05), 1.3).Line((0, 0), (0.012, 1), (0.13, 0.6), (0.24, 0));
        var s = new Mono(1.5).Layer(0, Call(Pitch.Of("C5"))).Layer(-1.5, Call(Pitch.Of("A4")), 0.21)
            .Layer(-6, Sweep(0.2, 120, 62, 0.02).Decay(0.05, 0.002)).Layer(-8, Sweep(0.2, 120, 62, 0.02).Decay(0.05, 0.002), 0.21);
        return s.Gain(-3 - 20 * Math.Log10(s.Peak()));
    }

    /// <summary>Space bends in (everything rises towards one moment), the hull arrives, the air rings on D and A.</summary>
    public static Mono Warp()
    {
        const double arrive = 1.15;
        double Pull(double t) => Math.Pow(Math.Clamp(t / arrive, 0, 1), 2.6);
        var rise = new Mono(arrive + 0.02);
        for (var n = 0; n < 5; n++)
        {
            var ratio = new[] { 1, 1.4983, 2, 2.9966, 4 }[n];
            rise.Add(Tone(arrive, Waveform.Saw, t => 73.42 * ratio * Math.Pow(2, 1.0 * Pull(t) - 1 + 0.004 * n), n * 0.21), 0, -2.5 * n);
        }
        rise.Low(t => 220 + 5200 * Pull(t), 1.4).Shape(t => 0.03 + Pull(t));
        return new Mono(4.2)
            .Layer(-5, rise)
            .Layer(-9, Pink(arrive, 370).Band(t => 300 + 6500 * Pull(t), 1.3).Shape(t => Pull(t)))
            .Layer(-3, Sweep(1.8, 175, 36.7, 0.05).Decay(0.26, 0.001), arrive)
            .Layer(0, Pink(1.2, 371).Low(t => 320 + 6500 * Math.Exp(-t / 0.08)).Decay(0.15, 0.0005), arrive)
            .Drive(6)
            .Layer(-9, Modes(2.8, (293.7, 0.5, 0), (440, 0.45, -2), (587.3, 0.4, -3), (883, 0.3, -7), (1321, 0.22, -10), (1762, 0.16, -13)).Shape(t => 0.8 + 0.2 * Math.Sin(2 * Math.PI * 5 * t)), arrive)
            .Layer(-18, Grains(1.6, 372, t => 170 * Math.Exp(-t / 0.45), 2500, 9000, 0.004), arrive)
            .Room(2.2, -13, 4200)
            .Finish();
    }
}
