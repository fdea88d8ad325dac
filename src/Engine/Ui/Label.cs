using OVMod.Engine.Text;

namespace OVMod.Engine.Ui;

public enum TextAlign
{
    /// <summary>By the pivot: left, centre or right.</summary>
    Auto,
    Left, Center, Right,
}

/// <summary>A text. Without a width it takes the room that it needs; with one it can break into lines, shrink, or end in three dots.</summary>
public class Label : Widget
{
    private readonly TextLayout m_layout = new();
    private bool m_laidOut;
    private float m_factor = 1;
    private Vector2 m_printed;
    private PixelScale m_seenScale;
    private int m_glyphVersion;

    // After SetText the text lies in m_chars, and m_text is null until somebody asks for the string.
    private string? m_text = "";
    private char[] m_chars = [];
    private int m_charCount;

    public string Text
    {
        get => m_text ??= Chars.ToString();
        set => Change(ref m_text, value ?? "");
    }

    private ReadOnlySpan<char> Chars => m_text is null ? m_chars.AsSpan(0, m_charCount) : m_text;

    /// <summary>The font, such as "condensed-bold"; by default the regular one.</summary>
    public FontFace? Font { get; set => Change(ref field, value); }

    public float FontSize { get; set => Change(ref field, Math.Max(1, value)); } = 16;

    /// <summary>Units between the letters.</summary>
    public float Tracking { get; set => Change(ref field, value); }

    /// <summary>Distance of the base lines as a multiple of the size; 0 is the font's own.</summary>
    public float LineHeight { get; set => Change(ref field, value); }

    public TextAlign Align { get; set => Change(ref field, value); }

    /// <summary>Breaks lines at the width.</summary>
    public bool Wrap { get; set => Change(ref field, value); }

    /// <summary>The width at which a text without a width of its own breaks.</summary>
    public float MaxWidth { get; set => Change(ref field, value); }

    /// <summary>Gets smaller when it does not fit.</summary>
    public bool Shrink { get; set => Change(ref field, value); }

    /// <summary>The smallest share of the size that shrinking goes to.</summary>
    public float LeastSize { get; set => Change(ref field, value); } = 0.6f;

    /// <summary>Most lines; what is longer ends in three dots. 0 is any number.</summary>
    public int Lines { get; set => Change(ref field, value); }

    /// <summary>Shows the text as it stands, without colour codes. For all that other players have written.</summary>
    public bool Literal { get; set => Change(ref field, value); }

    /// <summary>Shows capitals only.</summary>
    public bool Capitals { get; set => Change(ref field, value); }

    /// <summary>Thickness of a line all round the letters, in units.</summary>
    public float Outline { get; set => Repaint(ref field, value); }
    public Color OutlineColor { get; set => Repaint(ref field, value); } = new(0.02f, 0.04f, 0.07f);

    /// <summary>Draws a dark copy this many units lower.</summary>
    public float Shadow { get; set => Repaint(ref field, value); }
    public Color ShadowColor { get; set => Repaint(ref field, value); } = new(0, 0, 0, 0.75f);

    /// <summary>The colour at the foot of the letters, for a gradient.</summary>
    public Color? FootColor { get; set => Repaint(ref field, value); }

    /// <summary>The number of characters to show, codes not counted; -1 shows all. The hidden ones still take up room.</summary>
    public int Shown { get; set => Repaint(ref field, value); } = -1;

    /// <summary>Number of characters that can be shown, codes not counted.</summary>
    public int CharacterCount
    {
        get
        {
            LayOut();
            return m_layout.SpotCount;
        }
    }

    /// <summary>Width and height of the text as it is printed.</summary>
    public Vector2 PrintedSize
    {
        get
        {
            LayOut();
            return m_printed;
        }
    }

    /// <summary>The rectangle round the printed lines, in the object's own space.</summary>
    public Box PrintedBox
    {
        get
        {
            LayOut();
            var box = Box;
            float left = LineStart(box, new TextLine { Width = m_printed.X }), top = TextTop(box);
            return new Box(left, top - m_printed.Y, left + m_printed.X, top);
        }
    }

    /// <summary>True when the text did not fit: it lost its end, or is wider than the label.</summary>
    public bool IsCut
    {
        get
        {
            LayOut();
            return m_layout.IsCut;
        }
    }

    public override Vector2 NaturalSize => PrintedSize;

    /// <summary>Sets the text from a buffer. Allocates nothing if the text is the same.</summary>
    public void SetText(ReadOnlySpan<char> text)
    {
        if (text.SequenceEqual(Chars))
            return;
        if (m_chars.Length < text.Length)
            m_chars = new char[Math.Max(16, text.Length * 2)];
        text.CopyTo(m_chars);
        (m_charCount, m_text) = (text.Length, "");
        Change(ref m_text, null);
    }

