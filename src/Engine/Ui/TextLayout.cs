using System.Globalization;
using System.Text;
using OVMod.Engine.Text;

namespace OVMod.Engine.Ui;

/// <summary>A character and its place in the line. Lengths are in units.</summary>
internal struct TextSpot
{
    public FontFace Face;
    public int Character;

    /// <summary>Index in the text as it was given, codes included.</summary>
    public int Index;
    public float X, Advance;

    /// <summary>The colour that a code gave; null keeps the label's.</summary>
    public Color? Color;
    public int Link;
}

internal struct TextLine
{
    public int First, Count;
    public float Width;
}

/// <summary>How a text is laid out.</summary>
internal record struct TextRules(FontFace Face, float Size, float Tracking, float Width, bool Wrap, int Lines, bool Codes, bool Capitals);

/// <summary>
/// Breaks a text into lines and measures it. Understands the codes [rrggbb], [rrggbbaa] and [-] (back to the colour
/// before), [key=W] (what stands on that key) and [url=address]…[/url]; what is no complete code stays as it is written.
/// </summary>
internal sealed class TextLayout
{
    private const int Ellipsis = '…';

    private TextSpot[] m_spots = [];
    private TextLine[] m_lines = new TextLine[1];
    private readonly List<Color> m_colors = [];
    private readonly List<string> m_links = [];

    public int SpotCount { get; private set; }
    public int LineCount { get; private set; }
    public Span<TextSpot> Spots => m_spots.AsSpan(0, SpotCount);
    public ReadOnlySpan<TextLine> Lines => m_lines.AsSpan(0, LineCount);

    /// <summary>The widest line.</summary>
    public float Width { get; private set; }

    /// <summary>True when something had to be left out or a line is too wide.</summary>
    public bool IsCut { get; private set; }

    public string Link(int number) => number > 0 ? m_links[number - 1] : "";

    public void Set(ReadOnlySpan<char> text, in TextRules rules)
    {
        SpotCount = LineCount = 0;
        IsCut = false;
        m_colors.Clear();
        m_links.Clear();
        Read(rules.Codes ? KeyNames.WithCaps(text) : text, rules);
        Break(rules);
        Width = 0;
        foreach (var line in Lines)
            Width = Math.Max(Width, line.Width);
    }

    /// <summary>Reads characters and codes. <see cref="Break"/> then sets each X.</summary>
    private void Read(ReadOnlySpan<char> text, in TextRules rules)
    {
        if (m_spots.Length < text.Length)
            Array.Resize(ref m_spots, (text.Length + 3) & ~3); // a number may get longer
        var link = 0;
        for (var at = 0; at < text.Length;)
        {
            if (rules.Codes && text[at] == '[' && ReadCode(text, at, ref link) is > 0 and int length)
            {
                at += length;
                continue;
            }
            Rune.DecodeFromUtf16(text[at..], out var rune, out var used);
            var character = (rules.Capitals ? Rune.ToUpperInvariant(rune) : rune).Value;
            if (character != '\r')
                Add(character, at, rules, m_colors.Count > 0 ? m_colors[^1] : null, link);
            at += used;
        }
    }

    private void Add(int character, int index, in TextRules rules, Color? color, int link)
    {
        if (SpotCount == m_spots.Length)
            Array.Resize(ref m_spots, Math.Max(8, SpotCount * 2));
        var face = rules.Face.FaceFor(character);
        m_spots[SpotCount++] = new TextSpot
        {
            Face = face,
            Character = character,
            Index = index,
            Color = color,
            Link = link,
            Advance = character == '\n' ? 0 : face.Advance(character) * rules.Size,
        };
    }

    private int ReadCode(ReadOnlySpan<char> text, int at, ref int link)
    {
        var rest = text[at..];
        if (rest.StartsWith("[-]"))
        {
            if (m_colors.Count > 0)
                m_colors.RemoveAt(m_colors.Count - 1);
            return 3;
        }
        foreach (var digits in (ReadOnlySpan<int>)[6, 8])
        {
            if (rest.Length < digits + 2 || rest[digits + 1] != ']')
                continue;
            if (!uint.TryParse(rest.Slice(1, digits), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out _) || !Color.TryParse(rest.Slice(1, digits), out var color))
                continue;
            m_colors.Add(color);
            return digits + 2;
        }
        if (rest.StartsWith("[/url]"))
        {
            link = 0;
            return 6;
        }
        int end;
        if (!rest.StartsWith("[url=") || (end = rest.IndexOf(']')) < 0)
            return 0;
        m_links.Add(rest[5..end].ToString());
        link = m_links.Count;
        return end + 1;
    }

