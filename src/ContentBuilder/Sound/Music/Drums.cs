/*
 * Builds the drum sounds that Studio.Drum mixes. A recipe in s_kit takes a number from 0 to 3 and
 * returns a new sound, and s_made lists twelve variants of each name, which Shade makes darker and
 * quieter for weaker strokes. Get turns a strength and a running take number into the key of one
 * variant. That variant is computed on first use and then shared by later hits.
 */
using static OVMod.ContentBuilder.Sound.Source;

namespace OVMod.ContentBuilder.Sound.Music;

/// <summary>The drums, each in four takes and three strengths. Soft strokes are not only quieter but also darker.</summary>
internal static class Drums
{
    /// <summary>
    /// Recipes are functions because Shade changes their result in place, so each variant needs a
    /// sound of its own.
    /// </summary>
    private static readonly Dictionary<string, Func<int, Mono>> s_kit = new()
    {
        ["Kick"] = n => new Mono(0.6)
            .Layer(0, Sweep(0.6, 190, 49, 0.024).Decay(0.12, 0.0008)).Layer(-9, White(0.02, n).Low(3800).Decay(0.003)).Drive(5),
        ["Heart"] = n => new Mono(0.7).Layer(0, Sweep(0.7, 92, 46, 0.03).Decay(0.13, 0.008)).Low(300),
        ["Taiko"] = n => Skin(1.9, 68 + n * 0.8, 0.34, n).Layer(-8, Pink(0.3, n + 10).Low(1500).Decay(0.028)).Layer(-13, Plate(0.1, n + 20, 8, 600, 2600, 0.012), 0.001).Drive(4),
        ["Tom"] = n => Skin(0.9, 112 + n, 0.15, n + 4).Layer(-7, Pink(0.2, n + 30).Band(1100, 0.7).Decay(0.016)).Drive(4),
        ["Snare"] = n => new Mono(0.45)
            .Layer(-2, Modes(0.3, (186, 0.045, 0), (331, 0.03, -4), (455, 0.02, -8)))
            .Layer(0, White(0.45, n + 40).Band(2300, 0.5).High(350).Decay(0.07)).Layer(-5, White(0.4, n + 44).High(3500).Decay(0.1, 0.003)).Drive(4),
        ["Rim"] = n => new Mono(0.15).Layer(0, Modes(0.15, (1710, 0.007, 0), (820, 0.012, -2), (2900, 0.004, -5))).Layer(-9, White(0.02, n + 50).High(2000).Decay(0.002)),
        ["Hat"] = n => Metal(0.12, 0.021, n).Decay(0.024),
        ["Ride"] = n => Metal(0.9, 0.25, n + 5).Decay(0.2).Layer(-8, Modes(0.5, (3420, 0.07, 0), (5130, 0.05, -3))),
        ["Shaker"] = n => White(0.1, n + 60).Band(6200, 0.9).Line((0, 0), (0.03, 1), (0.085, 0)),
        ["Crash"] = n => Metal(3.2, 0.9, n + 70).Layer(-1, White(3.2, n + 74).High(2600).Low(t => 4000 + 9000 * Math.Exp(-t / 0.5))).Line((0, 0.7), (0.01, 1), (0.35, 0.45), (1.3, 0.13), (3.2, 0)),
        ["Anvil"] = n => new Mono(0.9).Layer(0, Plate(0.9, n + 80, 26, 700, 8200, 0.11, -0.5)).Layer(-4, White(0.01, n + 84).High(1500).Decay(0.0015)).Drive(3),
        ["Boom"] = n => new Mono(3.0).Layer(0, Sweep(3.0, 105, 34, 0.09).Decay(0.5, 0.003)).Layer(-8, Pink(2.2, n + 90).Low(t => 140 + 1800 * Math.Exp(-t / 0.06)).Decay(0.3)).Drive(4),
        // Swells towards a beat; its track needs the setting "ends 1".
        ["Rise"] = n => White(2.4, n + 95).Band(t => 500 + 7000 * Math.Pow(t / 2.4, 2.2), 0.8).Shape(t => Math.Pow(t / 2.4, 2.4)),
    };

    /// <summary>
    /// This field must stay below s_kit, whose keys its initializer reads. The number after the
    /// name is take + 4 * strength: Snare7 is take 3 at strength 1.
    /// </summary>
    private static readonly Dictionary<string, Lazy<Mono>> s_made = s_kit.Keys.SelectMany(name => Enumerable.Range(0, 12).Select(n => (name, n)))
        .ToDictionary(k => k.name + k.n, k => new Lazy<Mono>(() => Shade(s_kit[k.name](k.n % 4), k.n / 4)));

    public static bool Has(string name) => s_kit.ContainsKey(name);

    /// <summary>
    /// Kick with strength 0.7 and take 6 gives 6 % 4 + 4 * 1, so Kick6. Later hits get the same
    /// object, so a caller must not change it.
    /// </summary>
    public static Mono Get(string name, double strength, int take) => s_made[name + (take % 4 + 4 * (strength > 0.85 ? 2 : strength > 0.55 ? 1 : 0))].Value;

    private static Mono Shade(Mono s, int strength)
    {
        if (strength < 2)
            s.Low(strength == 1 ? 7000 : 3200, 0.6);
        s.Shape(t => Math.Min(1, (s.Seconds - t) / 0.08));
        // The peak is measured after the filter and the fade, because both can change it.
        // Strengths 0, 1 and 2 end at peaks of -10, -5 and 0 dB.
        return s.Gain(-20 * Math.Log10(s.Peak()) + (strength - 2) * 5);
    }

    /// <summary>A drum skin. Its resonances are not harmonic, and its pitch falls after the stroke.</summary>
    private static Mono Skin(double seconds, double freq, double decay, int take)
    {
        var s = new Mono(seconds).Layer(0, Sweep(seconds, freq * 1.7, freq, 0.022).Decay(decay, 0.001));
        // Higher resonances fade sooner: for take 0 of Taiko, ratio 1.594 gives 0.34 / (1.594 *
        // 1.3), about 0.164. Each take adds 3 percent.
        foreach (var (ratio, db) in new[] { (1.594, -7.0), (2.136, -10), (2.296, -13), (2.653, -14), (3.156, -17) })
            s.Layer(db, Sweep(seconds, freq * ratio * 1.25, freq * ratio, 0.018).Decay(decay / (ratio * 1.3) * (1 + take * 0.03), 0.0008));
        return s;
    }

    /// <summary>Cymbals: six square waves without harmony, above 6 kHz.</summary>
    private static Mono Metal(double seconds, double decay, int seed)
    {
        var s = new Mono(seconds);
        var random = new Noise(seed);
        foreach (var f in new[] { 2.0, 3.02, 4.16, 5.43, 6.79, 8.21 })
        {
            // Drawn outside the lambda, which would otherwise return a new random pitch on each
            // call.
            var pitch = 205.3 * f * random.Range(0.99, 1.01);
            s.Add(Tone(seconds, Waveform.Square, _ => pitch, random.Range(0, 1)));
        }
        // The squares themselves lie near 411 to 1686 Hz, so the two filters leave mostly their
        // overtones and the noise.
        return s.Add(White(seconds, seed + 7), 0, 3).High(6300).High(5200).Gain(-14);
    }
}
