/*
 * Checks how labels turn text with colour codes and links into glyphs, how they break, shrink or
 * cut it to fit, how a link is found at a point, and how a Typewriter reveals it. Notes takes the
 * place of the painter's source of glyphs and records each character asked for. Paint installs it
 * in the static UiPainter.Glyphs for one paint and then removes it, so sizes read outside that
 * call are measured without it. The recorded text has no spaces, since none are drawn.
 */
using OVMod.Engine.Text;
using OVMod.Engine.Ui;

namespace OVMod.Tests.Engine.Ui;

public class TextTests : UiTest
{
    /// <summary>Records the drawn glyphs. Every glyph is a square of 1 x 1.</summary>
    private sealed class Notes : IGlyphs
    {
        public readonly List<(int Character, float Size)> Drawn = [];
        public int Version => 1;

        /// <summary>
        /// Records the calls in the order of drawing. The picture is not empty, so each character
        /// also gives a quad whose colour can be read.
        /// </summary>
        public GlyphPicture Get(FontFace face, int character, float size, int phase, float outline)
        {
            Drawn.Add((character, size));
            return new GlyphPicture(0, 0, 1, 1, new Box(0, 0, 1, 1));
        }

        public string Text => string.Concat(Drawn.Select(d => char.ConvertFromUtf32(d.Character)));
    }

    private readonly Notes m_notes = new();
    private readonly UiBatch m_batch = new();

    /// <summary>
    /// Clears the notes first, so the result is that of this paint alone, and marks the label as
    /// changed so that it is built again with Notes in place. The colours leave out alpha and have
    /// red in the lowest byte: the code [ff0000] reads 0xFF.
    /// </summary>
    private (string Text, uint[] Colors) Paint(Label label)
    {
        m_notes.Drawn.Clear();
        UiPainter.Glyphs = m_notes;
        label.MarkChanged();
        new UiPainter().Paint(m_batch, ScreenView.Instance);
        UiPainter.Glyphs = null;
        return (m_notes.Text, [.. m_batch.Vertices.ToArray().Where((_, i) => i % 4 == 0).Select(v => v.Color & 0xFFFFFF)]);
    }

    /// <summary>
    /// A [-] returns to the colour before: d is red again after the green c, and e is white. A
    /// surplus [-] vanishes, while codes of the wrong length or without an end stay as text.
    /// Without colours, the text alone is checked.
    /// </summary>
    [Theory]
    [InlineData("a[ff0000]b[00ff00]c[-]d[-]e", "abcde", new uint[] { 0xFFFFFF, 0xFF, 0xFF00, 0xFF, 0xFFFFFF })]
    [InlineData("[0000ff80]x", "x", new uint[] { 0xFF0000 })]
    [InlineData("[E] [12] [ff00]", "[E][12][ff00]", null)]
    [InlineData("[-]a[ff0000", "a[ff0000", null)]
    [InlineData("go [url=https://example.org/?a=1]there[/url]!", "gothere!", null)]
    public void Colour_codes_paint_and_all_else_stays_text(string text, string shown, uint[]? colors)
    {
        var label = Make<Label>("l", null, l => l.Text = text);
        (var drawn, var painted) = Paint(label);
        Assert.Equal(shown, drawn);
        if (colors != null)
            Assert.Equal(colors, painted);

        label.Literal = true; // like the texts of other players
        // All codes now show as text, so the drawn string is the whole input without its spaces.
        Assert.Equal(text.Replace(" ", ""), Paint(label).Text);
    }

    [Fact]
    public void Texts_break_shrink_or_end_in_dots()
    {
        var label = Make<Label>("l", null, l => (l.Text, l.FontSize) = ("Energy is not returned", 16));
        // Measured on a single line at size 16, these two are the scale for all that follows.
        float whole = label.PrintedSize.X, line = label.PrintedSize.Y;
        Assert.Equal(whole, label.Width);

        (label.Width, label.Wrap) = (whole * 0.6f, true);
        Assert.Equal(2 * line, label.PrintedSize.Y, 0.01f);
        Assert.True(label.PrintedSize.X <= label.Width);

        // One line cannot hold a text that needed two, so its end gives way to dots, which must
        // fit the width as well.
        label.Lines = 1;
        Assert.True(label.IsCut);
        Assert.EndsWith("…", Paint(label).Text);
        Assert.True(label.PrintedSize.X <= label.Width);

        (label.Wrap, label.Lines, label.Shrink, label.Width) = (false, 0, true, whole * 0.75f);
        // Without wrapping, the size gives way instead: three quarters of the width turn 16 into
        // 12, and no letter is lost. Lines of 0 sets no limit.
        Assert.Equal(label.Width, label.PrintedSize.X, 0.1f);
        Assert.Equal("Energyisnotreturned", Paint(label).Text);
        Assert.Equal(12, m_notes.Drawn[0].Size, 0.1f);

        label.Shown = 6;
        Assert.Equal("Energy", Paint(label).Text);
        (label.Shown, label.Text, label.Width) = (-1, "Donaudampfschifffahrt", 60); // no space at which the line can break
        (label.Shrink, label.Wrap) = (false, true);
        // A word wider than the label is broken inside, so it takes more than one line and still
        // stays within 60.
        Assert.True(label.PrintedSize.X <= 60 && label.PrintedSize.Y > line);
    }

    [Fact]
    public void A_link_is_found_under_the_pointer()
    {
        var label = Make<Label>("l", null, l => (l.Text, l.Wrap, l.Width) = ("first line\nsee [url=https://example.org]this[/url] page", true, 300));
        label.Pivot = Pivot.TopLeft;
        Frames();
        // The pivot at the top left lets the text run right and down from the node. Three quarters
        // of the height is the middle of the second of two lines, and 0.4 of the width falls
        // within "this".
        var at = UiRoot.ToPixels(new Vector2(label.PrintedSize.X * 0.4f, -label.PrintedSize.Y * 0.75f));
        Assert.Equal("https://example.org", label.LinkAt(at));
        Assert.Equal("", label.LinkAt(at + new Vector2(0, label.PrintedSize.Y / 2)));
        Assert.Equal("", label.LinkAt(at + new Vector2(200, 0)));
    }

    [Fact]
    public void A_typewriter_shows_letter_by_letter_and_keeps_the_place()
    {
        var label = Make<Label>("l", null, l => l.Text = "[ff0000]Welcome[-] aboard");
        var typewriter = label.Node.Add<Typewriter>();
        typewriter.CharactersPerSecond = 52;
        var finished = 0;
        typewriter.Finished.Add(() => finished++);
        var size = label.PrintedSize;
        Frames(6);
        // The colour code does not count as typed letters.
        Assert.Equal("Welco", Paint(label).Text);
        // While it types, the label keeps the size of the whole text, so nothing around it moves.
        Assert.Equal((size, 0, true), (label.PrintedSize, finished, typewriter.IsActive));
        Frames(12);
        Assert.Equal(("Welcomeaboard", 1, false), (Paint(label).Text, finished, typewriter.IsActive));
    }
}
