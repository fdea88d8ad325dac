namespace OVMod.ContentBuilder.Sound.Music;

/// <summary>
/// Plays and mixes a score. All tracks are first brought to the same measured loudness. After that, the number in a track's
/// line alone decides how loud it is compared to the others.
/// </summary>
internal sealed class Studio
{
    private const double TrackLoudness = -20, MusicLoudness = -16;

    private readonly Score m_score;
    private readonly int m_beat, m_length;

    private Studio(Score score)
    {
        m_score = score;
        m_beat = (int)Math.Round(Mono.Rate * 60 / m_score.Tempo);
        m_length = m_beat * m_score.Metre * m_score.Bars + (int)((m_score.Tail ?? 0) * Mono.Rate);
    }

    /// <summary>Records each layer of the score ("layer 2" on a track). The layers have the same length and are mastered together.</summary>
    public static Stereo[] Record(Score score)
    {
        var studio = new Studio(score);
        var mixes = Enumerable.Range(1, score.Layers).Select(studio.Mix).ToArray();
        Mastering.Finish(mixes, MusicLoudness);
        return mixes;
    }

    private Stereo Mix(int layer)
    {
        using Stereo hall = Empty(), echo = Empty();
        var mix = Empty();
        // Only four tracks at a time, because a track of 80 s needs 30 MB.
        foreach (var tracks in m_score.Tracks.Where(track => track.Layer == layer).Chunk(4))
            foreach (var (track, sound) in tracks.AsParallel().AsOrdered().Select(track => (track, Perform(track))).ToArray())
            {
                mix.Add(sound);
                if (track.Settings.TryGetValue("hall", out var db))
                    hall.Add(sound, db);
                if (track.Settings.TryGetValue("echo", out db))
                    echo.Add(sound, db);
                sound.Dispose();
            }
        Repeat(echo);
        mix.Add(echo);
        hall.Add(echo, -8);
        var room = new Reverb(2.8, 4200, 0.028, m_score.Ring ? (double)m_length / Mono.Rate : 0, 1.25);
        mix.Add(hall.Through(room.Next));
        return mix.LowCut(28).Widen(4);
    }

    private Stereo Empty() => new(m_length, m_score.Ring);

    private Stereo Perform(Track track)
    {
        var s = Empty();
        var random = new Noise(track.Name.Sum(c => c * 31));
        if (Drums.Has(track.Instrument))
            Drum(track, s, ref random);
        else
            Play(track, s, ref random);
        if (track["low"] > 0)
            s.LowCut(track["low"]);
        if (track["air"] != 0)
            s.Tilt(3500, track["air"]);
        if (track["duck"] > 0)
            Duck(s, track["duck"]);
        return s.Gain(TrackLoudness + track.Db - Loudness.Of(s));
    }

    private void Play(Track track, Stereo into, ref Noise random)
    {
        var instrument = Orchestra.Players[track.Instrument];
        var middle = track.Notes.Count > 0 ? track.Notes.Average(n => n.Pitch) : 0;
        for (var n = 0; n < track.Notes.Count; n++)
        {
            var note = track.Notes[n];
            var start = Start(note, 0.005, ref random);
            using var sound = instrument.Play(new(
                Pitch.Hertz(note.Pitch + 12 * track["octave"]),
                note.Beats * m_beat / Mono.Rate,
                Strength(note, middle, ref random),
                n * 7 + note.Pitch));
            // The voices of a chord are spread between left and right, the low ones near the centre.
            var pan = track["pan"] + track["spread"] * new[] { -0.2, 0.55, -0.6, 0.3 }[note.Voice % 4];
            into.Add(sound, start, Left(note.Level, pan), Right(note.Level, pan));
        }
    }

    private void Drum(Track track, Stereo into, ref Noise random)
    {
        for (var n = 0; n < track.Notes.Count; n++)
        {
            var note = track.Notes[n];
            var start = Start(note, 0.002, ref random);
            var strength = Strength(note, 0, ref random);
            var hit = Drums.Get(track.Instrument, strength, n);
            if (track["ends"] > 0)
                start -= hit.Length; // a swell ends on its beat
            double pan = track["pan"] + random.Range(-0.08, 0.08), level = note.Level * (0.5 + 0.5 * strength);
            into.Add(hit, start, Left(level, pan), Right(level, pan));
        }
    }

    /// <summary>The start of a note in samples, slightly off the beat as a human would play it.</summary>
    private int Start(Note note, double loose, ref Noise random)
    {
        var start = (int)(note.Beat * m_beat + random.Range(-loose, loose) * Mono.Rate);
        return m_score.Ring ? start : Math.Max(0, start);
    }

    /// <summary>The strength of a note. High notes of a phrase are louder.</summary>
    private static double Strength(Note note, double middle, ref Noise random) =>
        Math.Clamp(note.Strength + (note.Pitch - middle) * 0.012 + random.Range(-0.05, 0.05), 0.05, 1);

    private static float Left(double level, double pan) => (float)(level * (1 - Math.Max(0, pan)));
    private static float Right(double level, double pan) => (float)(level * (1 + Math.Min(0, pan)));

    /// <summary>Lowers the volume at each kick drum by up to `db`, for a quarter of a second.</summary>
    private void Duck(Stereo s, double db)
    {
        const int ahead = 240;
        var gain = new float[s.Length];
        Array.Fill(gain, 1);
        foreach (var kick in m_score.Tracks.FirstOrDefault(t => t.Name == "kick")?.Notes ?? [])
            for (var k = 0; k < Mono.Rate / 3; k++)
            {
                var i = (int)(kick.Beat * m_beat) + k - ahead;
                if (s.Ring)
                    i = (i + s.Length) % s.Length;
                if (i < 0 || i >= s.Length)
                    continue;
                var dip = kick.Strength * (k < ahead ? (double)k / ahead : Math.Exp(-(k - ahead) / (0.075 * Mono.Rate)));
                gain[i] = Math.Min(gain[i], Mono.Db(-db * dip));
            }
        s.Gain(gain);
    }

    /// <summary>Adds an echo after three eighths of a bar. It changes sides and gets darker.</summary>
    private void Repeat(Stereo s)
    {
        float[] left = new float[m_beat * 3 / 4], right = new float[m_beat * 3 / 4];
        OnePole lowL = new(2800), lowR = new(2800), cutL = new(220), cutR = new(220);
        var at = 0;
        s.Through((l, r) =>
        {
            var (a, b) = (left[at], right[at]);
            left[at] = cutL.High(lowL.Low(l + 0.42f * b));
            right[at] = cutR.High(lowR.Low(r * 0.3f + 0.42f * a));
            if (++at == left.Length)
                at = 0;
            return (a, b);
        });
    }
}
