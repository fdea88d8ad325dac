using System.Buffers.Binary;
using System.Text;

namespace OVMod.Engine.Text;

/// <summary>
/// The measures of a TrueType or OpenType face, read from its own tables, so that text can be laid out
/// exactly without a window. All lengths are for a size of 1; the fonts in use have no kerning.
/// </summary>
public sealed class FontFace
{
    private const int PageSize = 256;

    private readonly byte[] m_file;
    private readonly float[]?[] m_pages = new float[0x110000 / PageSize][];
    private readonly int m_unitsPerEm, m_widths, m_widthCount, m_characters, m_characterFormat;

    private FontFace(string name, byte[] file)
    {
        Name = name;
        m_file = file;
        int head = Table("head"), hhea = Table("hhea"), os2 = Table("OS/2", needed: false);
        m_widths = Table("hmtx");
        m_unitsPerEm = U16(head + 18);
        m_widthCount = U16(hhea + 34);
        Ascent = (float)I16(hhea + 4) / m_unitsPerEm;
        Descent = -(float)I16(hhea + 6) / m_unitsPerEm;
        CapHeight = os2 > 0 && U16(os2) >= 2 ? (float)I16(os2 + 88) / m_unitsPerEm : 0.7f;
        (m_characters, m_characterFormat) = FindCharacters(Table("cmap"));
    }

    public string Name { get; }

    /// <summary>The font file, as a renderer of glyphs takes it.</summary>
    public byte[] File => m_file;

    /// <summary>How far the letters reach above and below the base line; both values are positive.</summary>
    public float Ascent { get; }
    public float Descent { get; }

    public float CapHeight { get; }

    /// <summary>The face for characters that this one lacks.</summary>
    public FontFace? Fallback { get => field ?? LateFallback?.Value; set; }

    /// <summary>A fall-back that is read only once a glyph is missing: fonts with Hangul are 20 MB each.</summary>
    internal Lazy<FontFace?>? LateFallback { get; set; }

    /// <param name="index">Which face of a collection of several</param>
    public static FontFace Read(string name, byte[] file, int index = 0)
    {
        if (file.AsSpan().StartsWith("ttcf"u8))
        {
            // Copies the table list of the wanted face to the front of the file. From then on it can be read like a file with one face.
            index = Math.Min(index, BinaryPrimitives.ReadInt32BigEndian(file.AsSpan(8)) - 1);
            var start = BinaryPrimitives.ReadInt32BigEndian(file.AsSpan(12 + 4 * index));
            var tables = BinaryPrimitives.ReadUInt16BigEndian(file.AsSpan(start + 4));
            file.AsSpan(start, 12 + 16 * tables).CopyTo(file);
        }
        return new FontFace(name, file);
    }

    public bool Has(int character) => !float.IsNaN(OwnAdvance(character));

    /// <summary>The face that draws a character: this one, its fall-back, or this one with its empty box.</summary>
    public FontFace FaceFor(int character)
    {
        for (var face = this; face != null; face = face.Fallback)
            if (face.Has(character))
                return face;
        return this;
    }

    public float Advance(int character)
    {
        var advance = OwnAdvance(character);
        if (!float.IsNaN(advance))
            return advance;
        return Fallback is { } fallback && fallback.FaceFor(character) is var face && face.Has(character)
            ? face.OwnAdvance(character)
            : (float)U16(m_widths) / m_unitsPerEm;
    }

    /// <summary>The width of one line; tracking stands between characters, not after the last.</summary>
    public float Width(ReadOnlySpan<char> text, float size, float tracking = 0)
    {
        float width = 0;
        var count = 0;
        foreach (var character in text.EnumerateRunes())
        {
            width += Advance(character.Value);
            count++;
        }
        return width * size + tracking * Math.Max(0, count - 1);
    }

    private float OwnAdvance(int character)
    {
        if ((uint)character >= 0x110000)
            return float.NaN;
        var page = m_pages[character / PageSize] ??= ReadPage(character / PageSize * PageSize);
        return page[character % PageSize];
    }

    private float[] ReadPage(int first)
    {
        var page = new float[PageSize];
        for (var i = 0; i < PageSize; i++)
        {
            var glyph = m_characterFormat == 12 ? GlyphFromGroups(first + i) : GlyphFromSegments(first + i);
            page[i] = glyph == 0 ? float.NaN : (float)U16(m_widths + 4 * Math.Min(glyph, m_widthCount - 1)) / m_unitsPerEm;
        }
        return page;
    }

    private (int Start, int Format) FindCharacters(int cmap)
    {
        var found = (Start: 0, Format: 0);
        for (var i = 0; i < U16(cmap + 2); i++)
        {
            var start = cmap + (int)U32(cmap + 8 + 8 * i);
            int format = U16(start);
            if (format is 4 or 12 && format > found.Format)
                found = (start, format);
        }
        return found.Format > 0 ? found : throw new InvalidDataException($"{Name}: no Unicode character map");
    }

    private int GlyphFromSegments(int character)
    {
        if (character > 0xFFFF)
            return 0;
        int segments = U16(m_characters + 6) / 2, ends = m_characters + 14, starts = ends + 2 * segments + 2;
        int low = 0, high = segments - 1;
        while (low < high)
        {
            var middle = (low + high) / 2;
            if (U16(ends + 2 * middle) < character)
                low = middle + 1;
            else
                high = middle;
        }
        int start = U16(starts + 2 * low), shift = U16(starts + 2 * (segments + low)), offsetAt = starts + 2 * (2 * segments + low);
        if (character < start || character > U16(ends + 2 * low))
            return 0;
        var offset = U16(offsetAt);
        if (offset == 0)
            return (character + shift) & 0xFFFF;
        var glyph = U16(offsetAt + offset + 2 * (character - start));
        return glyph == 0 ? 0 : (glyph + shift) & 0xFFFF;
    }

    private int GlyphFromGroups(int character)
    {
        int low = 0, high = (int)U32(m_characters + 12) - 1;
        while (low <= high)
        {
            var middle = (low + high) / 2;
            var group = m_characters + 16 + 12 * middle;
            if (character < U32(group))
                high = middle - 1;
            else if (character > U32(group + 4))
                low = middle + 1;
            else
                return (int)(U32(group + 8) + character - U32(group));
        }
        return 0;
    }

    private int Table(string tag, bool needed = true)
    {
        Span<byte> name = stackalloc byte[4];
        Encoding.ASCII.GetBytes(tag, name);
        for (var i = 0; i < U16(4); i++)
            if (m_file.AsSpan(12 + 16 * i, 4).SequenceEqual(name))
                return (int)U32(20 + 16 * i);
        return needed ? throw new InvalidDataException($"{Name}: no table {tag}") : 0;
    }

    private ushort U16(int at) => BinaryPrimitives.ReadUInt16BigEndian(m_file.AsSpan(at));
    private short I16(int at) => BinaryPrimitives.ReadInt16BigEndian(m_file.AsSpan(at));
    private uint U32(int at) => BinaryPrimitives.ReadUInt32BigEndian(m_file.AsSpan(at));
}
