namespace OVMod.ContentBuilder.Sound;

/// <summary>
/// A mono sound, and the functions from which sound recipes are built. Each changes the sound itself and returns it. Levels
/// are in dB and times in seconds. A "decay" is the time in which a sound falls to about a third; 60 dB take seven decays.
/// </summary>
internal sealed class Mono(int length)
{
    public const int Rate = 48000;

    public readonly float[] Samples = new float[length];
    public int Length => Samples.Length;
    public double Seconds => (double)Length / Rate;

    public Mono(double seconds) : this((int)(seconds * Rate)) { }

    public static float Db(double db) => (float)Math.Pow(10, db / 20);

    // ---- volume curves

    public Mono Shape(Func<double, double> gainAt)
    {
        for (var i = 0; i < Length; i++)
            Samples[i] *= (float)gainAt((double)i / Rate);
        return this;
    }

    /// <summary>Rises for `attack` seconds, then fades.</summary>
    public Mono Decay(double decay, double attack = 0.0003) =>
        Shape(t => t < attack ? 0.5 - 0.5 * Math.Cos(Math.PI * t / attack) : Math.Exp(-(t - attack) / decay));

    /// <summary>Follows a line through points of time and level, with smooth curves between them.</summary>
    public Mono Line(params (double Time, double Level)[] points) => Shape(t => Path(points, t));

    public static double Path((double Time, double Level)[] points, double t)
    {
        for (var n = 1; n < points.Length; n++)
            if (t < points[n].Time)
            {
                var (from, to) = (points[n - 1], points[n]);
                var part = Math.Clamp((t - from.Time) / (to.Time - from.Time), 0, 1);
                return from.Level + (to.Level - from.Level) * (0.5 - 0.5 * Math.Cos(Math.PI * part));
            }
        return points[^1].Level;
    }

    // ---- filters and distortion

    public Mono Low(double freq, double q = 0.7071) => Low(_ => freq, q);
    public Mono High(double freq, double q = 0.7071) => High(_ => freq, q);
    public Mono Band(double freq, double q) => Band(_ => freq, q);
    public Mono Low(Func<double, double> freq, double q = 0.7071) => Sift(freq, q, (ref f, x) => f.Low(x));
    public Mono High(Func<double, double> freq, double q = 0.7071) => Sift(freq, q, (ref f, x) => f.High(x));
    public Mono Band(Func<double, double> freq, double q) => Sift(freq, q, (ref f, x) => f.Band(x));

    private delegate float Filtering(ref Filter filter, float x);

    private Mono Sift(Func<double, double> freq, double q, Filtering use)
    {
        var filter = new Filter(freq(0), q);
        for (var i = 0; i < Length; i++)
        {
            if (i % 16 == 0)
                filter.Set(freq((double)i / Rate), q);
            Samples[i] = use(ref filter, Samples[i]);
        }
        return this;
    }

    /// <summary>
    /// Overdrive: makes the sound louder and limits it softly. This joins the layers, and adds overtones that make bass
    /// audible on small speakers.
    /// </summary>
    public Mono Drive(double db)
    {
        var gain = Db(db);
        var bend = new Saturator();
        foreach (ref var x in Samples.AsSpan())
            x = bend.Next(x * gain);
        return this;
    }

    /// <summary>
    /// Raises quiet parts towards loud ones, which makes the sound after a hit stronger. 0 changes nothing, and 1 makes
    /// everything equally loud.
    /// </summary>
    public Mono Press(double amount)
    {
        var level = new float[Length];
        float now = 0, sink = (float)Math.Exp(-1 / (0.06 * Rate)), rise = (float)Math.Exp(-1 / (0.002 * Rate));
        for (var i = 0; i < Length; i++)
            level[i] = now = Math.Max(Math.Abs(Samples[i]), now * sink);
        for (var i = Length - 1; i >= 0; i--)
            level[i] = now = Math.Max(level[i], now * rise); // rises before the peak
        var floor = level.Max() * 0.01f;
        for (var i = 0; i < Length; i++)
            Samples[i] *= (float)Math.Pow(level[i] + floor, -amount);
        return this;
    }

    /// <summary>Delays frequencies differently, like a stiff spring or wire. A hit becomes a falling tone.</summary>
    public Mono Disperse(int stages, double amount)
    {
        for (var n = 0; n < stages; n++)
        {
            float lastIn = 0, lastOut = 0, c = (float)amount;
            foreach (ref var x in Samples.AsSpan())
            {
                var y = c * (x - lastOut) + lastIn;
                (lastIn, lastOut) = (x, y);
                x = y;
            }
        }
        return this;
    }

    // ---- combining sounds

    public Mono Gain(double db)
    {
        Sound.Samples.Scale(Samples, Db(db));
        return this;
    }

    public Mono Add(Mono other, double at = 0, double db = 0)
    {
        int start = (int)(at * Rate), end = Math.Min(other.Length, Length - start);
        var gain = Db(db);
        for (var i = Math.Max(0, -start); i < end; i++)
            Samples[start + i] += other.Samples[i] * gain;
        return this;
    }

    /// <summary>Adds a layer whose peak has the level `db`, so that the numbers of a recipe can be compared.</summary>
    public Mono Layer(double db, Mono layer, double at = 0) => Add(layer, at, db - 20 * Math.Log10(layer.Peak() + 1e-9));

    /// <summary>Adds single echoes, each darker than the sound.</summary>
    public Mono Echoes(double darkness, params (double At, double Db)[] taps)
    {
        var dry = new Mono(Length);
        Samples.CopyTo(dry.Samples, 0);
        foreach (var (at, db) in taps)
            Add(dry.Low(darkness), at, db);
        return this;
    }

    public Mono Room(double seconds, double wetDb, double damping = 4500, double predelay = 0.012)
    {
        var room = new Reverb(seconds, damping, predelay);
        var wet = 0.7f * Db(wetDb);
        foreach (ref var x in Samples.AsSpan())
        {
            var (left, right) = room.Next(x, x);
            x += wet * (left + right);
        }
        return this;
    }

    public float Peak() => Sound.Samples.Peak(Samples);

    /// <summary>Sets the level of the highest peak.</summary>
    public Mono Level(double peakDb) => Gain(peakDb - 20 * Math.Log10(Peak() + 1e-9));

    /// <summary>The last step for a loop: cross-fades everything after its length into the beginning.</summary>
    public Mono Loop(double seconds)
    {
        High(20);
        var loop = new Mono(seconds);
        var over = Length - loop.Length;
        for (var i = 0; i < loop.Length; i++)
        {
            var part = i < over ? Math.PI / 2 * i / over : Math.PI / 2;
            loop.Samples[i] = (float)(Samples[i] * Math.Sin(part) + (i < over ? Samples[loop.Length + i] * Math.Cos(part) : 0));
        }
        return loop.Level(-3);
    }

    /// <summary>The last step for an effect: removes the offset, sets the peak, and fades out the end.</summary>
    public Mono Finish(double peakDb = -3)
    {
        High(20);
        var end = Length - 1;
        var floor = Peak() * Db(-62);
        while (end > 0 && Math.Abs(Samples[end]) < floor)
            end--;
        var fade = Math.Min(end, (int)(0.004 * Rate) + end / 12);
        var done = new Mono(end + 1);
        Array.Copy(Samples, done.Samples, end + 1);
        for (var i = 0; i < fade; i++)
            done.Samples[end - i] *= (float)(0.5 - 0.5 * Math.Cos(Math.PI * i / fade));
        return done.Level(peakDb);
    }
}
