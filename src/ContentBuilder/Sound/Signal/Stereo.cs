using System.Buffers;

namespace OVMod.ContentBuilder.Sound;

/// <summary>
/// Two channels of equal length. In a loop, everything after its end is added to its beginning. Music creates thousands of
/// these objects, so their memory is reused: dispose of them.
/// </summary>
internal sealed class Stereo : IDisposable
{
    /// <summary>The samples of a loop's end that an effect processes before the beginning. All echoes in use have faded by then.</summary>
    private const int RunIn = 8 * Mono.Rate;

    private readonly float[] m_left, m_right;

    public Stereo(int length, bool ring = false)
    {
        (Length, Ring) = (length, ring);
        m_left = ArrayPool<float>.Shared.Rent(length);
        m_right = ArrayPool<float>.Shared.Rent(length);
        Left.Clear();
        Right.Clear();
    }

    public Stereo(Mono both) : this(both.Length) => Add(both, 0, 1, 1);

    public int Length { get; }
    public bool Ring { get; }
    public double Seconds => (double)Length / Mono.Rate;
    public Span<float> Left => m_left.AsSpan(0, Length);
    public Span<float> Right => m_right.AsSpan(0, Length);

    public void Dispose()
    {
        ArrayPool<float>.Shared.Return(m_left);
        ArrayPool<float>.Shared.Return(m_right);
    }

    public void Add(Stereo other, double db = 0)
    {
        var gain = Mono.Db(db);
        Samples.Add(other.Left, gain, Left);
        Samples.Add(other.Right, gain, Right);
    }

    public void Add(Mono other, int start, float left, float right) => Place(other.Samples, other.Samples, start, left, right);

    public void Add(Stereo other, int start, float left, float right) => Place(other.Left, other.Right, start, left, right);

    /// <summary>Adds a sound from `start` on. In a loop it continues at the beginning as often as necessary.</summary>
    private void Place(ReadOnlySpan<float> l, ReadOnlySpan<float> r, int start, float gainL, float gainR)
    {
        var from = Ring ? (start % Length + Length) % Length : start;
        var done = Math.Max(0, -from);
        while (done < l.Length)
        {
            var at = from + done;
            if (Ring)
                at %= Length;
            var count = Math.Min(l.Length - done, Length - at);
            if (count <= 0)
                return;
            Samples.Add(l.Slice(done, count), gainL, Left.Slice(at, count));
            Samples.Add(r.Slice(done, count), gainR, Right.Slice(at, count));
            done += count;
        }
    }

    public Stereo Gain(double db)
    {
        Samples.Scale(Left, Mono.Db(db));
        Samples.Scale(Right, Mono.Db(db));
        return this;
    }

    /// <summary>Multiplies each sample by its own gain.</summary>
    public Stereo Gain(ReadOnlySpan<float> curve)
    {
        Samples.Scale(Left, curve);
        Samples.Scale(Right, curve);
        return this;
    }

    public delegate (float Left, float Right) Step(float left, float right);

    /// <summary>
    /// Runs an effect over all samples. For a loop it first processes the end, so that its state at the beginning is the
    /// same as after the end.
    /// </summary>
    public Stereo Through(Step effect)
    {
        for (int left = Ring ? RunIn : 0, at = Length - left % Length; left > 0; left--, at++)
        {
            if (at == Length)
                at = 0;
            effect(m_left[at], m_right[at]);
        }
        for (var i = 0; i < Length; i++)
            (m_left[i], m_right[i]) = effect(m_left[i], m_right[i]);
        return this;
    }

    public Stereo LowCut(double freq)
    {
        Cut(Left, new Filter(freq), Ring);
        Cut(Right, new Filter(freq), Ring);
        return this;

        static void Cut(Span<float> side, Filter filter, bool ring)
        {
            if (ring)
                foreach (var x in side[Math.Max(0, side.Length - Mono.Rate)..])
                    filter.High(x);
            foreach (ref var x in side)
                x = filter.High(x);
        }
    }

    /// <summary>Raises or lowers everything above `freq`.</summary>
    public Stereo Tilt(double freq, double db)
    {
        OnePole l = new(freq), r = new(freq);
        var gain = Mono.Db(db) - 1;
        return Through((a, b) => (a + gain * l.High(a), b + gain * r.High(b)));
    }

    /// <summary>Raises the difference between the two sides, except for the bass, which stays in the centre.</summary>
    public Stereo Widen(double db)
    {
        var cut = new OnePole(220);
        var gain = Mono.Db(db) - 1;
        return Through((l, r) => { var side = gain * cut.High(0.5f * (l - r)); return (l + side, r - side); });
    }

    /// <summary>The last step for an effect: sets the peak and fades out the end.</summary>
    public Stereo Finish(double peakDb = -3)
    {
        var end = Length;
        var floor = 0.0008f * Peak();
        while (end > 1 && Math.Max(Math.Abs(m_left[end - 1]), Math.Abs(m_right[end - 1])) < floor)
            end--;
        var done = new Stereo(end);
        for (var i = 0; i < end; i++)
        {
            var fade = Math.Min(1f, (end - i) / 4800f);
            done.m_left[i] = m_left[i] * fade;
            done.m_right[i] = m_right[i] * fade;
        }
        return done.Gain(peakDb - 20 * Math.Log10(done.Peak()));
    }

    /// <summary>Makes a loop begin earlier. After a fade-in of this length, the first beat has its full volume.</summary>
    public Stereo Lead(double seconds)
    {
        var by = (int)(seconds * Mono.Rate);
        var turned = new Stereo(Length, Ring);
        turned.Place(Left, Right, by, 1, 1);
        return turned;
    }

    public float Peak() => Math.Max(Samples.Peak(Left), Samples.Peak(Right));
}
