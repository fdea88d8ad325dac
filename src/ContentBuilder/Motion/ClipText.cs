/*
 * Turns the text for one weapon type, together with a text shared between types, into a set of
 * named clips. Read is the only entry and makes five passes over shared fields: the grips, stance
 * and carry pose from the own text, the gaits from the common text, the clips made from those
 * gaits, then the common clips and at last the own ones. Each feeds a pass one line at a time, and
 * a FormatException from a reader is reported with its line number while reading goes on. Later
 * passes use what earlier ones stored, so their order matters.
 */
using System.Globalization;
using System.Numerics;
using OVMod.Engine.Motion;

namespace OVMod.ContentBuilder.Motion;

/// <summary>A text with clips, and the function that takes its errors.</summary>
/// <param name="Report">Takes the file, the line and the error</param>
public sealed record ClipSource(string File, string Text, Action<string, int, string> Report);

/// <summary>
/// Reads key poses from text. A line without indentation names how a weapon is held, the "stance", how the weapon is carried
/// during a run ("carry"), a "gait", or a clip with its length and events. The indented lines below a clip are its key
/// poses: a time, then channels. "chest+" adds to the stance, "stance" returns everything to it, and "clip@time" takes the
/// pose of another clip.
/// </summary>
public sealed class ClipText
{
    private static readonly Channel[] s_channels = Enum.GetValues<Channel>();

    /// <summary>
    /// Filled by name, so a later clip with the same name replaces an earlier one. Poses already
    /// taken from the replaced clip with "clip@time" stay as they were, because they were turned
    /// into keys when their line was read.
    /// </summary>
    private readonly Dictionary<string, ClipScript> m_clips = new(StringComparer.Ordinal);
    private readonly Dictionary<string, Gait> m_gaits = new(StringComparer.Ordinal);
    /// <summary>
    /// Starts from the neutral pose, so channels that no "stance" line names still have values.
    /// Clips refer to this same dictionary as their Stance, so a change after they are read would
    /// reach them too.
    /// </summary>
    private readonly Dictionary<Channel, float[]> m_stance = Channels.Neutral();
    /// <summary>
    /// Holds just the channels that "carry" lines name, unlike the stance.
    /// </summary>
    private readonly Dictionary<Channel, float[]> m_carry = [];
    /// <summary>
    /// Replaced by a changed copy for each line. A clip takes the value that is current when the
    /// clip is made, so the grips have to be read first.
    /// </summary>
    private Hold m_hold;
    private ClipSource m_source = null!;
    private int m_line;

    private ClipText(string name) => m_hold = new Hold { Name = name };

    public Hold Hold => m_hold;

    public IReadOnlyDictionary<string, ClipScript> Clips => m_clips;

    /// <param name="common">Clips and gaits of every weapon type, which are added to the type's stance</param>
    /// <param name="own">The weapon type's stance and clips, which may replace common ones</param>
    public static ClipText Read(string name, ClipSource common, ClipSource own)
    {
        // The hold and stance come first because gaits and clips copy or refer to them. Gait clips
        // come before the written ones, which can then replace them or take poses from them, and
        // the own clips come last so that they win over common ones with the same name.
        var text = new ClipText(name);
        text.Each(own, text.ReadHold);
        text.Each(common, text.ReadGait);
        text.AddGaits();
        text.Each(common, text.ReadClips);
        text.Each(own, text.ReadClips);
        return text;
    }

    private void Each(ClipSource source, Action<string> read)
    {
        m_source = source;
        m_line = 0;
        // Without this, indented lines at the top of a text would add keys to the last clip of the
        // text before it.
        m_current = null;
        foreach (var raw in source.Text.AsSpan().EnumerateLines())
        {
            m_line++;
            var comment = raw.IndexOf('#');
            // Only the end is trimmed, because the readers tell key poses from other lines by the
            // leading white space. What is left has at least one word, so they may use line[0] and
            // words[0] without a check.
            var line = (comment < 0 ? raw : raw[..comment]).TrimEnd();
            if (line.IsEmpty)
                continue;
            // An error ends its own line only. What the line did before the error stays: if the
            // third channel of a key pose is wrong, the first two keeps their keys.
            try
            {
                read(line.ToString());
            }
            catch (FormatException e)
            {
                source.Report(source.File, m_line, e.Message);
            }
        }
    }

    // How a weapon is held

