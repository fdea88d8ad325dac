using static OVMod.ContentBuilder.Sound.Source;

namespace OVMod.ContentBuilder.Sound.Effects;

/// <summary>Guns, blades, shields, fire. Each is a blow (under 5 ms), a body (what gives it size) and a tail (where it happens).</summary>
internal static class WeaponSounds
{
    /// <summary>Burning gas: noise whose top falls while it fades.</summary>
    private static Mono Blast(double seconds, int seed, double from, double to, double fall, double decay) =>
        Pink(seconds, seed).Low(t => to + (from - to) * Math.Exp(-t / fall)).Decay(decay, 0.0006);

    /// <summary>A far, rolling rumble: brown noise whose level wanders.</summary>
    private static Mono Rumble(double seconds, int seed, double top, double rise, double decay)
    {
        var sway = White(seconds, seed + 500).Low(7).Low(7);
        var depth = 0.65 / sway.Peak();
        return Pink(seconds, seed).Low(top).Low(top * 1.6).Shape(t => (1 - Math.Exp(-t / rise)) * Math.Exp(-t / decay) * (1 + depth * sway.Samples[(int)(t * Mono.Rate)]));
    }

    /// <summary>The blow comes back from all round: noise that darkens while it dies, wide enough for small speakers.</summary>
    private static Mono Tail(double seconds, int seed, double from, double to, double decay) =>
        Pink(seconds, seed).High(160).Low(t => to + (from - to) * Math.Exp(-t / decay)).Shape(t => (1 - Math.Exp(-t / 0.02)) * Math.Exp(-t / decay));

    /// <summary>Distance takes the blow and the highs and leaves the sky's answer.</summary>
    public static Mono Far(Mono near)
    {
        var s = new Mono(near.Seconds + 1.5).Add(near.Low(650).Low(900));
        return s.Decay(9, 0.012).Room(2.2, 2, 900, 0.04).Finish();
    }

    public static Mono Rifle(int take)
    {
        var v = new[] { 1.0, 0.955, 1.04, 0.98 }[take];
        return new Mono(0.95)
            .Layer(0, White(0.02, 100 + take).High(1300).Low(9000).Decay(0.0032, 0.0001))
            .Layer(0, Blast(0.4, 110 + take, 7200 * v, 620, 0.035, 0.04))
            .Layer(-3, Pink(0.2, 114 + take).Band(480 * v, 0.8).Decay(0.028, 0.0004))
            .Layer(-4, Sweep(0.3, 360 * v, 82 * v, 0.016).Decay(0.036, 0.0004))
            .Drive(9).Press(0.12)
            .Layer(-16, Plate(0.2, 120 + take, 14, 900, 5200, 0.016, -1), 0.038)     // the bolt
            .Layer(-20, Plate(0.2, 124 + take, 10, 1500, 6500, 0.012, -1), 0.071)
            .Layer(-16, Tail(0.9, 130 + take, 4200, 500, 0.12), 0.004)
            .Echoes(1600, (0.083, -19), (0.147, -23))
            .Finish();
    }

    public static Mono Cannon() => new Mono(2.8)
        .Layer(0, White(0.04, 140).High(800).Low(8000).Decay(0.005, 0.0001))
        .Layer(0, Blast(1.2, 141, 6000, 330, 0.09, 0.17))
        .Layer(-2, Pink(0.6, 145).Band(t => 210 + 240 * Math.Exp(-t / 0.06), 0.9).Decay(0.09, 0.0005))
        .Layer(-4, Sweep(1.0, 230, 44, 0.04).Decay(0.15, 0.0006))
        .Layer(-3, Modes(1.2, (147, 0.16, -2), (233, 0.17, 0), (392, 0.14, -1), (611, 0.11, -3), (947, 0.08, -5), (1480, 0.05, -8)))   // the barrel rings
        .Drive(11).Press(0.45)
        .Layer(-8, Plate(0.5, 142, 18, 420, 4200, 0.05, -1), 0.27)                     // the recoil runs home
        .Layer(-22, Pink(0.4, 143).Band(t => 2600 - 2200 * t, 1.2).Line((0, 0), (0.05, 1), (0.4, 0)), 0.36)
        .Layer(-10, Tail(2.6, 146, 3200, 260, 0.34), 0.01)
        .Layer(-15, Rumble(2.4, 144, 320, 0.05, 0.5), 0.03)
        .Echoes(1100, (0.19, -15), (0.34, -19), (0.52, -23))
        .Finish();

