/*
 * Turns the text of a score into a Score in three passes. ReadLine collects settings, tracks and
 * parts and keeps the bars as text. WriteChords then walks the form, counts its bars and solves
 * the voices of the chords, and WriteNotes walks it again to write the notes, which need those
 * chords. A track must stand before the lines that use it, and a part before the form or part that
 * names it. m_lineNumber follows the line in work, so that Read can report it in a ScoreException.
 */
using System.Globalization;

namespace OVMod.ContentBuilder.Sound.Music;

/// <summary>Reads a score from its text. The format is described in content/sounds/README.md.</summary>
internal sealed class ScoreReader
{
    private static readonly string[] s_settings = ["hall", "echo", "pan", "spread", "low", "air", "duck", "octave", "layer", "ends"];

    /// <summary>
    /// From and To are the volume in dB at the start and the end of the part. Number brings the
    /// line back into error messages when a later pass reads Text.
    /// </summary>
    private sealed record Line(int Number, double From, double To, string Text);

    private sealed record Part(int Bars, Dictionary<string, Line> Lines);

    private readonly Score m_score = new();
    private readonly Dictionary<string, Part> m_parts = [];
    private Part? m_open;
    private Part[] m_form = [];
    private int m_lineNumber;

    public static Score Read(string text)
    {
        var reader = new ScoreReader();
        try
        {
            foreach (var line in text.Split('\n'))
            {
                reader.m_lineNumber++;
                reader.ReadLine(line.Split("//")[0].Trim());
            }
            reader.WriteChords();
            reader.WriteNotes();
            return reader.m_score;
        }
        catch (Exception e) when (e is FormatException or IndexOutOfRangeException)
        {
            // Missing words are not checked one by one: an index past the end of the words lands
            // here.
            throw new ScoreException(reader.m_lineNumber, e is FormatException ? e.Message : "Something is missing in this line");
        }
    }

