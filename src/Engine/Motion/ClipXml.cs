/*
 * Turns the XML text of one clip into a CurveClip. Read parses the text and hands the root to a
 * Reader, which checks the root's attributes, makes a curve or an event from each child and then
 * settles the length. The reader keeps the element at work in m_at: its helpers take attributes
 * from there and Fault takes the line number, so m_at must be set before they are called. Broken
 * XML and failed checks both surface as a ClipException with file and line.
 */
using System.Globalization;
using System.Xml;
using System.Xml.Linq;

namespace OVMod.Engine.Motion;

/// <summary>A mistake in a clip's text.</summary>
public sealed class ClipException(string file, int line, string message) : Exception($"{file}:{line}: {message}")
{
    public string File { get; } = file;
    public int Line { get; } = line;
    /// <summary>
    /// The bare message, without the file and line that Message puts before it.
    /// </summary>
    public string Reason { get; } = message;
}

/// <summary>
/// Reads a hand-written clip: elements move, turn, scale and value hold the keys of a part, call is an event. A key is
/// a time, its numbers and perhaps the name of an easing curve for the way to it:
/// <c>&lt;move part="door/left" keys="0: 0,0,0; .8: -1.2,0,0 easeOutBack"/&gt;</c>
/// </summary>
public static class ClipXml
{
    public static CurveClip Read(string name, string file, string text)
    {
        XElement root;
        try
        {
            root = XDocument.Parse(text, LoadOptions.SetLineInfo).Root!;
        }
        catch (XmlException e)
        {
            throw new ClipException(file, e.LineNumber, e.Message);
        }
        return new Reader(file).Clip(name, root);
    }

    private sealed class Reader(string file)
    {
        private XElement m_at = null!;

        public CurveClip Clip(string name, XElement root)
        {
            m_at = root;
            if (root.Name != "clip")
                throw Fault($"<{root.Name}> where <clip> belongs");
            Know("length", "wrap", "additive", "rate");
            float length = root.Attribute("length") is { } own ? Number(own.Value) : 0, rate = root.Attribute("rate") is { } r ? Number(r.Value) : 30;
            var wrapName = root.Attribute("wrap")?.Value ?? "once";
            // Default is refused because ClipState reads it as "use the clip's own wrap", so the
            // clip must name a real one.
            if (!Enum.TryParse(wrapName, true, out WrapMode wrap) || wrap == WrapMode.Default)
                throw Fault($"wrap=\"{wrapName}\" is none of once, loop, hold");
            var additive = root.Attribute("additive")?.Value == "true";

            var curves = new List<Curve>();
            var events = new List<ClipEvent>();
            foreach (var element in root.Elements())
            {
                m_at = element;
                if (element.Name == "call")
                    events.Add(Event());
                else
                    curves.Add(Curve());
            }
            // DefaultIfEmpty gives 0 for a clip without curves or without events, where Max would
            // throw.
            var last = Math.Max(curves.Select(c => c.Keys[c.Keys.Count - 1].Time).DefaultIfEmpty().Max(), events.Select(e => e.Time).DefaultIfEmpty().Max());
            // The loop left m_at on the last child; faults about the length belong to the root's
            // line.
            m_at = root;
            // A missing length and length="0" are the same here: with the last key at .8 and a
            // call at 1.2, the clip lasts 1.2 s.
            if (length == 0)
                length = last;
            if (length <= 0)
                throw Fault("a clip needs a length or keys");
            // The margin forgives rounding: in a clip of .8 s a key at .80005 passes, one at .801
            // does not.
            if (last > length + 1e-4f)
                throw Fault($"keys go on to {last.ToString(CultureInfo.InvariantCulture)} s");
            return new CurveClip(curves) { Name = name, Length = length, Wrap = wrap, Additive = additive, FrameRate = rate, Events = events };
        }