    private void Break(in TextRules rules)
    {
        // An underestimate by rounding must not break a line that was measured to fit.
        var limit = rules.Width > 0 ? rules.Width + 0.01f : float.MaxValue;
        var first = 0;
        while (true)
        {
            int end = first, lastBreak = -1;
            float x = 0;
            var full = false;
            for (; end < SpotCount && m_spots[end].Character != '\n'; end++)
            {
                ref var spot = ref m_spots[end];
                if (rules.Wrap && x + spot.Advance > limit && spot.Character != ' ' && end > first)
                {
                    full = true;
                    break;
                }
                spot.X = x;
                x += spot.Advance + rules.Tracking;
                if (CanBreakAfter(end))
                    lastBreak = end + 1;
            }
            var next = end + 1; // after the line break
            if (full)
            {
                if (lastBreak > first)
                    end = lastBreak;
                next = end;
                while (next < SpotCount && m_spots[next].Character == ' ')
                    next++;
            }
            var last = rules.Lines > 0 && LineCount + 1 == rules.Lines;
            var more = full || end < SpotCount;
            AddLine(first, end, rules.Tracking);
            if (last && (more || m_lines[LineCount - 1].Width > limit))
            {
                CutLast(limit, rules);
                return;
            }
            if (m_lines[LineCount - 1].Width > limit)
                IsCut = true;
            if (!more)
                return;
            first = next;
        }
    }

    private void AddLine(int first, int end, float tracking)
    {
        while (end > first && m_spots[end - 1].Character == ' ' && end < SpotCount)
            end--; // blanks at a break take no room
        if (LineCount == m_lines.Length)
            Array.Resize(ref m_lines, LineCount * 2);
        m_lines[LineCount++] = new TextLine { First = first, Count = end - first, Width = end > first ? m_spots[end - 1].X + m_spots[end - 1].Advance : 0 };
    }

    private bool CanBreakAfter(int at)
    {
        var c = m_spots[at].Character;
        if (c == ' ' && IsBeforeUnit(at))
            return false;
        if (c is ' ' or '-' or '\u200B' or '/')
            return c != '-' || (at > 0 && m_spots[at - 1].Character != ' ');
        return IsIdeograph(c) || (at + 1 < SpotCount && IsIdeograph(m_spots[at + 1].Character));
    }

    /// <summary>True for the blank between a number and its unit of one letter, as in "10 s", which stay on one line.</summary>
    private bool IsBeforeUnit(int at) =>
        at > 0 && at + 1 < SpotCount && m_spots[at - 1].Character is >= '0' and <= '9' && m_spots[at + 1].Character is >= 'a' and <= 'z'
        && (at + 2 == SpotCount || m_spots[at + 2].Character is not (>= 'a' and <= 'z'));

    // Hangul breaks at blanks, as Latin does.
    private static bool IsIdeograph(int c) => c is >= 0x3040 and <= 0x30FF or >= 0x3400 and <= 0x9FFF;

    /// <summary>Ends the last line with three dots inside the width.</summary>
    private void CutLast(float limit, in TextRules rules)
    {
        IsCut = true;
        ref var line = ref m_lines[LineCount - 1];
        var face = rules.Face.FaceFor(Ellipsis);
        var dots = face.Advance(Ellipsis) * rules.Size;
        var end = line.First + line.Count;
        while (end > line.First && (m_spots[end - 1].X + m_spots[end - 1].Advance + rules.Tracking + dots > limit || m_spots[end - 1].Character is ' ' or ','))
            end--;
        var x = end > line.First ? m_spots[end - 1].X + m_spots[end - 1].Advance + rules.Tracking : 0;
        var before = end > 0 ? m_spots[end - 1] : default;
        SpotCount = end;
        Add(Ellipsis, before.Index, rules, before.Color, before.Link);
        m_spots[end].X = x;
        line = line with { Count = end - line.First + 1, Width = x + dots };
    }
}