    private void ReadHold(string line)
    {
        var words = Words(line);
        // Indented lines become "", which matches no case. Other unknown words pass without an
        // error, because here they are the heads of clips, which ReadClips reads later.
        switch (char.IsWhiteSpace(line[0]) ? "" : words[0])
        {
            case "right":
                m_hold = m_hold with { ArmedR = true, Right = ReadGrip(words), LevelR = words[^1] == "level" };
                break;
            case "left":
                m_hold = m_hold with { ArmedL = true, Left = ReadGrip(words), LevelL = words[^1] == "level" };
                break;
            case "second":
                m_hold = m_hold with { TwoHanded = true, Second = ReadGrip(words) };
                break;
            case "tip":
                m_hold = m_hold with { Tip = Number(words.ElementAtOrDefault(1)) };
                break;
            case "stance":
                ReadPose(line, m_stance);
                break;
            case "carry":
                ReadPose(line, m_carry);
                break;
        }
    }

    private static Grip ReadGrip(string[] words)
    {
        // Counts the leading word too, as in "right handle 0 .1 .2", which has five words. A word
        // such as "level" may follow.
        if (words.Length < 5)
            throw new FormatException("A grip is \"handle\" or \"stock\" and its place: three numbers");
        var at = new Vector3(Number(words[2]), Number(words[3]), Number(words[4]));
        return words[1] switch
        {
            "handle" => Grip.Handle(at),
            "stock" => Grip.Stock(at),
            _ => throw new FormatException($"\"{words[1]}\" is no grip: \"handle\" lies along the weapon, \"stock\" across"),
        };
    }

    private void ReadPose(string line, Dictionary<Channel, float[]> into)
    {
        foreach (var part in Parts(line[line.IndexOf(' ')..]))
        {
            // ReadValues fills numbers that the line leaves out from the stance as it is at this
            // line. A "carry" line therefore builds on the "stance" lines above it, not on those
            // below.
            var values = ReadValues(part, out var channel);
            into[channel] = values;
        }
    }

    // Gaits

    private void ReadGait(string line)
    {
        var words = Words(line);
        if (char.IsWhiteSpace(line[0]) || words[0] != "gait")
            return;
        // "gait", the name and the pairs make an even count: "gait walk step .8" has four words. A
        // name alone is valid and leaves the defaults of Gait, with a step of 0.
        if (words.Length < 2 || words.Length % 2 != 0)
            throw new FormatException("A gait is a name and pairs of a word and a number");
        var gait = new Gait { Name = words[1] };
        for (var i = 2; i < words.Length; i += 2)
        {
            var x = Number(words[i + 1]);
            gait = words[i] switch
            {
                "step" => gait with { Step = x },
                "beat" => gait with { Beat = x },
                "ground" => gait with { Ground = x },
                "lift" => gait with { Lift = x },
                "heel" => gait with { HeelUp = x },
                "toes" => gait with { ToesUp = x },
                "bob" => gait with { Bob = x },
                "lowest" => gait with { Lowest = x },
                "highest" => gait with { Highest = x },
                "sway" => gait with { Sway = x },
                "yaw" => gait with { Yaw = x },
                "roll" => gait with { Roll = x },
                "lean" => gait with { Lean = x },
                "nod" => gait with { Nod = x },
                "crouch" => gait with { Crouch = x },
                "narrow" => gait with { Narrow = x },
                "arms" => gait with { ArmSwing = x },
                _ => throw new FormatException($"A gait knows no \"{words[i]}\""),
            };
        }
        // Stored after the last pair, so a line with an error adds no gait.
        m_gaits[gait.Name] = gait;
    }

    /// <summary>Adds the gaits in four directions. A run uses the pose for carrying the weapon, and a gait without steps turns in place.</summary>
    private void AddGaits()
    {
        // A copy of the dictionary, so that the carry pose replaces channels here without changing
        // the stance of the other clips.
        var atSpeed = new Dictionary<Channel, float[]>(m_stance);
        foreach (var (channel, values) in m_carry)
            atSpeed[channel] = values;
        foreach (var gait in m_gaits.Values)
        {
            // A gait "walk" with steps becomes walk_f, walk_r, walk_b and walk_l, at 0, 90, 180
            // and 270 degrees to the right. A gait without steps becomes one clip under its plain
            // name.
            if (gait.Step == 0)
                Add("", 0, m_stance);
            else
                foreach (var (ending, direction) in new[] { ("_f", 0f), ("_r", 90f), ("_b", 180f), ("_l", 270f) })
                    Add(ending, direction, gait.Name == "run" ? atSpeed : m_stance);

            // These clips get no keys, so their channels fall back to the stance, and their length
            // comes from the gait's cycle for a body. For the same reason, "walk_f@.2" in a key
            // pose gives the stance and not a moment of the walk.
            void Add(string ending, float direction, Dictionary<Channel, float[]> stance) => m_clips[gait.Name + ending] = new ClipScript
            {
                Name = gait.Name + ending,
                Hold = m_hold,
                Stance = stance,
                Gait = gait,
                Direction = direction,
                Loop = true,
            };
        }
    }

