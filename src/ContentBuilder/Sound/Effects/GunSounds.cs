using static OVMod.ContentBuilder.Sound.Source;

namespace OVMod.ContentBuilder.Sound.Effects;

/// <summary>Guns. A shot has three parts: a hard start of less than 5 ms, a middle part that depends on the gun's size, and an echo.</summary>
internal static class GunSounds
{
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
        .Layer(-8, Plate(0.5, 142, 18, 420, 4200, 0.05, -1), 0.27) // the barrel returns after the recoil
        .Layer(-22, Pink(0.4, 143).Band(t => 2600 - 2200 * t, 1.2).Line((0, 0), (0.05, 1), (0.4, 0)), 0.36)
        .Layer(-10, Tail(2.6, 146, 3200, 260, 0.34), 0.01)
        .Layer(-15, Rumble(2.4, 144, 320, 0.05, 0.5), 0.03)
        .Echoes(1100, (0.19, -15), (0.34, -19), (0.52, -23))
        .Finish();

    /// <summary>A beam weapon: a short fall to the note D, then a humming tone with noise around it.</summary>
    public static Mono Beam()
    {
        const double length = 0.85;
        double Pitch(double t) => 146.83 * (1 + 5.5 * Math.Exp(-t / 0.016)) * (1 - 0.06 * Math.Max(0, t - 0.6));
        var core = new Mono(length);
        foreach (var (ratio, db, start) in new[] { (1.0, 0.0, 0.0), (1.007, 0, 0.3), (0.994, -1, 0.7), (1.498, -5, 0.5), (0.5, -2, 0.1) })
            core.Add(Tone(length, Waveform.Saw, t => Pitch(t) * ratio, start), 0, db);
        core.Low(t => 1700 + 5200 * Math.Exp(-t / 0.05) + 900 * Math.Sin(2 * Math.PI * 23 * t), 1.8);
        var air = White(length, 150);
        var line = new float[Mono.Rate / 100]; // a comb filter with a moving delay, for the sound of torn air
        for (var i = 0; i < air.Length; i++)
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

    /// <summary>Turns a shot into one far away: without its start and its high frequencies, but with a longer echo.</summary>
    public static Mono Far(Mono near)
    {
        var s = new Mono(near.Seconds + 1.5).Add(near.Low(650).Low(900));
        return s.Decay(9, 0.012).Room(2.2, 2, 900, 0.04).Finish();
    }

    /// <summary>A pistol: shorter and higher than the rifle, with the noise of its slide.</summary>
    public static Mono Pistol(int take)
    {
        var v = new[] { 1.0, 0.93, 1.06 }[take];
        return new Mono(0.7)
            .Layer(0, White(0.02, 400 + take).High(1800).Low(10500).Decay(0.0024, 0.0001))
            .Layer(-1, Blast(0.25, 404 + take, 8200 * v, 900, 0.022, 0.024))
            .Layer(-3, Pink(0.15, 408 + take).Band(760 * v, 0.9).Decay(0.017, 0.0004))
            .Layer(-5, Sweep(0.2, 520 * v, 130 * v, 0.01).Decay(0.022, 0.0004))
            .Drive(8).Press(0.1)
            .Layer(-13, Plate(0.15, 412 + take, 14, 1600, 7600, 0.012, -1), 0.027)
            .Layer(-18, Tail(0.6, 416 + take, 5200, 800, 0.075), 0.004)
            .Echoes(2200, (0.071, -21), (0.118, -25))
            .Finish();
    }

    /// <summary>A shot that hits armour: a click, a metallic tone that falls, and a few sparks.</summary>
    public static Mono BulletHit(int take)
    {
        var seed = 420 + take * 6;
        return new Mono(0.6)
            .Layer(0, White(0.01, seed).High(1500).Decay(0.0014, 0.0001))
            .Layer(-1, Plate(0.5, seed + 1, 26, 780, 8600, 0.026, -0.5, 0.5))
            .Layer(-6, Sweep(0.2, 2300 - take * 260, 1500 - take * 170, 0.03).Decay(0.032, 0.0006))
            .Layer(-4, Sweep(0.2, 330, 120, 0.01).Decay(0.022, 0.0004))
            .Drive(4)
            .Layer(-18, Grains(0.25, seed + 2, t => 240 * Math.Exp(-t / 0.07), 3500, 9500, 0.0018), 0.006)
            .Layer(-22, Tail(0.5, seed + 3, 3600, 700, 0.07), 0.004)
            .Finish();
    }
}