    /// <summary>The address of the link under a pixel (origin bottom left), or "".</summary>
    public string LinkAt(Vector2 pixel)
    {
        if (!Picker.ToLocal(Node, Picker.ViewOf(Node), pixel, out var place))
            return "";
        LayOut();
        var box = Box;
        var down = TextTop(box) - place.Y;
        var number = (int)MathF.Floor(down / LineStep);
        if (number < 0 || number >= m_layout.LineCount)
            return "";
        var line = m_layout.Lines[number];
        var x = place.X - LineStart(box, line);
        foreach (ref readonly var spot in m_layout.Spots.Slice(line.First, line.Count))
            if (x >= spot.X && x < spot.X + spot.Advance)
                return m_layout.Link(spot.Link);
        return "";
    }

    // ---------- for text input ----------

    /// <summary>
    /// The caret's position before a character of the text: X from the left side of the box, Y from its top down to the
    /// line's upper edge.
    /// </summary>
    internal Vector2 CaretAt(int index)
    {
        LayOut();
        var box = Box;
        for (var l = m_layout.LineCount - 1; l >= 0; l--)
        {
            var line = m_layout.Lines[l];
            if (l > 0 && (line.First >= m_layout.SpotCount || m_layout.Spots[line.First].Index > index))
                continue;
            var x = line.Width;
            foreach (ref readonly var spot in m_layout.Spots.Slice(line.First, line.Count))
                if (spot.Index >= index)
                {
                    x = spot.X;
                    break;
                }
            return new Vector2(LineStart(box, line) + x - box.Left, box.Top - TextTop(box) + l * LineStep);
        }
        return default;
    }

    /// <summary>The character before which a caret at a place (in the object's own space) would stand.</summary>
    internal int IndexAt(Vector2 place)
    {
        LayOut();
        if (m_layout.LineCount == 0)
            return 0;
        var box = Box;
        var line = m_layout.Lines[Math.Clamp((int)MathF.Floor((TextTop(box) - place.Y) / LineStep), 0, m_layout.LineCount - 1)];
        var x = place.X - LineStart(box, line);
        foreach (ref readonly var spot in m_layout.Spots.Slice(line.First, line.Count))
            if (x < spot.X + spot.Advance / 2)
                return spot.Index;
        var end = line.First + line.Count;
        return end < m_layout.SpotCount ? m_layout.Spots[end].Index : Text.Length;
    }

    /// <summary>Units from one line to the next.</summary>
    internal float LineStep => FontSize * m_factor * (LineHeight > 0 ? LineHeight : Face is { } face ? face.Ascent + face.Descent : 1.36f);

    // ---------- layout ----------

    private FontFace? Face => Font ?? UiAssets.DefaultFont;