    private void ReadLine(string line)
    {
        var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 0)
            return;
        switch (words[0])
        {
            case "tempo":
                m_score.Tempo = Number(words[1]);
                break;
            case "metre":
                m_score.Metre = (int)Number(words[1]);
                break;
            case "tail":
                m_score.Tail = Number(words[1]);
                break;
            case "form":
                // The form holds the Part objects themselves, so lines that are still added to the
                // open part count as well.
                m_form = [.. words[1..].Select(Find)];
                break;
            case "track":
                ReadTrack(words);
                break;
            case "part":
                // A fifth word names a part whose lines are copied into a new dictionary, so
                // replacing a line here leaves the other part as it was.
                m_parts[words[1]] = m_open = new((int)Number(words[2]), words.Length > 4 ? new(Find(words[4]).Lines) : []);
                break;
            default:
                if (m_open == null || words[0] is not ("chords" or "all") && m_score.Tracks.All(t => t.Name != words[0]))
                    throw new FormatException($"There is no track \"{words[0]}\"");
                ReadBars(m_open, words, line);
                break;
        }
    }

    private void ReadTrack(string[] words)
    {
        if (!Drums.Has(words[2]) && !Orchestra.Players.ContainsKey(words[2]))
            throw new FormatException($"There is no instrument \"{words[2]}\"");
        var settings = new Dictionary<string, double>();
        // Names and values come in pairs. A name without a value runs past the end and is reported
        // by Read; a repeated name keeps its last value.
        for (var n = 4; n < words.Length; n += 2)
            settings[s_settings.Contains(words[n]) ? words[n] : throw new FormatException($"There is no setting \"{words[n]}\"")] = Number(words[n + 1]);
        m_score.Tracks.Add(new(words[1], words[2], Number(words[3]), settings, []));
    }

    private void ReadBars(Part part, string[] words, string line)
    {
        var text = line[words[0].Length..].Trim();
        double from = 0, to = 0;
        // "-6>0dB" rises from -6 to 0 dB over the part. "-3dB" splits into a single piece, which
        // is both first and last, so the volume stays constant.
        if (words.Length > 1 && words[1].EndsWith("dB", StringComparison.Ordinal))
        {
            var levels = words[1][..^2].Split('>');
            (from, to) = (Number(levels[0]), Number(levels[^1]));
            text = text[words[1].Length..].Trim();
        }
        // A second line for the same name replaces the first, which is how a copied part is
        // varied.
        part.Lines[words[0]] = new(m_lineNumber, from, to, text);
    }

    private Part Find(string name) => m_parts.GetValueOrDefault(name) ?? throw new FormatException($"There is no part \"{name}\"");

    private static double Number(string word) => double.TryParse(word, CultureInfo.InvariantCulture, out var number) ? number : throw new FormatException($"\"{word}\" is no number");

    private void WriteChords()
    {
        var chords = new List<(double Beat, double Beats, Chord Chord)>();
        foreach (var part in m_form)
        {
            if (!part.Lines.TryGetValue("chords", out var line))
                throw new FormatException("A part has no chords");
            m_lineNumber = line.Number;
            var bars = line.Text.Split('|');
            for (var bar = 0; bar < part.Bars; bar++)
            {
                // Written bars repeat until the part is full: two bars in a part of eight are
                // played four times. The chords of a bar share it equally, so two chords in a
                // metre of 4 get 2 beats each.
                var names = bars[bar % bars.Length].Split(' ', StringSplitOptions.RemoveEmptyEntries);
                var beats = (double)m_score.Metre / names.Length;
                for (var n = 0; n < names.Length; n++)
                    chords.Add(((m_score.Bars + bar) * m_score.Metre + n * beats, beats, Chord.Parse(names[n])));
            }
            // Raised only after the loop, which uses Bars as the number of bars before this part.
            m_score.Bars += part.Bars;
        }
        if (chords.Count == 0)
            throw new FormatException("The form is empty");
        // The chords of the whole form are solved together, so the voices also lead from one part
        // into the next.
        var voices = VoiceLeading.Solve([.. chords.Select(c => c.Chord)], m_score.Ring);
        m_score.Chords.AddRange(chords.Select((c, n) => new HeldChord(c.Beat, c.Beats, c.Chord, voices[n])));
    }

    private void WriteNotes()
    {
        var start = 0;
        foreach (var part in m_form)
        {
            var all = part.Lines.GetValueOrDefault("all");
            foreach (var track in m_score.Tracks)
            {
                if (!part.Lines.TryGetValue(track.Name, out var line) || line.Text == "off")
                    continue;
                m_lineNumber = line.Number;
                // Notes from here on belong to this part; the volume below must not touch those of
                // earlier parts.
                var first = track.Notes.Count;
                if (line.Text == "hold")
                    Hold(track, start, part.Bars);
                else
                    Write(track, line.Text, start, part.Bars);
                double from = line.From + (all?.From ?? 0), to = line.To + (all?.To ?? 0);
                for (var n = first; n < track.Notes.Count; n++)
                {
                    var note = track.Notes[n];
                    // The bracket counts bars since the start of the part. In 8 bars from -6 to 0
                    // dB, a note at the start of the fifth bar gets -3 dB.
                    var db = from + (to - from) * (note.Beat / m_score.Metre - start) / part.Bars;
                    // The strength follows the volume more weakly: -6 dB multiplies it by about
                    // 0.76. It can pass 1 here, and Studio limits it when it plays the note.
                    track.Notes[n] = note with { Level = Mono.Db(db), Strength = note.Strength * Math.Pow(10, db / 50) };
                }
            }
            start += part.Bars;
        }
    }

    /// <summary>Extends the notes of a track as long as the following chords contain them.</summary>
    private void Hold(Track track, int start, int bars)
    {
        // Only chords that begin in this part count, so a held note is struck again in the next
        // one.
        var chords = m_score.Chords.Where(c => c.Beat >= start * m_score.Metre && c.Beat < (start + bars) * m_score.Metre).ToArray();
        for (var voice = 0; voice < 4; voice++)
            for (var n = 0; n < chords.Length; n++)
            {
                var (beat, beats, pitch) = (chords[n].Beat, chords[n].Beats, chords[n].Voices[voice]);
                // Moving n past the merged chords keeps them from being struck again. With one
                // chord per bar of 4 beats, the pitches 60, 60, 62 become notes of 8 and 4 beats.
                // No chord is added once a note has reached four bars.
                while (n + 1 < chords.Length && chords[n + 1].Voices[voice] == pitch && beats < 4 * m_score.Metre)
                    beats += chords[++n].Beats;
                track.Notes.Add(new(beat, beats, pitch, 0.8, 1, voice));
            }
    }

    private void Write(Track track, string text, int start, int bars)
    {
        // After "=", each visible character is a step; otherwise spaces separate the steps.
        var steps = text.StartsWith('=');
        var written = text.TrimStart('=').Split('|');
        // Positions in track.Notes of the notes struck last. The list outlives the bar, so a "-"
        // at the start of a bar extends notes from the bar before.
        var sounding = new List<int>();
        for (var bar = 0; bar < bars; bar++)
        {
            var body = written[bar % written.Length];
            var words = steps ? [.. body.Where(c => c > ' ').Select(c => c.ToString())] : body.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            // A step must be a whole number of 1/48 beats. In a metre of 4, 12 steps fit because
            // 192 % 12 is 0, but 5 do not. The test for zero comes first, because the remainder
            // would fail on it.
            if (words.Length == 0 || 48 * m_score.Metre % words.Length != 0)
                throw new FormatException($"{words.Length} steps do not fit a bar: {body}");
            for (var n = 0; n < words.Length; n++)
            {
                var beats = (double)m_score.Metre / words.Length;
                var beat = (start + bar) * m_score.Metre + n * beats;
                if (words[n] == "-")
                {
                    // "1 - - ." in a metre of 4 is one note of 3 beats and a rest. After a rest
                    // the list is empty, so "-" prolongs the silence.
                    foreach (var i in sounding)
                        track.Notes[i] = track.Notes[i] with { Beats = track.Notes[i].Beats + beats };
                    continue;
                }
                sounding.Clear();
                if (words[n] == ".")
                    continue;
                var strength = Accent(beat) + (words[n].EndsWith('!') ? 0.2 : words[n].EndsWith('?') ? -0.25 : 0);
                // Must come after the accent, because the signs X, x and o replace the strength,
                // including the effect of "!" and "?".
                var pitches = Pitches(words[n].TrimEnd('!', '?'), beat, ref strength);
                for (var voice = 0; voice < pitches.Length; voice++)
                {
                    sounding.Add(track.Notes.Count);
                    track.Notes.Add(new(beat, beats, pitches[voice], Math.Min(1, strength), 1, voice));
                }
            }
        }
    }

    private double Accent(double beat)
    {
        // In a metre of 4, beat 6.5 is 2.5 within its bar, halfway between two beats, and gets
        // 0.72.
        var inBar = beat % m_score.Metre;
        return inBar < 0.01 ? 0.9 : inBar % 1 < 0.01 ? 0.8 : Math.Abs(inBar % 1 - 0.5) < 0.01 ? 0.72 : 0.64;
    }

    private int[] Pitches(string word, double beat, ref double strength)
    {
        if (word.Length != 1)
            return [.. word.Split('+').Select(Pitch.Number)];
        // The chords are in order of time, so the last one that has begun is the one that sounds.
        // The small margin absorbs rounding in beats that are sums of fractions.
        var chord = m_score.Chords.Last(c => c.Beat <= beat + 1e-6);
        switch (word[0])
        {
            // Drum strokes have pitch 0, which leaves their strength alone, because Studio.Drum
            // compares the pitch with a middle of 0.
            case 'X':
                strength = 1;
                return [0];
            case 'x':
                strength = 0.7;
                return [0];
            case 'o':
                strength = 0.42;
                return [0];
            case 'R':
                return [chord.Chord.Low];
            case 'V':
                return [chord.Chord.Fifth];
            case 'O':
                return [chord.Chord.Low + 12];
            case '*':
                return chord.Voices;
            // Digits 1 to 4 are the voices from below, and 5 to 8 the same an octave higher: 6
            // gives 5 % 4 = 1, the second voice, plus 12.
            case >= '1' and <= '8':
                return [chord.Voices[(word[0] - '1') % 4] + 12 * ((word[0] - '1') / 4)];
            default:
                throw new FormatException($"Unknown sign \"{word}\"");
        }
    }
}
