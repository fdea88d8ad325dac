/*
 * Tests the font reader in three ways: its measures against those of SkiaSharp on the same files,
 * the search for a font with Hangul, and a face that stands in for characters another one lacks.
 * The last test reads a font collection that Face and Collection assemble in memory, with Put
 * writing the numbers, so its widths are known exactly.
 */
using OVMod.ContentBuilder.Fonts;
using OVMod.Engine.Text;
using SkiaSharp;

namespace OVMod.Tests.Engine.Text;

public class FontTests
{
    [Theory]
    [InlineData("regular")]
    [InlineData("condensed-bold")]
    [InlineData("condensed-extrabold-italic")]
    public void Text_is_as_wide_as_another_reader_of_fonts_says(string cut)
    {
        var face = FontFace.Read(cut, File.ReadAllBytes(FontBuilder.PathOf(cut)));
        using var typeface = SKTypeface.FromFile(FontBuilder.PathOf(cut));
        // Without hinting and with linear metrics the widths aren't fitted to whole pixels, so
        // they can be compared with plain scaled ones.
        using var font = new SKFont(typeface, 100) { Hinting = SKFontHinting.None, Subpixel = true, LinearMetrics = true };
        foreach (var text in (string[])["Not enough energy", "0123456789 +-,.%", "Žluťoučký ΑΩ Привет “…”"])
        {
            var glyphs = font.GetGlyphs(text);
            Assert.Equal(font.GetGlyphWidths(glyphs).Sum(), face.Width(text, 100), 0.1f);
            // Spacing goes between characters and not after the last one, hence one fewer than the
            // length. The expected width is a plain sum of glyph widths, with no kerning.
            Assert.Equal(font.GetGlyphWidths(glyphs).Sum() + 3 * (text.Length - 1), face.Width(text, 100, 3), 0.1f);
        }
        // Skia counts downwards from the baseline, so its ascent is negative. The face gives its
        // measures as shares of the font size.
        Assert.Equal(-font.Metrics.Ascent, face.Ascent * 100, 0.1f);
        Assert.Equal(font.Metrics.Descent, face.Descent * 100, 0.1f);
        Assert.Equal(font.Metrics.CapHeight, face.CapHeight * 100, 0.1f);
        Assert.False(face.Has('한'));
    }

    [Fact]
    public void Any_font_with_Hangul_serves_whatever_its_name()
    {
        var folder = Directory.CreateTempSubdirectory("ovmod-fonts-");
        try
        {
            File.Copy(FontBuilder.PathOf("regular"), Path.Combine(folder.FullName, "a-latin-font.ttf"));
            File.WriteAllText(Path.Combine(folder.FullName, "broken.ttf"), "no font");
            // The folder holds a font without Hangul and a file that is no font: both must be
            // passed over, the second without an exception.
            Assert.Null(HangulFonts.FindRegular([folder.FullName]));
            // Takes the bytes of a font found in HangulFonts.Folders, so the test can only run
            // where one of those has a font with Hangul.
            File.WriteAllBytes(Path.Combine(folder.FullName, "unheard-of.otf"), HangulFonts.FindRegular(HangulFonts.Folders)!.File);
            Assert.Equal("unheard-of.otf", HangulFonts.FindRegular([folder.FullName])?.Name);
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    /// <summary>Two fonts in one file. The second one has its own width, and replaces missing Korean characters.</summary>
    [Fact]
    public void A_face_of_a_collection_steps_in_for_missing_characters()
    {
        var collection = Collection(Face('A', 500), Face('한', 920));
        var second = FontFace.Read("pair", [.. collection], 1);
        var first = FontFace.Read("pair", collection);
        Assert.Equal((true, false, false, true), (first.Has('A'), first.Has('한'), second.Has('A'), second.Has('한')));

        first.Fallback = second;
        // The widths 500 and 920 of 1000 units give 14.2 at size 10, and the single gap adds 2.
        Assert.Equal((0.5f + 0.92f) * 10 + 2, first.Width("A한", 10, 2), 0.001f);
        Assert.Same(second, first.FaceFor('한'));
        // Neither face has this character, so the first one keeps it and shows its glyph 0, which
        // is 300 units wide.
        Assert.Same(first, first.FaceFor('?'));
        Assert.Equal(0.3f, first.Advance('?'), 0.001f);
    }

    /// <summary>The minimal tables of a font: glyph 0 is 300 wide, and glyph 1 is the character.</summary>
    private static (string Tag, byte[] Bytes)[] Face(char character, int width)
    {
        var head = new byte[54];
        Put(head, 18, 1000);
        var hhea = new byte[36];
        Put(hhea, 34, 2);
        var hmtx = new byte[8];
        Put(hmtx, 0, 300);
        Put(hmtx, 4, width);
        // A table with one group of one character.
        var cmap = new byte[12 + 28];
        Put(cmap, 2, 1);
        Put(cmap, 10, 12);
        Put(cmap, 12, 12);
        Put(cmap, 26, 1);
        Put(cmap, 30, character);
        Put(cmap, 34, character);
        Put(cmap, 38, 1);
        return [("cmap", cmap), ("head", head), ("hhea", hhea), ("hmtx", hmtx)];
    }

    private static byte[] Collection(params (string Tag, byte[] Bytes)[][] faces)
    {
        // Each face has a header of 12 bytes and four records of 16, so exactly four tables are
        // expected per face.
        const int perFace = 12 + 16 * 4;
        var file = new byte[12 + 4 * faces.Length + faces.Length * perFace];
        "ttcf"u8.CopyTo(file);
        Put(file, 10, faces.Length);
        for (var i = 0; i < faces.Length; i++)
        {
            var list = 12 + 4 * faces.Length + i * perFace;
            Put(file, 14 + 4 * i, list);
            Put(file, list + 4, 4);
            for (var t = 0; t < 4; t++)
            {
                System.Text.Encoding.ASCII.GetBytes(faces[i][t].Tag).CopyTo(file, list + 12 + 16 * t);
                // The table is appended right after this, so the file's present length is its
                // offset. With two faces the first table starts at 12 + 8 + 2 * 76 = 172, and the
                // order of these two steps matters.
                Put(file, list + 22 + 16 * t, file.Length);
                file = [.. file, .. faces[i][t].Bytes];
            }
        }
        return file;
    }

    /// <summary>
    /// Writes 16 bits, high byte first, as fonts store them. For 32-bit fields the callers pass the
    /// position of the lower half and leave the upper at zero, so values must stay below 65536.
    /// </summary>
    private static void Put(byte[] bytes, int at, int value) => (bytes[at], bytes[at + 1]) = ((byte)(value >> 8), (byte)value);
}
