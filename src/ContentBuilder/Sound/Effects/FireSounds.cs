/*
 * Synthesises missile and explosion sounds by mixing generated noise, sweeps and tones. Most
 * methods build one Mono as a chain whose order matters: Drive, Press and Low work on the layers
 * added before them, and later layers join the mix unprocessed. Finish ends these chains, while
 * the flight sound ends in Loop instead. Fixed seeds are passed to the noise sources.
 */
using static OVMod.ContentBuilder.Sound.Source;

namespace OVMod.ContentBuilder.Sound.Effects;

/// <summary>Missiles and explosions.</summary>
internal static class FireSounds
{
    /// <summary>
    /// The jet's curve peaks at 2800 when its own time is 0.16 s, which is 0.2 s in the mix because
    /// the layer starts at 0.04 s. The low-pass holds 13500 until that moment, then falls to about
    /// 5300 at 0.62 s.
    /// </summary>
    public static Mono MissileLaunch() => new Mono(1.9)
        .Layer(-5, Plate(0.3, 160, 14, 500, 4800, 0.025, -2)) // the lid
        .Layer(-2, Sweep(0.4, 170, 52, 0.03).Decay(0.09, 0.002), 0.035)
        .Layer(0, Jet(1.8, 161, t => 500 + 2300 * Math.Exp(-Math.Pow((t - 0.16) / 0.22, 2)), 1).Line((0, 0), (0.05, 1), (0.25, 0.8), (0.8, 0.33), (1.8, 0)), 0.04)
        .Drive(5)
        .Low(t => 500 + 13000 * Math.Exp(-Math.Max(0, t - 0.2) / 0.42)) // the missile flies away: the high frequencies fade first
        .Layer(-20, Rumble(1.8, 163, 500, 0.1, 0.4))
        .Finish();

    /// <summary>The flight of a missile, as a loop without an audible seam. The game changes its volume and pitch with distance and speed.</summary>
    public static Mono MissileFlight()
    {
        const double length = 2.0, over = 0.5;
        // Both sources run 0.5 s beyond the loop length. The 3 Hz and 6 Hz wobbles complete 6 and
        // 12 whole cycles in 2 s, so they are in the same phase at both ends; a new length should
        // keep the cycles whole.
        var s = Jet(length + over, 165, t => 900 + 90 * Math.Sin(2 * Math.PI * 3 * t), 0.6);
        s.Add(Tone(length + over, Waveform.Triangle, t => 440 * (1 + 0.012 * Math.Sin(2 * Math.PI * 6 * t))), 0, -27);
        return s.Loop(length);
    }

    public static Mono SmallExplosion(int take)
    {
        // Offsets reach only 7, so a step of 12 keeps the takes' seeds apart: take 0 uses 210 to
        // 217, take 1 starts at 222.
        var seed = 210 + take * 12;
        return new Mono(1.7)
            .Layer(-7, White(0.04, seed).High(500).Decay(0.008, 0.002))
            .Layer(0, Blast(1.2, seed + 1, 4600, 380, 0.13, 0.22))
            .Layer(-3, Blast(0.8, seed + 2, 4200, 380, 0.07, 0.09), 0.045 + take * 0.012)
            .Layer(-5, Sweep(0.7, 190, 50, 0.045).Decay(0.1, 0.0008))
            .Layer(-5, Jet(1.0, seed + 7, t => 1500 - 900 * t, 1).Shape(t => (1 - Math.Exp(-t / 0.03)) * Math.Exp(-t / 0.2))) // fire
            .Drive(10).Press(0.45)
            .Layer(-12, Tail(1.6, seed + 6, 3600, 300, 0.2), 0.02)
            .Layer(-11, Grains(1.3, seed + 3, t => 260 * Math.Exp(-t / 0.3), 900, 6200, 0.004), 0.05)
            .Layer(-17, Rumble(1.6, seed + 4, 380, 0.05, 0.3))
            .Finish();
    }

    /// <summary>A large explosion: several bursts, a deep falling tone, then falling parts and a long rumble.</summary>
    public static Mono BigExplosion()
    {
        var s = new Mono(4.6)
            .Layer(0, White(0.03, 240).High(500).Decay(0.006, 0.0001))
            .Layer(-4, Sweep(2.2, 165, 32, 0.1).Decay(0.34, 0.001))
            .Layer(0, Blast(2.4, 241, 6500, 260, 0.14, 0.28));
        // The start time also sets the seed, so 0.07 gives 312, and moving a burst changes its
        // noise too.
        foreach (var (at, db, top) in new[] { (0.07, -3.0, 5200.0), (0.16, -2, 4300), (0.29, -4, 3300), (0.47, -6, 2500) })
            s.Layer(db, Blast(1.4, (int)(at * 1000) + 242, top, 260, 0.1, 0.2), at);
        return s.Drive(10).Press(0.35)
            .Layer(-9, Tail(4.4, 254, 3000, 200, 0.7), 0.05)
            .Layer(-11, Grains(3.4, 250, t => 260 * Math.Exp(-t / 0.75), 600, 6500, 0.006), 0.12)
            .Layer(-21, Plate(1.2, 251, 30, 260, 3800, 0.12, -2), 0.62) // parts fall down
            .Layer(-23, Plate(1.0, 252, 26, 340, 4600, 0.1, -2), 0.97)
            .Layer(-11, Rumble(4.4, 253, 300, 0.12, 0.95))
            .Echoes(900, (0.28, -15), (0.55, -19))
            .Finish();
    }
}
