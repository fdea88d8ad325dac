/*
 * Packs glyph pictures into one square greyscale texture, left to right in rows, and keeps a copy
 * of its bytes in memory. Get looks a glyph up; on a miss, Add has GlyphRaster draw it and writes
 * it to both copies at the next free place. When no room is left, Grow replaces the texture and
 * raises Version. UiDrawer compares Version around its painting and paints again after a change,
 * since earlier texture coordinates no longer fit.
 */
using OVMod.Engine;
using OVMod.Engine.Text;
using OVMod.Engine.Ui;
using OVMod.Window.Render;
using Raylib_cs;

namespace OVMod.Window.Ui;

/// <summary>One texture with all glyphs that texts have used, each in its actual size. The texture grows when it is full.</summary>
internal sealed unsafe class GlyphStore : IGlyphs, IDisposable
{
    private const int FirstSize = 1024, LargestSize = 4096, Gap = 1;

    private readonly record struct Name(FontFace Face, int Character, int Size, int Phase, int Outline);
    private readonly record struct Place(GlyphImage Image, int X, int Y);

    private readonly Dictionary<Name, Place> m_places = [];
    private byte[] m_pixels = new byte[FirstSize * FirstSize];
    private int m_size = FirstSize, m_x = Gap, m_y = Gap, m_rowHeight;

    public GlyphStore() => Upload();

    public uint Texture { get; private set; }
    public int Version { get; private set; } = 1;

    public GlyphPicture Get(FontFace face, int character, float size, int phase, float outline)
    {
        // Size is kept in sixteenths and outline in quarters, so nearly equal sizes share one
        // picture: 12.3 becomes 197, which is drawn as 12.3125.
        var name = new Name(face, character, (int)MathF.Round(size * 16), phase, (int)MathF.Round(outline * 4));
        if (!m_places.TryGetValue(name, out var place))
            place = Add(name);
        var image = place.Image;
        if (image.Width == 0)
            return default;
        // Worked out only after Add, which may have changed m_size.
        var texel = 1f / m_size;
        return new GlyphPicture(image.Left, image.Top - image.Height, image.Left + image.Width, image.Top,
            new Box(place.X * texel, (place.Y + image.Height) * texel, (place.X + image.Width) * texel, place.Y * texel));
    }

    private Place Add(in Name name)
    {
        var image = GlyphRaster.Draw(name.Face, name.Character, name.Size / 16f, name.Phase, name.Outline / 4f, out var pixels);
        // Empty pictures are remembered too, so the font library is not asked for them again.
        if (image.Width == 0)
            return m_places[name] = default;
        if (m_x + image.Width + Gap > m_size)
        {
            m_x = Gap;
            m_y += m_rowHeight + Gap;
            m_rowHeight = 0;
        }
        if (m_y + image.Height + Gap > m_size)
            Grow();
        // Made only after Grow, which may have set m_x and m_y back to the start.
        var place = new Place(image, m_x, m_y);
        // The pixels lie in a buffer that the next Draw overwrites, so they are copied at once.
        for (var row = 0; row < image.Height; row++)
            pixels.Slice(row * image.Width, image.Width).CopyTo(m_pixels.AsSpan((m_y + row) * m_size + m_x));
        fixed (byte* first = pixels)
            Rlgl.UpdateTexture(Texture, m_x, m_y, image.Width, image.Height, PixelFormat.UncompressedGrayscale, first);
        m_x += image.Width + Gap;
        m_rowHeight = Math.Max(m_rowHeight, image.Height);
        return m_places[name] = place;
    }

    /// <summary>Doubles the texture and keeps its glyphs. At the largest size it is cleared instead.</summary>
    private void Grow()
    {
        Version++;
        if (m_size == LargestSize)
        {
            Log.Info("The glyph store is full and begins anew");
            m_places.Clear();
            Array.Clear(m_pixels);
            (m_x, m_y, m_rowHeight) = (Gap, Gap, 0);
        }
        else
        {
            // Twice the side needs four times the bytes. Glyphs keep their pixel positions, so
            // m_places stays valid; only the coordinates divided by m_size change.
            var larger = new byte[m_size * m_size * 4];
            for (var row = 0; row < m_size; row++)
                m_pixels.AsSpan(row * m_size, m_size).CopyTo(larger.AsSpan(row * m_size * 2));
            m_pixels = larger;
            m_size *= 2;
        }
        Rlgl.UnloadTexture(Texture);
        Upload();
    }

    private void Upload()
    {
        fixed (byte* pixels = m_pixels)
            Texture = Rlgl.LoadTexture(pixels, m_size, m_size, PixelFormat.UncompressedGrayscale, 1);
        Gl.Filter(Texture, true);
    }

    public void Dispose() => Rlgl.UnloadTexture(Texture);
}
