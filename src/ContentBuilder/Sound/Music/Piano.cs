/*
 * Adds up the partials of a piano tone as vectors that turn and shrink with each sample. Play sets
 * the lengths, Strings works out the partials and packs them in groups of eight, and Sing runs the
 * groups into the two channels. Strings adds partials from low to high, and Sing relies on that
 * when it drops finished groups from the end. The noise of the key, the soft start and the
 * strength are applied to the finished sound.
 */
using System.Runtime.Intrinsics;

namespace OVMod.ContentBuilder.Sound.Music;

/// <summary>
/// A piano, computed one partial at a time. Stiff strings make high partials sharp, high partials fade first, and each key
/// has two strings that are slightly out of tune.
/// </summary>
internal sealed record Piano(double Softness = 1) : IInstrument
{
    /// <summary>Eight partials as rotating vectors that get shorter, computed at once.</summary>
    private struct Group
    {
        /// <summary>
        /// Each lane is one partial of one string. Lanes that are not set in the last group stay
        /// zero and add nothing.
        /// </summary>
        public Vector256<float> Re, Im, Cos, Sin, Left, Right, Shrink;
    }

    public Stereo Play(Tone tone)
    {
        var ring = 2.6 * Math.Pow(220 / tone.Hertz, 0.55);
        // At 220 Hz, ring is 2.6 s and a key counts as held for at most 6.5 s. The 0.6 s added
        // below let the damper of Sing bring the sound down by about 74 dB.
        var held = (int)(Math.Min(tone.Held, ring * 2.5) * Mono.Rate);
        var s = new Stereo(held + (int)(0.6 * Mono.Rate));
        Sing(Strings(tone, ring), s, held);

        // The hammer's felt, and the noise of the key.
        var knock = new Mono(0.09).Layer(-2, Source.White(0.09, tone.Seed).Low(420).Decay(0.012, 0.002)).Layer(-6, Source.Sweep(0.09, 150, 92, 0.02).Decay(0.018, 0.003));
        s.Add(knock, 0, (float)(0.09 * Softness), (float)(0.09 * Softness));
        // The ramp also covers the knock, which is already mixed in. With a Softness of 1.25 it
        // lasts about 4.4 ms.
        var start = (int)(0.0035 * Mono.Rate * Softness);
        for (var i = 0; i < start; i++)
        {
            s.Left[i] *= (float)i / start;
            s.Right[i] *= (float)i / start;
        }
        return s.Gain(20 * Math.Log10(0.25 + 0.75 * tone.Strength));
    }

    private Group[] Strings(Tone tone, double ring)
    {
        var random = new Noise(tone.Seed);
        var groups = new List<Group>();
        var count = 0;
        var bright = (900 + 2600 * tone.Strength * tone.Strength) / Softness + tone.Hertz * 0.5;
        var stiff = 0.00035 * Math.Pow(tone.Hertz / 261.6, 1.3);
        var place = Math.Clamp(Math.Log2(tone.Hertz / 261.6) * 0.18, -0.4, 0.4);
        for (var n = 1; n <= 34; n++)
        {
            // At 261.6 Hz, partial 10 lands near 2661 Hz instead of 2616.
            var partial = tone.Hertz * n * Math.Sqrt(1 + stiff * n * n);
            if (partial > 11000)
                break;
            var amount = Math.Exp(-partial / bright) * (0.25 + Math.Abs(Math.Sin(Math.PI * n * 0.123))) / Math.Sqrt(n);
            // The loop goes on here, because the sine above lets a later partial be louder again.
            // Partial 8 lies almost on a node and gets a factor of 0.30, while partial 4 gets
            // 1.25.
            if (amount < 0.0006)
                continue;
            var decay = ring / (1 + Math.Pow(partial / 1300, 1.1)) * random.Range(0.85, 1.15);
            for (var wire = 0; wire < 2; wire++)
            {
                // The two strings end up 0.63 to 1.17 cents apart.
                var pitch = partial * Math.Pow(2, (wire == 0 ? -0.45 : 0.45) / 1200 * random.Range(0.7, 1.3));
                var pan = place + (wire == 0 ? -0.35 : 0.35) * random.Range(0, 1);
                // The second string is hit more softly and sounds longer.
                var shrink = Math.Exp(-1 / (decay * (wire == 0 ? 0.55 : 1.6) * Mono.Rate));
                if (count % 8 == 0)
                    groups.Add(default);
                Set(groups, count++, pitch, amount * (wire == 0 ? 1 : 0.45), shrink, pan);
            }
        }
        return [.. groups];
    }

    private static void Set(List<Group> groups, int index, double pitch, double amount, double shrink, double pan)
    {
        // Group is a struct, so this is a copy that has to be written back at the end. Re stays 0
        // and Im gets the amount, so each partial starts at zero without a click.
        var (group, n) = (groups[^1], index % 8);
        var turn = 2 * Math.PI * pitch / Mono.Rate;
        group.Im = group.Im.WithElement(n, (float)amount);
        group.Cos = group.Cos.WithElement(n, (float)Math.Cos(turn));
        group.Sin = group.Sin.WithElement(n, (float)Math.Sin(turn));
        // The squares of Left and Right add up to 1, so the pan does not change the power. It
        // stays within 0.75 on either side, which keeps both roots valid.
        group.Left = group.Left.WithElement(n, (float)Math.Sqrt(0.5 - 0.5 * pan));
        group.Right = group.Right.WithElement(n, (float)Math.Sqrt(0.5 + 0.5 * pan));
        group.Shrink = group.Shrink.WithElement(n, (float)shrink);
        groups[^1] = group;
    }

    private static void Sing(Span<Group> groups, Stereo s, int held)
    {
        var damper = (float)Math.Exp(-1 / (0.07 * Mono.Rate));
        Span<float> left = s.Left, right = s.Right;
        for (var i = 0; i < s.Length; i++)
        {
            if (i == held)
                foreach (ref var group in groups)
                    group.Shrink = Vector256.Create(damper);
            // Finished groups are removed. High partials fade first, and calculating with numbers close to zero is slow.
            if (i % 2048 == 0)
                while (groups.Length > 0 && Vector256.LessThanAll(Vector256.Abs(groups[^1].Re) + Vector256.Abs(groups[^1].Im), Vector256.Create(1e-6f)))
                    groups = groups[..^1];
            Vector256<float> l = default, r = default;
            foreach (ref var group in groups)
            {
                // The new Re waits in a local, because the next line still needs the old one.
                var re = (group.Re * group.Cos - group.Im * group.Sin) * group.Shrink;
                group.Im = (group.Re * group.Sin + group.Im * group.Cos) * group.Shrink;
                group.Re = re;
                l += re * group.Left;
                r += re * group.Right;
            }
            left[i] = Vector256.Sum(l);
            right[i] = Vector256.Sum(r);
        }
    }
}
