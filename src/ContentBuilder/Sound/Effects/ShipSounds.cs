using static OVMod.ContentBuilder.Sound.Source;

namespace OVMod.ContentBuilder.Sound.Effects;

/// <summary>Sounds of battleships. They are slow and low, and the hull resounds.</summary>
internal static class ShipSounds
{
    /// <summary>A salvo of a battleship: two shots, the hull's resonance like a gong, and a long rumble.</summary>
    public static Mono Cannon()
    {
        var s = new Mono(5.0);
        foreach (var (at, v) in new[] { (0.0, 1.0), (0.085, 0.93) })
            s.Layer(0 - at * 20, White(0.04, 260 + (int)(at * 100)).High(600).Low(6500).Decay(0.007, 0.0002), at)
             .Layer(0 - at * 20, Blast(2.0, 262 + (int)(at * 100), 5200 * v, 240, 0.12, 0.22), at)
             .Layer(-4 - at * 20, Sweep(2.0, 190 * v, 34 * v, 0.06).Decay(0.28, 0.001), at);
        // The hull: a horn on D whose filter opens with the shot and closes slowly, and a gong.
        var horn = Tone(2.6, Waveform.Saw, t => 73.42 * (1 + 0.12 * Math.Exp(-t / 0.05)))
            .Add(Tone(2.6, Waveform.Saw, t => 73.9 * (1 + 0.12 * Math.Exp(-t / 0.05)), 0.4))
            .Add(Tone(2.6, Waveform.Saw, _ => 110.1, 0.7), 0, -4);
        return s
            .Layer(-1, horn.Low(t => 260 + 2600 * Math.Exp(-t / 0.28), 1.1).Decay(0.55, 0.012))
            .Layer(-6, Modes(2.8, (110.5, 0.45, 0), (158, 0.42, -1), (221, 0.36, -1), (347, 0.3, -2), (529, 0.22, -4), (811, 0.16, -6)))
            .Drive(10).Press(0.3)
            .Layer(-8, Tail(4.8, 272, 2400, 190, 0.8), 0.03)
            .Layer(-12, Rumble(4.8, 270, 260, 0.15, 1.1))
            .Layer(-25, Plate(1.2, 271, 30, 200, 2600, 0.16, -2), 0.55)
            .Echoes(800, (0.31, -12), (0.62, -15), (1.05, -19), (1.6, -23))
            .Finish();
    }

    /// <summary>The arrival of a ship: everything rises until the ship appears, then the notes D and A fade away.</summary>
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

    /// <summary>A battleship's beam: a deep horn for a second, with noise around it.</summary>
    public static Mono Beam()
    {
        const double length = 1.5;
        double Pitch(double t) => 73.42 * (1 + 3 * Math.Exp(-t / 0.03));
        var core = new Mono(length);
        foreach (var (ratio, db, start) in new[] { (1.0, 0.0, 0.0), (1.006, -1, 0.4), (1.498, -3, 0.2), (2.003, -4, 0.7), (2.99, -9, 0.5) })
            core.Add(Tone(length, Waveform.Saw, t => Pitch(t) * ratio, start), 0, db);
        core.Low(t => 1500 + 4800 * Math.Exp(-t / 0.09) + 700 * Math.Sin(2 * Math.PI * 13 * t), 1.6);
        return new Mono(3.0)
            .Layer(-1, core.Line((0, 0), (0.02, 1), (1.1, 0.8), (length, 0)))
            .Layer(-7, Pink(length, 470).Band(t => 2400 + 500 * Math.Sin(2 * Math.PI * 5 * t), 0.8).Line((0, 1), (0.06, 0.5), (1.1, 0.5), (length, 0)))
            .Layer(-2, Sweep(0.6, 240, 40, 0.04).Decay(0.14))
            .Layer(-14, Grains(length, 471, t => 200 * (1 - t / length), 1500, 7000, 0.0016))
            .Drive(7)
            .Layer(-13, Tail(1.8, 472, 2400, 220, 0.4), 1.05)
            .Room(1.8, -14, 3200)
            .Finish();
    }

    /// <summary>A hit on a battleship: a dull thud, then the resonance of a large hull.</summary>
    public static Mono HullHit(int take)
    {
        var seed = 480 + take * 10;
        return new Mono(2.4)
            .Layer(0, White(0.03, seed).High(500).Low(6000).Decay(0.005, 0.0002))
            .Layer(0, Blast(1.2, seed + 1, 5200, 420, 0.09, 0.13).High(120))
            .Layer(-1, Modes(2.0, (131 + take * 5, 0.28, -4), (233, 0.3, -1), (347, 0.26, 0), (523, 0.22, -1), (811, 0.16, -2), (1290, 0.1, -5)))
            .Layer(-7, Sweep(0.8, 170, 46, 0.04).Decay(0.12, 0.0008))
            .Drive(8).Press(0.3)
            .Layer(-13, Plate(0.9, seed + 2, 26, 260, 3600, 0.1, -1.5), 0.19 + take * 0.03)
            .Layer(-12, Tail(2.2, seed + 3, 2200, 200, 0.38), 0.02)
            .Finish();
    }

    /// <summary>A module starts: switches close, and a tone rises by a fifth.</summary>
    public static Mono Module()
    {
        double Rise(double t) => 1 - Math.Exp(-t / 0.22);
        var field = new Mono(1.5);
        foreach (var (freq, db) in new[] { (146.83, 0.0), (220.0, -3), (293.66, -5), (440.0, -8) })
            field.Add(Tone(1.5, Waveform.Saw, t => freq * (0.667 + 0.333 * Rise(t)), freq % 1), 0, db);
        return new Mono(2.2)
            .Layer(-3, Plate(0.4, 500, 18, 300, 3800, 0.035, -1)).Layer(-5, Plate(0.4, 501, 18, 380, 4600, 0.03, -1), 0.11)
            .Layer(-3, Sweep(0.3, 200, 70, 0.02).Decay(0.05), 0.11)
            .Layer(-1, field.Low(t => 300 + 2600 * Rise(t), 1.3).Line((0, 0), (0.3, 1), (0.9, 0.7), (1.5, 0)), 0.12)
            .Layer(-17, Pink(1.4, 502).Band(t => 900 + 3600 * Rise(t), 1.4).Line((0, 0), (0.35, 1), (1.4, 0)), 0.12)
            .Drive(3)
            .Room(1.1, -15, 4000)
            .Finish();
    }

    /// <summary>A drone or a turret is deployed: a latch, air pressure, and a small engine that moves away.</summary>
    public static Mono Deploy() => new Mono(1.5)
        .Layer(-3, Plate(0.3, 510, 18, 700, 5600, 0.02, -1))
        .Layer(-4, Sweep(0.3, 190, 75, 0.02).Decay(0.045), 0.03)
        .Layer(0, Pink(1.3, 511).Band(t => 700 + 2600 * Math.Exp(-Math.Pow((t - 0.12) / 0.16, 2)), 0.9).Line((0, 0), (0.05, 1), (0.3, 0.5), (1.3, 0)), 0.04)
        .Layer(-9, Tone(1.2, Waveform.Saw, t => 180 + 260 * (1 - Math.Exp(-t / 0.25))).Low(1900).Line((0, 0), (0.12, 1), (1.2, 0)), 0.08)
        .Drive(4)
        .Low(t => 900 + 12000 * Math.Exp(-Math.Max(0, t - 0.25) / 0.4))
        .Finish();
}