    /// <summary>A short fall on to the note D, then a humming core with burning air round it.</summary>
    public static Mono Beam()
    {
        const double length = 0.85;
        double Pitch(double t) => 146.83 * (1 + 5.5 * Math.Exp(-t / 0.016)) * (1 - 0.06 * Math.Max(0, t - 0.6));
        var core = new Mono(length);
        foreach (var (ratio, db, start) in new[] { (1.0, 0.0, 0.0), (1.007, 0, 0.3), (0.994, -1, 0.7), (1.498, -5, 0.5), (0.5, -2, 0.1) })
            core.Add(Tone(length, Waveform.Saw, t => Pitch(t) * ratio, start), 0, db);
        core.Low(t => 1700 + 5200 * Math.Exp(-t / 0.05) + 900 * Math.Sin(2 * Math.PI * 23 * t), 1.8);
        var air = White(length, 150);
        var line = new float[Mono.Rate / 100];                                              // a comb that slides: the air tears
        for (int i = 0; i < air.Length; i++)
        {
            var back = (int)(130 + 90 * Math.Sin(i * 2 * Math.PI * 3.1 / Mono.Rate));
            var x = air.Samples[i] + 0.7f * line[(i - back + line.Length * 4) % line.Length];
            line[i % line.Length] = x;
            air.Samples[i] = x;
        }
        air.Band(3400, 0.7);
        return new Mono(1.5)
            .Layer(-1, core.Line((0, 1), (0.03, 0.9), (0.62, 0.75), (length, 0)))
            .Layer(-12, air.Line((0, 1), (0.05, 0.5), (0.6, 0.55), (length, 0)))
            .Layer(-15, Grains(length, 151, t => 160 * (1 - t / length), 2200, 7500, 0.0012))
            .Layer(-3, Sweep(0.3, 260, 60, 0.02).Decay(0.06))
            .Drive(5)
            .Room(0.9, -17, 3500)
            .Finish();
    }

    public static Mono MissileLaunch() => new Mono(1.9)
        .Layer(-5, Plate(0.3, 160, 14, 500, 4800, 0.025, -2))                          // the lid
        .Layer(-2, Sweep(0.4, 170, 52, 0.03).Decay(0.09, 0.002), 0.035)
        .Layer(0, Jet(1.8, 161, t => 500 + 2300 * Math.Exp(-Math.Pow((t - 0.16) / 0.22, 2)), 1).Line((0, 0), (0.05, 1), (0.25, 0.8), (0.8, 0.33), (1.8, 0)), 0.04)
        .Drive(5)
        .Low(t => 500 + 13000 * Math.Exp(-Math.Max(0, t - 0.2) / 0.42))                       // it leaves: distance takes the highs first
        .Layer(-20, Rumble(1.8, 163, 500, 0.1, 0.4))
        .Finish();

    /// <summary>The flight repeats without a seam; distance and speed are the game's (volume, pitch 0.8 to 1.3).</summary>
    public static Mono MissileFlight()
    {
        const double length = 2.0, over = 0.5;
        var s = Jet(length + over, 165, t => 900 + 90 * Math.Sin(2 * Math.PI * 3 * t), 0.6);
        s.Add(Tone(length + over, Waveform.Triangle, t => 440 * (1 + 0.012 * Math.Sin(2 * Math.PI * 6 * t))), 0, -27);
        return Loop(s, length, over);
    }

