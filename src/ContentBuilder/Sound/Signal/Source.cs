namespace OVMod.ContentBuilder.Sound;

/// <summary>The basic sounds: noise, tones and resonating objects.</summary>
internal static class Source
{
    public static Mono Make(double seconds, Func<double, double> valueAt)
    {
        var s = new Mono(seconds);
        for (var i = 0; i < s.Length; i++)
            s.Samples[i] = (float)valueAt((double)i / Mono.Rate);
        return s;
    }

    public static Mono White(double seconds, int seed)
    {
        var noise = new Noise(seed);
        return Make(seconds, _ => noise.Next());
    }

    public static Mono Pink(double seconds, int seed)
    {
        var noise = new Noise(seed);
        return Make(seconds, _ => noise.Pink());
    }

    /// <summary>A sine whose pitch goes from one frequency to another. `time` is the decay time of the difference.</summary>
    public static Mono Sweep(double seconds, double from, double to, double time)
    {
        double turns = 0;
        return Make(seconds, t =>
        {
            var value = Math.Sin(2 * Math.PI * turns);
            turns += (to + (from - to) * Math.Exp(-t / time)) / Mono.Rate;
            return value;
        });
    }

    /// <summary>A waveform whose pitch follows a function of time.</summary>
    public static Mono Tone(double seconds, Waveform wave, Func<double, double> pitch, double start = 0)
    {
        var phase = Waveform.Phase(start);
        var table = wave.For(pitch(0));
        var s = new Mono(seconds);
        for (var i = 0; i < s.Length; i++)
        {
            var freq = pitch((double)i / Mono.Rate);
            if (i % 64 == 0)
                table = wave.For(freq);
            s.Samples[i] = Waveform.Read(table, phase);
            phase += Waveform.Phase(freq / Mono.Rate);
        }
        return s;
    }

    /// <summary>A resonating object. Each mode is a sine that fades.</summary>
    public static Mono Modes(double seconds, params (double Freq, double Decay, double Db)[] modes)
    {
        var s = new Mono(seconds);
        foreach (var (freq, decay, db) in modes)
        {
            if (freq > 20000)
                continue;
            var shrink = Math.Exp(-1 / (decay * Mono.Rate));
            double re = Mono.Db(db), im = 0, cos = Math.Cos(2 * Math.PI * freq / Mono.Rate) * shrink, sin = Math.Sin(2 * Math.PI * freq / Mono.Rate) * shrink;
            for (var i = 0; i < s.Length && Math.Abs(re) + Math.Abs(im) > 1e-5; i++)
            {
                s.Samples[i] += (float)im;
                (re, im) = (re * cos - im * sin, re * sin + im * cos);
            }
        }
        return s;
    }

    /// <summary>
    /// A resonating plate: many modes without harmony, of which the high ones are shorter. `decay` applies at 1 kHz, and
    /// `tilt` is in dB an octave.
    /// </summary>
    public static Mono Plate(double seconds, int seed, int count, double lowest, double highest, double decay, double tilt = -3, double slope = 0.7)
    {
        var random = new Noise(seed);
        var modes = new (double, double, double)[count];
        for (var n = 0; n < count; n++)
        {
            var freq = lowest * Math.Pow(highest / lowest, (n + random.Range(0, 0.9)) / count);
            modes[n] = (freq, decay * Math.Pow(1000 / freq, slope) * random.Range(0.6, 1.4), tilt * Math.Log2(freq / lowest) + random.Range(-7, 0));
        }
        return Modes(seconds, modes);
    }

    /// <summary>Short grains at random moments, for sparks, gravel or fire. `rate` gives the grains a second at each moment.</summary>
    public static Mono Grains(double seconds, int seed, Func<double, double> rate, double lowest, double highest, double decay)
    {
        var s = new Mono(seconds);
        var random = new Noise(seed);
        for (double t = 0; ;)
        {
            t += -Math.Log(random.Range(0.001, 1)) / Math.Max(1, rate(t));
            if (t >= seconds)
                return s;
            var freq = lowest * Math.Pow(highest / lowest, random.Range(0, 1));
            s.Add(Modes(decay * 7, (freq, decay * random.Range(0.4, 1.3), -14 * random.Range(0, 1) * random.Range(0, 1.4))), t);
        }
    }

    /// <summary>The sound of a rocket: noise with sudden steps in it.</summary>
    public static Mono Jet(double seconds, int seed, Func<double, double> centre, double crackle)
    {
        var roar = Pink(seconds, seed).Band(centre, 0.55);
        var slow = White(seconds, seed + 1).Low(45).Low(45);
        var depth = 0.6 / slow.Peak();
        return new Mono(seconds)
            .Layer(0, roar.Shape(t => 1 + depth * slow.Samples[(int)(t * Mono.Rate)]))
            .Layer(-10, Grains(seconds, seed + 2, _ => 190 * crackle, 700, 3800, 0.0016))
            .Layer(-5, Pink(seconds, seed + 3).Low(170).High(45));
    }

    /// <summary>Burning gas: noise that gets darker while it fades.</summary>
    public static Mono Blast(double seconds, int seed, double from, double to, double fall, double decay) =>
        Pink(seconds, seed).Low(t => to + (from - to) * Math.Exp(-t / fall)).Decay(decay, 0.0006);

    /// <summary>A distant rumble: brown noise with a changing level.</summary>
    public static Mono Rumble(double seconds, int seed, double top, double rise, double decay)
    {
        var sway = White(seconds, seed + 500).Low(7).Low(7);
        var depth = 0.65 / sway.Peak();
        return Pink(seconds, seed).Low(top).Low(top * 1.6).Shape(t => (1 - Math.Exp(-t / rise)) * Math.Exp(-t / decay) * (1 + depth * sway.Samples[(int)(t * Mono.Rate)]));
    }

    /// <summary>The echo of a shot or hit: noise that gets darker while it fades.</summary>
    public static Mono Tail(double seconds, int seed, double from, double to, double decay) =>
        Pink(seconds, seed).High(160).Low(t => to + (from - to) * Math.Exp(-t / decay)).Shape(t => (1 - Math.Exp(-t / 0.02)) * Math.Exp(-t / decay));
}
