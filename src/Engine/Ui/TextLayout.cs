using System.Globalization;
using System.Text;
using OVMod.Engine.Text;

namespace OVMod.Engine.Ui;

/// <summary>A character in its place: from the line's start, in units.</summary>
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

/// <summary>What the text shall fit into.</summary>
internal record struct TextRules(FontFace Face, float Size, float Tracking, float Width, bool Wrap, int Lines, bool Codes, bool Capitals);

/// <summary>
/// Breaks a text into lines and measures it. Understands the codes [rrggbb], [rrggbbaa] and [-] (back to the colour
/// before), and [url=address]…[/url]; what is no complete code stays as it is written.
/// </summary>
internal sealed class TextLayout
{
    private const int Ellipsis = '…';

    private TextSpot[] _spots = [];
    private TextLine[] _lines = new TextLine[1];
    private readonly List<Color> _colors = [];
    private readonly List<string> _links = [];

    public int SpotCount { get; private set; }
    public int LineCount { get; private set; }
    public Span<TextSpot> Spots => _spots.AsSpan(0, SpotCount);
    public ReadOnlySpan<TextLine> Lines => _lines.AsSpan(0, LineCount);

    /// <summary>The widest line.</summary>
    public float Width { get; private set; }

    /// <summary>Something had to be left out or reaches over the width.</summary>
    public bool IsCut { get; private set; }

    public string Link(int number) => number > 0 ? _links[number - 1] : "";

    public void Set(string text, in TextRules rules)
    {
        SpotCount = LineCount = 0;
        IsCut = false;
        _colors.Clear();
        _links.Clear();
        Read(text, rules);
        Break(rules);
        Width = 0;
        foreach (TextLine line in Lines) Width = Math.Max(Width, line.Width);
    }

    /// <summary>Reads characters and codes; X stays open.</summary>
    private void Read(string text, in TextRules rules)
    {
        int link = 0;
        for (int at = 0; at < text.Length;)
        {
            if (rules.Codes && text[at] == '[' && ReadCode(text, at, ref link) is > 0 and int length)
            {
                at += length;
                continue;
            }
            Rune.DecodeFromUtf16(text.AsSpan(at), out Rune rune, out int used);
            int character = (rules.Capitals ? Rune.ToUpperInvariant(rune) : rune).Value;
            if (character != '\r') Add(character, at, rules, _colors.Count > 0 ? _colors[^1] : null, link);
            at += used;
        }
    }

    private void Add(int character, int index, in TextRules rules, Color? color, int link)
    {
        if (SpotCount == _spots.Length) Array.Resize(ref _spots, Math.Max(8, SpotCount * 2));
        FontFace face = rules.Face.FaceFor(character);
        _spots[SpotCount++] = new TextSpot
        {
            Face = face,
            Character = character,
            Index = index,
            Color = color,
            Link = link,
            Advance = character == '\n' ? 0 : face.Advance(character) * rules.Size,
        };
    }

    private int ReadCode(string text, int at, ref int link)
    {
        ReadOnlySpan<char> rest = text.AsSpan(at);
        if (rest.StartsWith("[-]"))
        {
            if (_colors.Count > 0) _colors.RemoveAt(_colors.Count - 1);
            return 3;
        }
        foreach (int digits in (ReadOnlySpan<int>)[6, 8])
        {
            if (rest.Length < digits + 2 || rest[digits + 1] != ']') continue;
            if (!uint.TryParse(rest.Slice(1, digits), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out _) || !Color.TryParse(rest.Slice(1, digits), out Color color)) continue;
            _colors.Add(color);
            return digits + 2;
        }
        if (rest.StartsWith("[/url]"))
        {
            link = 0;
            return 6;
        }
        int end;
        if (!rest.StartsWith("[url=") || (end = rest.IndexOf(']')) < 0) return 0;
        _links.Add(rest[5..end].ToString());
        link = _links.Count;
        return end + 1;
    }

    private void Break(in TextRules rules)
    {
        // An underestimate by rounding must not break a line that was measured to fit.
        float limit = rules.Width > 0 ? rules.Width + 0.01f : float.MaxValue;
        int first = 0;
        while (true)
        {
            int end = first, lastBreak = -1;
            float x = 0;
            bool full = false;
            for (; end < SpotCount && _spots[end].Character != '\n'; end++)
            {
                ref TextSpot spot = ref _spots[end];
                if (rules.Wrap && x + spot.Advance > limit && spot.Character != ' ' && end > first)
                {
                    full = true;
                    break;
                }
                spot.X = x;
                x += spot.Advance + rules.Tracking;
                if (CanBreakAfter(end)) lastBreak = end + 1;
            }
            int next = end + 1; // after the line's end sign
            if (full)
            {
                if (lastBreak > first) end = lastBreak;
                next = end;
                while (next < SpotCount && _spots[next].Character == ' ') next++;
            }
            bool last = rules.Lines > 0 && LineCount + 1 == rules.Lines;
            bool more = full || end < SpotCount;
            AddLine(first, end, rules.Tracking);
            if (last && (more || _lines[LineCount - 1].Width > limit))
            {
                CutLast(limit, rules);
                return;
            }
            if (_lines[LineCount - 1].Width > limit) IsCut = true;
            if (!more) return;
            first = next;
        }
    }

    private void AddLine(int first, int end, float tracking)
    {
        while (end > first && _spots[end - 1].Character == ' ' && end < SpotCount) end--; // blanks at a break take no room
        if (LineCount == _lines.Length) Array.Resize(ref _lines, LineCount * 2);
        _lines[LineCount++] = new TextLine { First = first, Count = end - first, Width = end > first ? _spots[end - 1].X + _spots[end - 1].Advance : 0 };
    }

    private bool CanBreakAfter(int at)
    {
        int c = _spots[at].Character;
        if (c is ' ' or '-' or '\u200B' or '/') return c != '-' || (at > 0 && _spots[at - 1].Character != ' ');
        return IsIdeograph(c) || (at + 1 < SpotCount && IsIdeograph(_spots[at + 1].Character));
    }

    // Hangul breaks at blanks, as Latin does.
    private static bool IsIdeograph(int c) => c is >= 0x3040 and <= 0x30FF or >= 0x3400 and <= 0x9FFF;

    /// <summary>Ends the last line with three dots inside the width.</summary>
    private void CutLast(float limit, in TextRules rules)
    {
        IsCut = true;
        ref TextLine line = ref _lines[LineCount - 1];
        FontFace face = rules.Face.FaceFor(Ellipsis);
        float dots = face.Advance(Ellipsis) * rules.Size;
        int end = line.First + line.Count;
        while (end > line.First && (_spots[end - 1].X + _spots[end - 1].Advance + rules.Tracking + dots > limit || _spots[end - 1].Character is ' ' or ',')) end--;
        float x = end > line.First ? _spots[end - 1].X + _spots[end - 1].Advance + rules.Tracking : 0;
        TextSpot before = end > 0 ? _spots[end - 1] : default;
        SpotCount = end;
        Add(Ellipsis, before.Index, rules, before.Color, before.Link);
        _spots[end].X = x;
        line = line with { Count = end - line.First + 1, Width = x + dots };
    }
}