    /// <summary>Roar with crackle: the steep-fronted waves that make a rocket sound like tearing cloth.</summary>
    internal static Mono Jet(double seconds, int seed, Func<double, double> centre, double crackle)
    {
        var roar = Pink(seconds, seed).Band(centre, 0.55);
        var slow = White(seconds, seed + 1).Low(45).Low(45);
        var depth = 0.6 / slow.Peak();
        return new Mono(seconds)
            .Layer(0, roar.Shape(t => 1 + depth * slow.Samples[(int)(t * Mono.Rate)]))
            .Layer(-10, Grains(seconds, seed + 2, _ => 190 * crackle, 700, 3800, 0.0016))
            .Layer(-5, Pink(seconds, seed + 3).Low(170).High(45));
    }

    /// <summary>Cross-fades what lies past the end into the beginning, with equal power.</summary>
    internal static Mono Loop(Mono s, double length, double over)
    {
        s.High(20);
        var loop = new Mono(length);
        int n = loop.Length, fade = (int)(over * Mono.Rate);
        for (var i = 0; i < n; i++)
        {
            var part = i < fade ? Math.PI / 2 * i / fade : Math.PI / 2;
            loop.Samples[i] = (float)(s.Samples[i] * Math.Sin(part) + (i < fade ? s.Samples[n + i] * Math.Cos(part) : 0));
        }
        return loop.Gain(-3 - 20 * Math.Log10(loop.Peak()));
    }

    /// <summary>Air behind a long edge whistles at a pitch that follows the speed; its power grows with far more than the speed.</summary>
    public static Mono Swing(int take)
    {
        const double length = 0.55;
        var peak = new[] { 0.2, 0.23, 0.18 }[take];
        double Speed(double t) => Math.Exp(-Math.Pow((t - peak) / (t < peak ? 0.085 : 0.11), 2));
        Mono Edge(double f, double q, int seed) => Pink(length, seed + take * 10).Band(t => f * (0.35 + 0.65 * Speed(t)), q).Shape(t => Math.Pow(Speed(t), 2.2));
        return new Mono(length)
            .Layer(0, Edge(560, 2.2, 170)).Layer(-2, Edge(1250, 3, 171)).Layer(-8, Edge(3100, 2, 172))
            .Layer(-13, Tone(length, Waveform.Triangle, t => 74 + 50 * Speed(t)).Shape(t => Math.Pow(Speed(t), 1.5)))
            .Drive(3)
            .Finish();
    }

    public static Mono BladeHit(int take)
    {
        var seed = 180 + take * 10;
        var scrape = White(0.16, seed).Band(t => 3900 - 9000 * t, 1.1).Shape(t => (0.55 + 0.45 * Math.Sin(2 * Math.PI * 165 * t)) * Math.Exp(-t / 0.035));
        return new Mono(1.3)
            .Layer(0, White(0.01, seed + 1).High(1200).Decay(0.0018, 0.0001))
            .Layer(0, Plate(1.2, seed + 2, 52, 410, 9500, 0.085, 0, 0.55))
            .Layer(-7, Sweep(0.3, 240, 78, 0.016).Decay(0.04))
            .Layer(-4, scrape, 0.003)
            .Drive(5)
            .Layer(-17, Grains(0.5, seed + 3, t => 260 * Math.Exp(-t / 0.13), 3200, 9500, 0.0022), 0.01)
            .Layer(-20, Rumble(0.6, seed + 4, 600, 0.01, 0.12))
            .Finish();
    }

    /// <summary>A blow on a stretched field: the high parts arrive first, then a soft ring on D and A.</summary>
    public static Mono ShieldHit(int take)
    {
        var f = new[] { 1.0, 0.944, 1.06 }[take];
        var blow = new Mono(0.7);
        blow.Samples[10] = 1;
        blow.Add(White(0.004, 200 + take).Decay(0.001), 0, -8);
        blow.Low(8000).Disperse(620, -0.7).High(260);
        return new Mono(1.2)
            .Layer(-2, blow)
            .Layer(-3, Modes(1.1, (293.7 * f, 0.13, 0), (440 * f, 0.12, -2), (443 * f, 0.1, -5), (880 * f, 0.07, -8), (1318 * f, 0.05, -12)).Shape(t => 0.75 + 0.25 * Math.Cos(2 * Math.PI * 31 * t)))
            .Layer(-6, Sweep(0.3, 260, 95, 0.02).Decay(0.04, 0.0008))
            .Drive(3)
            .Room(0.7, -17, 5000)
            .Finish();
    }

