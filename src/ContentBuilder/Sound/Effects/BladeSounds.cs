/*
 * Synthesises the sounds of blades and hits by layering noise, tones and resonances. Each method
 * gets a take number from 0, which picks the random seeds and, in the swings and the shield hit,
 * also a value from a short array. So the number of takes in EffectList must not exceed that
 * array's length. The chains run in order: a layer added after Drive joins the mix undistorted.
 */
using static OVMod.ContentBuilder.Sound.Source;

namespace OVMod.ContentBuilder.Sound.Effects;

/// <summary>Swings of blades, and hits of all kinds.</summary>
internal static class BladeSounds
{
    /// <summary>The swing of a blade: filtered noise whose pitch and volume follow the blade's speed.</summary>
    public static Mono Swing(int take)
    {
        const double length = 0.55;
        var peak = new[] { 0.2, 0.23, 0.18 }[take];
        // A bell curve that is 1 at the peak and rises faster than it falls. In take 0 it is 1/e,
        // about .37, at .115 s and again at .31 s.
        double Speed(double t) => Math.Exp(-Math.Pow((t - peak) / (t < peak ? 0.085 : 0.11), 2));
        // The band climbs from 35 percent of f to f and back, so 560 means 196 to 560 Hz. The
        // power of 2.2 lets the volume fall off sooner than the pitch.
        Mono Edge(double f, double q, int seed) => Pink(length, seed + take * 10).Band(t => f * (0.35 + 0.65 * Speed(t)), q).Shape(t => Math.Pow(Speed(t), 2.2));
        return new Mono(length)
            .Layer(0, Edge(560, 2.2, 170)).Layer(-2, Edge(1250, 3, 171)).Layer(-8, Edge(3100, 2, 172))
            .Layer(-13, Tone(length, Waveform.Triangle, t => 74 + 50 * Speed(t)).Shape(t => Math.Pow(Speed(t), 1.5)))
            .Drive(3)
            .Finish();
    }

    public static Mono BladeHit(int take)
    {
        // Takes lie ten seeds apart and a take uses five, so no two takes share a seed.
        var seed = 180 + take * 10;
        // Within .16 s the band falls from 3900 to 2460 Hz, while the volume trembles 165 times a
        // second.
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

    /// <summary>A hit on a shield: the high frequencies first, then soft tones on D and A.</summary>
    public static Mono ShieldHit(int take)
    {
        // The factors shift the tones by about a semitone down or up.
        var f = new[] { 1.0, 0.944, 1.06 }[take];
        var blow = new Mono(0.7);
        // A single full sample holds all frequencies evenly. It must be set before the filters
        // below, which shape it.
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

    /// <summary>The swing of a great blade: half as fast as a normal one, with more noise.</summary>
    public static Mono GreatSwing(int take)
    {
        const double length = 0.85;
        var peak = new[] { 0.34, 0.38 }[take];
        double Speed(double t) => Math.Exp(-Math.Pow((t - peak) / (t < peak ? 0.14 : 0.16), 2));
        Mono Edge(double freq, double q, int seed) =>
            Pink(length, seed + take * 10).Band(t => freq * (0.3 + 0.7 * Speed(t)), q).Shape(t => Math.Pow(Speed(t), 2));
        return new Mono(length)
            .Layer(0, Edge(330, 2, 440)).Layer(-2, Edge(780, 2.6, 441)).Layer(-9, Edge(2100, 2, 442))
            .Layer(-8, Tone(length, Waveform.Triangle, t => 46 + 42 * Speed(t)).Shape(t => Math.Pow(Speed(t), 1.5)))
            .Drive(4)
            .Finish();
    }

    /// <summary>The hit of a great blade: the armour breaks, then the frame below it resounds.</summary>
    public static Mono GreatHit(int take)
    {
        var seed = 450 + take * 10;
        // Grains and Tail come after Drive and Press, so they stay out of the distortion.
        return new Mono(1.7)
            .Layer(0, White(0.02, seed).High(900).Decay(0.003, 0.0001))
            .Layer(0, Plate(1.4, seed + 1, 46, 290, 6400, 0.13, -0.2, 0.55))
            .Layer(-6, Sweep(0.7, 210, 56, 0.03).Decay(0.08, 0.0006))
            .Layer(-1, White(0.3, seed + 2).Band(t => 2600 - 6000 * t, 1).Shape(t => (0.5 + 0.5 * Math.Sin(2 * Math.PI * 92 * t)) * Math.Exp(-t / 0.07)), 0.004)
            .Drive(7).Press(0.2)
            .Layer(-15, Grains(0.8, seed + 3, t => 300 * Math.Exp(-t / 0.2), 1800, 8500, 0.003), 0.015)
            .Layer(-13, Tail(1.5, seed + 4, 2800, 260, 0.2), 0.01)
            .Finish();
    }
}