    // Clips

    private ClipScript? m_current;

    /// <summary>
    /// Reads heads and key poses. The words that other passes handle are skipped here, so they
    /// cannot serve as names of clips.
    /// </summary>
    private void ReadClips(string line)
    {
        if (char.IsWhiteSpace(line[0]))
        {
            if (m_current != null)
                ReadKey(m_current, line.Trim());
            else
                throw new FormatException("A key pose without a clip");
            return;
        }
        // Cleared before the head is read, so that the key poses below a wrong head are reported
        // instead of going to the clip above it.
        m_current = null;
        if (Words(line)[0] is not ("right" or "left" or "second" or "tip" or "stance" or "carry" or "gait"))
            ReadHead(line);
    }

    /// <summary>
    /// Reads a head such as "slash .8 cut | strike .3 | chain .5": a name, a length in seconds and
    /// flags, then events between bars.
    /// </summary>
    private void ReadHead(string line)
    {
        var parts = line.Split('|');
        var words = Words(parts[0]);
        var clip = new ClipScript
        {
            Name = words[0],
            Hold = m_hold,
            Stance = m_stance,
            Length = Number(words.ElementAtOrDefault(1)),
            Loop = words.Contains("loop"),
            Additive = words.Contains("add"),
            Cut = words.Contains("cut"),
        };
        if (words.Skip(2).FirstOrDefault(word => word is not ("loop" or "add" or "cut")) is { } unknown)
            throw new FormatException($"A clip knows no \"{unknown}\"");
        if (clip.Length <= 0)
            throw new FormatException("A clip needs a length in seconds");
        // A key at 0 for every channel makes the clip start in the stance, and gives later keys
        // something to move from.
        foreach (var channel in s_channels)
            clip.Key(channel, 0, m_stance[channel]);
        // Done before the events are read, so a wrong event costs the events from there on but not
        // the clip, and its key poses still find it.
        m_clips[clip.Name] = m_current = clip;
        foreach (var part in parts.Skip(1))
            ReadEvent(clip, Words(part));
    }

    /// <summary>Reads an event of a clip. A word that begins with a capital letter is the name of the function to call.</summary>
    private static void ReadEvent(ClipScript clip, string[] words)
    {
        if (words.Length < 2)
            throw new FormatException("An event is a word and its time");
        var time = Time(1);
        // Numbers the magazine events by their order in the head, not by time: the first passes 0
        // and the second 1. Events that name this function directly count as well.
        var magazines = clip.Events.Count(e => e.Function == "AEventSoundFXSignal");
        switch (words[0])
        {
            case "strike":
                clip.Events.Add(ClipEvent.OfText(time, "OnRecvEvent", "TRIGGER"));
                break;
            case "chain":
                clip.Chain = time;
                break;
            case "move":
                // Both times are already rounded, so two times that fall on the same frame are
                // refused as well. ClipScript divides by the difference when it works out how far
                // the mech has moved.
                if (Time(2) <= time)
                    throw new FormatException("A push is its start, its end and its way in legs");
                clip.Pushes.Add(new Push(time, Time(2), Number(words.ElementAtOrDefault(3))));
                break;
            case "shake":
                clip.Events.Add(ClipEvent.OfFloat(time, "CameraShake", words.Length > 2 ? Number(words[2]) : .25f));
                break;
            case "boost":
                // Passes a duration, not an end: "boost .2 .5" gives about .3, depending on the
                // rounding.
                clip.Events.Add(ClipEvent.OfFloat(time, "BoosterControl", Time(2) - time));
                break;
            case "magazine":
                clip.Events.Add(ClipEvent.OfInt(time, "AEventSoundFXSignal", magazines));
                break;
            case "effect":
                clip.Events.Add(ClipEvent.OfText(time, "PlayEffect", words.ElementAtOrDefault(2) ?? throw new FormatException("Which effect?")));
                break;
            default:
                if (!char.IsUpper(words[0][0]))
                    throw new FormatException($"\"{words[0]}\" is no event");
                // The third word decides the type of the argument: none, a sound if it has a
                // colon, then int, float or text. Int is tried before float, which would also
                // accept whole numbers, so "2" is an int and "2.0" a float.
                clip.Events.Add(words.Length < 3 ? new ClipEvent(time, words[0])
                    : words[2].Contains(':') ? new ClipEvent(time, words[0], ClipArgument.Sound, words[2])
                    : int.TryParse(words[2], CultureInfo.InvariantCulture, out var whole) ? ClipEvent.OfInt(time, words[0], whole)
                    : float.TryParse(words[2], CultureInfo.InvariantCulture, out var number) ? ClipEvent.OfFloat(time, words[0], number)
                    : ClipEvent.OfText(time, words[0], words[2]));
                break;
        }

        // Rounded to a frame, so that feet and movement agree.
        float Time(int word)
        {
            var t = Number(words.ElementAtOrDefault(word));
            // The range is checked before rounding, with a small tolerance for a time at the very
            // end. Number has already refused a missing word, so words[word] exists in the
            // message.
            return t >= 0 && t <= clip.Length + 1e-4f ? MathF.Round(t * ClipBaker.FrameRate) / ClipBaker.FrameRate
                : throw new FormatException($"{words[word]} s lies outside of the clip");
        }
    }