    protected override void OnResized() => m_laidOut = false;

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        m_laidOut = false;
        MarkChanged();
    }

    private void LayOut()
    {
        if (m_laidOut)
            return;
        m_laidOut = true;
        m_factor = 1;
        if (Face is not { } face)
        {
            m_printed = default;
            return;
        }
        // Only a width that was set limits the text. Width cannot be read otherwise, since it follows from this very layout.
        float width = HasOwnWidth ? Width : MaxWidth, height = HasOwnHeight ? Height : float.MaxValue;
        var wrap = Wrap || (!HasOwnWidth && MaxWidth > 0);
        var rules = new TextRules(face, FontSize, Tracking, width, wrap, Shrink ? 0 : Lines, !Literal, Capitals);
        Measure(rules);
        if (!Shrink || width <= 0 || Fits())
            return;
        if (!wrap)
        {
            m_factor = Math.Max(LeastSize, Math.Min(width / m_layout.Width, height / Math.Max(0.01f, m_printed.Y)));
            Measure(Smaller());
        }
        else
        {
            while (m_factor > LeastSize && !Fits())
            {
                m_factor = Math.Max(LeastSize, m_factor - 0.05f);
                Measure(Smaller());
            }
        }
        if (!Fits())
            Measure(Smaller() with { Lines = Math.Max(1, Lines > 0 ? Lines : (int)(height / LineStep)) });

        bool Fits() => !m_layout.IsCut && m_layout.Width <= width + 0.01f && m_printed.Y <= height + 0.01f && (Lines == 0 || m_layout.LineCount <= Lines);
        TextRules Smaller() => rules with { Size = FontSize * m_factor, Tracking = Tracking * m_factor };
        void Measure(in TextRules now)
        {
            m_layout.Set(Chars, now);
            m_printed = new Vector2(m_layout.Width, m_layout.LineCount * LineStep);
        }
    }

    private float TextTop(in Box box)
    {
        var share = 1 - Pivot.Share().Y;
        return box.Top - (box.Height - m_printed.Y) * share;
    }

    private float LineStart(in Box box, in TextLine line)
    {
        var share = Align switch { TextAlign.Left => 0, TextAlign.Center => 0.5f, TextAlign.Right => 1, _ => Pivot.Share().X };
        return box.Left + (box.Width - line.Width) * share;
    }

    // ---------- drawing ----------

    internal override bool WantsRedraw(in PixelScale scale)
    {
        if (UiPainter.Glyphs is { } glyphs && glyphs.Version != m_glyphVersion)
            return true;
        var drawn = Shape.Scale;
        if (MathF.Abs(scale.Y - drawn.Y) < 0.001f * drawn.Y && MathF.Abs(scale.X - drawn.X) < 0.001f * drawn.X)
            return false;
        // While the label grows or shrinks, its present glyphs are stretched. New ones are made once its size rests, or when these would look coarse.
        var rests = m_seenScale == scale;
        m_seenScale = scale;
        return rests || scale.Y > drawn.Y * 1.6f || scale.Y < drawn.Y * 0.5f;
    }

    protected internal override void Draw(UiShape shape)
    {
        shape.IsText = true;
        if (UiPainter.Glyphs is not { } glyphs)
            return;
        LayOut();
        m_glyphVersion = glyphs.Version;
        if (m_layout.SpotCount == 0 || shape.Scale.X <= 0 || shape.Scale.Y <= 0)
            return;
        shape.Reserve(((m_layout.SpotCount + 3) & ~3) * (1 + (Shadow != 0 ? 1 : 0) + (Outline > 0 ? 1 : 0)));
        if (Shadow != 0)
            DrawText(shape, glyphs, Outline, -Shadow, ShadowColor.WithAlpha(ShadowColor.A * Color.A), ShadowColor);
        if (Outline > 0)
            DrawText(shape, glyphs, Outline, 0, OutlineColor.WithAlpha(OutlineColor.A * Color.A), OutlineColor);
        DrawText(shape, glyphs, 0, 0, Inks.Of(Color), null);
    }

    /// <summary>Draws all letters once. Glyphs start at quarters of a pixel, base lines at whole pixels.</summary>
    private void DrawText(UiShape shape, IGlyphs glyphs, float outline, float rise, Color color, Color? flat)
    {
        if (Face is not { } face)
            return;
        var scale = shape.Scale;
        var box = Box;
        float pixels = FontSize * m_factor * (scale.IsExact ? scale.Y : MathF.Sqrt(scale.X * scale.Y)), size = Sharpness(pixels, scale.IsExact);
        // Glyphs made in exactly this size are aligned to pixels; others are stretched, also while a text unfolds in one direction.
        var isExact = scale.IsExact && size == pixels && MathF.Abs(scale.X - scale.Y) < 0.02f * scale.Y;
        float unitX = isExact ? 1 / scale.X : FontSize * m_factor / size, unitY = isExact ? 1 / scale.Y : unitX;
        var thick = outline > 0 ? MathF.Max(0.5f, MathF.Round(outline / unitY * 4) / 4) : 0;
        float top = box.Top - TextTop(box), step = LineStep, ascent = (step - FontSize * m_factor * (face.Ascent + face.Descent)) / 2 + FontSize * m_factor * face.Ascent;
        float footY = 0.02f * FontSize * m_factor, headY = face.CapHeight * FontSize * m_factor;
        var left = Shown < 0 ? int.MaxValue : Shown;
        for (var l = 0; l < m_layout.LineCount; l++)
        {
            var line = m_layout.Lines[l];
            var baseline = box.Top - MathF.Round((top + l * step + ascent - rise) / unitY) * unitY;
            var start = LineStart(box, line) - box.Left;
            for (var i = line.First; i < line.First + line.Count && i < left; i++)
            {
                ref readonly var spot = ref m_layout.Spots[i];
                if (spot.Character == ' ')
                    continue;
                var quarters = (int)MathF.Round((start + spot.X) / unitX * 4);
                var glyph = glyphs.Get(spot.Face, spot.Character, size, quarters & 3, thick);
                if (glyph.IsEmpty)
                    continue;
                var pen = (quarters >> 2) * unitX + box.Left;
                var place = new Box(pen + glyph.Left * unitX, baseline + glyph.Bottom * unitY, pen + glyph.Right * unitX, baseline + glyph.Top * unitY);
                if (flat == null && spot.Color is { } own)
                    shape.Add(place, glyph.Uv, Inks.Of(own).WithAlpha(own.A * color.A).Packed);
                else if (flat == null && FootColor is { } foot)
                    shape.Add(place, glyph.Uv, Shade(color, foot, (place.Top - baseline - footY) / headY).Packed, Shade(color, foot, (place.Bottom - baseline - footY) / headY).Packed);
                else
                    shape.Add(place, glyph.Uv, color.Packed);
            }
        }
    }

    private static Color Shade(Color head, Color foot, float height) => Color.Lerp(foot, head, Math.Clamp(height, 0, 1));

    /// <summary>
    /// The size in pixels in which glyphs are made. For rotated texts and those in the scene it goes in steps, so that few
    /// sizes are kept.
    /// </summary>
    private static float Sharpness(float pixels, bool exact)
    {
        if (exact)
            return Math.Clamp(pixels, 4, 200);
        return Math.Clamp(MathF.Pow(2, MathF.Ceiling(MathF.Log2(Math.Max(1, pixels)) * 3) / 3), 8, 160);
    }
}