    public static Mono SmallExplosion(int take)
    {
        var seed = 210 + take * 12;
        return new Mono(1.7)
            .Layer(-7, White(0.04, seed).High(500).Decay(0.008, 0.002))
            .Layer(0, Blast(1.2, seed + 1, 4600, 380, 0.13, 0.22))
            .Layer(-3, Blast(0.8, seed + 2, 4200, 380, 0.07, 0.09), 0.045 + take * 0.012)
            .Layer(-5, Sweep(0.7, 190, 50, 0.045).Decay(0.1, 0.0008))
            .Layer(-5, Jet(1.0, seed + 7, t => 1500 - 900 * t, 1).Shape(t => (1 - Math.Exp(-t / 0.03)) * Math.Exp(-t / 0.2)))       // fire
            .Drive(10).Press(0.45)
            .Layer(-12, Tail(1.6, seed + 6, 3600, 300, 0.2), 0.02)
            .Layer(-11, Grains(1.3, seed + 3, t => 260 * Math.Exp(-t / 0.3), 900, 6200, 0.004), 0.05)
            .Layer(-17, Rumble(1.6, seed + 4, 380, 0.05, 0.3))
            .Finish();
    }

    /// <summary>Several bursts that catch each other, one deep fall, then wreckage and a long roll.</summary>
    public static Mono BigExplosion()
    {
        var s = new Mono(4.6)
            .Layer(0, White(0.03, 240).High(500).Decay(0.006, 0.0001))
            .Layer(-4, Sweep(2.2, 165, 32, 0.1).Decay(0.34, 0.001))
            .Layer(0, Blast(2.4, 241, 6500, 260, 0.14, 0.28));
        foreach (var (at, db, top) in new[] { (0.07, -3.0, 5200.0), (0.16, -2, 4300), (0.29, -4, 3300), (0.47, -6, 2500) })
            s.Layer(db, Blast(1.4, (int)(at * 1000) + 242, top, 260, 0.1, 0.2), at);
        return s.Drive(10).Press(0.35)
            .Layer(-9, Tail(4.4, 254, 3000, 200, 0.7), 0.05)
            .Layer(-11, Grains(3.4, 250, t => 260 * Math.Exp(-t / 0.75), 600, 6500, 0.006), 0.12)
            .Layer(-21, Plate(1.2, 251, 30, 260, 3800, 0.12, -2), 0.62)                 // pieces come down
            .Layer(-23, Plate(1.0, 252, 26, 340, 4600, 0.1, -2), 0.97)
            .Layer(-11, Rumble(4.4, 253, 300, 0.12, 0.95))
            .Echoes(900, (0.28, -15), (0.55, -19))
            .Finish();
    }

    /// <summary>A battleship's salvo: two barrels, a hull that answers like a gong, and a sky to roll through.</summary>
    public static Mono ShipCannon()
    {
        var s = new Mono(5.0);
        foreach (var (at, v) in new[] { (0.0, 1.0), (0.085, 0.93) })
            s.Layer(0 - at * 20, White(0.04, 260 + (int)(at * 100)).High(600).Low(6500).Decay(0.007, 0.0002), at)
             .Layer(0 - at * 20, Blast(2.0, 262 + (int)(at * 100), 5200 * v, 240, 0.12, 0.22), at)
             .Layer(-4 - at * 20, Sweep(2.0, 190 * v, 34 * v, 0.06).Decay(0.28, 0.001), at);
        // The hull: a horn on D that opens with the blow and closes slowly, and a gong.
        var horn = Tone(2.6, Waveform.Saw, t => 73.42 * (1 + 0.12 * Math.Exp(-t / 0.05))).Add(Tone(2.6, Waveform.Saw, t => 73.9 * (1 + 0.12 * Math.Exp(-t / 0.05)), 0.4)).Add(Tone(2.6, Waveform.Saw, _ => 110.1, 0.7), 0, -4);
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
}