        private Curve Curve()
        {
            if (!Enum.TryParse(m_at.Name.LocalName, true, out CurveKind kind))
                throw Fault($"a clip knows no <{m_at.Name}>");
            Know(kind == CurveKind.Value ? ["part", "of", "keys"] : ["part", "keys", "relative"]);
            var member = m_at.Attribute("of")?.Value ?? "";
            if (kind == CurveKind.Value && member != "active" && !member.Contains('.'))
                throw Fault("a value needs of=\"Component.member\" or of=\"active\"");
            var track = new KeyTrack();
            var size = 0;
            foreach (var key in Required("keys").Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
            {
                var parsed = Key(key, kind);
                // CurveClip sizes its pose by the first key, so all keys of a curve need the same
                // count. A size of 0 means that no key has been read yet.
                if (size != 0 && parsed.Values.Length != size)
                    throw Fault($"\"{key}\" has not as many numbers as the keys before it");
                size = parsed.Values.Length;
                track.Add(parsed);
            }
            if (track.Count == 0)
                throw Fault("a curve without keys");
            return new Curve(m_at.Attribute("part")?.Value ?? "", kind, member, m_at.Attribute("relative")?.Value == "true", track);
        }

        private PoseKey Key(string text, CurveKind kind)
        {
            var colon = text.IndexOf(':');
            if (colon < 0)
                throw Fault($"\"{text}\" is no key: a time, a colon and numbers");
            var words = text[(colon + 1)..].Split([',', ' ', '\n', '\r', '\t'], StringSplitOptions.RemoveEmptyEntries);
            Func<float, float>? ease = null;
            // A lone word is never taken as a curve name; it goes on to Number and fails there.
            if (words.Length > 1 && char.IsLetter(words[^1][0]))
            {
                ease = words[^1] == "jump" ? static u => u < 1 ? 0 : 1 : Curves.Has(words[^1]) ? Curves.Get(words[^1]) : throw Fault($"no curve \"{words[^1]}\"");
                words = words[..^1];
            }
            float[] values = [.. words.Select(Number)];
            // One number scales evenly: "1: 2" becomes 2, 2, 2, and may stand beside keys with
            // three numbers.
            if (kind == CurveKind.Scale && values.Length == 1)
                values = [values[0], values[0], values[0]];
            // Four is also the size of the buffer into which CurveClip.Sample reads a key.
            if (values.Length is 0 or > 4 || kind != CurveKind.Value && values.Length != 3)
                throw Fault($"\"{text}\" has not the right count of numbers");
            var time = text[..colon].Trim();
            // The mark is cut off before parsing: "1.5!" gives 1.5 and true.
            return new PoseKey(Number(time.TrimEnd('!')), values, time.EndsWith('!'), ease);
        }

        private ClipEvent Event()
        {
            // An event carries one argument at most: the first found of text, sound, float and
            // int.
            Know("at", "do", "text", "float", "int", "sound");
            var time = Number(Required("at"));
            var function = Required("do");
            if (m_at.Attribute("text") is { } text)
                return ClipEvent.OfText(time, function, text.Value);
            if (m_at.Attribute("sound") is { } sound)
                return new ClipEvent(time, function, ClipArgument.Sound, sound.Value);
            if (m_at.Attribute("float") is { } number)
                return ClipEvent.OfFloat(time, function, Number(number.Value));
            // The cast cuts off fractions: 2.9 becomes 2.
            if (m_at.Attribute("int") is { } whole)
                return ClipEvent.OfInt(time, function, (int)Number(whole.Value));
            return new ClipEvent(time, function);
        }

        private void Know(params string[] names)
        {
            foreach (var attribute in m_at.Attributes())
                if (!names.Contains(attribute.Name.LocalName))
                    throw Fault($"<{m_at.Name}> knows no {attribute.Name}; it has {string.Join(", ", names)}");
        }

        /// <summary>
        /// Only a missing attribute fails; keys="" passes and is caught by the count of keys.
        /// </summary>
        private string Required(string name) => m_at.Attribute(name)?.Value ?? throw Fault($"<{m_at.Name}> needs {name}");

        /// <summary>
        /// Refuses NaN, which would slip through the comparisons that check the length.
        /// </summary>
        private float Number(string word) => float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && float.IsFinite(number)
            ? number : throw Fault($"\"{word}\" is no number");

        private ClipException Fault(string message) => new(file, ((IXmlLineInfo)m_at).LineNumber, message);
    }
}