    /// <summary>
    /// Reads a line such as ".4! chest+ 10, head 5". The "!" marks each key of the line as a hit.
    /// Unlike the times of events, this time is not rounded to a frame.
    /// </summary>
    private void ReadKey(ClipScript clip, string line)
    {
        var blank = line.IndexOf(' ');
        var first = blank < 0 ? line : line[..blank];
        var hit = first.EndsWith('!');
        var time = Number(first.TrimEnd('!'));
        if (time < 0 || time > clip.Length + 1e-4f)
            throw new FormatException($"{first} s lies outside of the clip");
        foreach (var part in Parts(line[first.Length..]))
        {
            if (part == "stance")
                foreach (var channel in s_channels)
                    clip.Key(channel, time, m_stance[channel], hit);
            else if (part == "carry")
                foreach (var (channel, values) in m_carry)
                    clip.Key(channel, time, values, hit);
            else if (part.Split('@') is [var name, var moment])
            {
                // Finds only clips read so far, so a clip must stand below those it borrows from.
                // The new clip has already taken its name, so it cannot borrow from the one it
                // replaces either.
                if (!m_clips.TryGetValue(name, out var other) || other == clip)
                    throw new FormatException($"No clip \"{name}\" before this one");
                foreach (var channel in s_channels)
                    clip.Key(channel, time, other.KeyAt(channel, Number(moment)), hit);
            }
            else
            {
                var values = ReadValues(part, out var channel);
                clip.Key(channel, time, values, hit);
            }
        }
    }

    private float[] ReadValues(string part, out Channel channel)
    {
        var words = Words(part);
        var add = words[0].EndsWith('+');
        if (!Channels.TryParse(words[0].TrimEnd('+'), out channel))
            throw new FormatException($"\"{words[0]}\" is nothing that a pose can set");
        if (words.Length < 2 || words.Length - 1 > channel.Size())
            throw new FormatException($"\"{words[0]}\" takes 1 to {channel.Size()} numbers");
        var stance = m_stance[channel];
        // A copy, because the stance's array is shared with clips. With a stance of 5, 0, 0,
        // "chest 10" gives 10, 0, 0 and "chest+ 10" gives 15, 0, 0.
        float[] values = [.. stance];
        // With 0 for time and height, ClipScript works both out from the length of the step.
        if (channel.IsFoot())
            values.AsSpan(3).Clear(); // time, height and pitch belong to the last step only
        for (var i = 1; i < words.Length; i++)
            values[i - 1] = Number(words[i]) + (add ? stance[i - 1] : 0);
        return values;
    }

    private static string[] Words(string line) => line.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);

    private static string[] Parts(string line) => line.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);

    /// <summary>
    /// Refuses NaN, which would slip through range checks made with &lt; and &gt;, and infinity.
    /// The invariant culture keeps "." as the decimal point on every system.
    /// </summary>
    private static float Number(string? word)
        => float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && float.IsFinite(number)
            ? number : throw new FormatException(word == null ? "A number is missing" : $"\"{word}\" is no number");
}
