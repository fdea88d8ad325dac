namespace OVMod.ContentBuilder.Sound.Music;

/// <summary>
/// Distributes chords over four voices with as little movement as possible. Tones that stay cost nothing; leaps and parallel
/// fifths cost much. The last chord of a loop also leads back to the first.
/// </summary>
internal static class VoiceLeading
{
    private const int Lowest = 52, Highest = 76;

    public static int[][] Solve(IReadOnlyList<Chord> chords, bool ring)
    {
        var options = chords.Select(Voicings).ToArray();
        if (!ring)
            return Cheapest(chords, options);
        // The chords are solved twice in a row. In the middle the start has no influence any more, so that voicing is used for both ends.
        var first = Cheapest([.. chords, .. chords], [.. options, .. options])[chords.Count];
        options[0] = [first];
        return Cheapest([.. chords, chords[0]], [.. options, [first]])[..chords.Count];
    }

    private static int[][] Cheapest(IReadOnlyList<Chord> chords, int[][][] options)
    {
        var cost = options[0].Select(Alone).ToArray();
        var from = new int[chords.Count][];
        for (var n = 1; n < chords.Count; n++)
        {
            var next = new double[options[n].Length];
            from[n] = new int[next.Length];
            for (var b = 0; b < next.Length; b++)
            {
                next[b] = double.MaxValue;
                for (var a = 0; a < cost.Length; a++)
                {
                    var sum = cost[a] + Move(options[n - 1][a], options[n][b], chords[n - 1].Low, chords[n].Low);
                    if (sum < next[b])
                        (next[b], from[n][b]) = (sum, a);
                }
                next[b] += Alone(options[n][b]);
            }
            cost = next;
        }
        var path = new int[chords.Count][];
        var at = Array.IndexOf(cost, cost.Min());
        for (var n = chords.Count - 1; n >= 0; n--)
        {
            path[n] = options[n][at];
            if (n > 0)
                at = from[n][at];
        }
        return path;
    }

    private static int[][] Voicings(Chord chord)
    {
        var pitches = Enumerable.Range(Lowest, Highest - Lowest + 1).Where(p => chord.Tones.Any(t => (chord.Root + t) % 12 == p % 12)).ToArray();
        var found = new List<int[]>();
        foreach (var a in pitches)
            foreach (var b in pitches.Where(p => p - a is > 1 and <= 9))
                foreach (var c in pitches.Where(p => p - b is > 1 and <= 9))
                    foreach (var d in pitches.Where(p => p - c is > 1 and <= 9))
                        if (chord.Tones.All(t => (chord.Root + t) % 12 is var tone && (a % 12 == tone || b % 12 == tone || c % 12 == tone || d % 12 == tone)))
                            found.Add([a, b, c, d]);
        return found.Count > 0 ? [.. found] : throw new FormatException($"No voicing for chord \"{chord.Name}\"");
    }

    /// <summary>
    /// The cost of a single voicing: far from the middle, too close at the bottom, too wide, or with a minor ninth, which
    /// sounds harsh.
    /// </summary>
    private static double Alone(int[] v) => Math.Abs((v[0] + v[1] + v[2] + v[3]) / 4.0 - 63.5) * 0.6
        + (v[1] - v[0] < 4 && v[0] < 57 ? 2 : 0) + (v[3] - v[0] > 19 ? 2 : 0) + (v.Any(a => v.Contains(a + 13)) ? 8 : 0);

    private static double Move(int[] a, int[] b, int bassA, int bassB)
    {
        double cost = 0;
        for (var i = 0; i < 4; i++)
        {
            var step = Math.Abs(b[i] - a[i]);
            cost += step + (step > 4 ? 3 * (step - 4) : 0);
        }
        return cost + 7 * Parallels([bassA, .. a], [bassB, .. b]);
    }

    /// <summary>The number of pairs of voices that keep a fifth or an octave while they move in the same direction.</summary>
    private static int Parallels(ReadOnlySpan<int> a, ReadOnlySpan<int> b)
    {
        var count = 0;
        for (var i = 0; i < a.Length; i++)
            for (var j = i + 1; j < a.Length; j++)
                if (a[i] != b[i] && (a[j] - a[i]) % 12 is 0 or 7 && (a[j] - a[i]) % 12 == (b[j] - b[i]) % 12 && Math.Sign(b[i] - a[i]) == Math.Sign(b[j] - a[j]))
                    count++;
        return count;
    }
}
