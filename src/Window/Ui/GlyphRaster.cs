using System.Globalization;
using OVMod.Engine.Text;
using Raylib_cs;

namespace OVMod.Window.Ui;

/// <summary>The size and place of a glyph's picture. Left and Top are measured from the start of the glyph on the base line.</summary>
internal readonly record struct GlyphImage(int Left, int Top, int Width, int Height);

/// <summary>
/// Draws glyphs at any size and at any quarter of a pixel. The font library draws them four times as large; each pixel is
/// then the average of the area that it covers.
/// </summary>
internal static unsafe class GlyphRaster
{
    private const int Finer = 4;

    // Used again for each glyph, because a fight shows numbers in many sizes.
    private static float[] s_distances = [], s_rows = [];
    private static byte[] s_thick = [], s_result = [];

    /// <param name="pixels">One byte of coverage a pixel, the top row first. The next call overwrites them.</param>
    public static GlyphImage Draw(FontFace face, int character, float size, int phase, float outline, out ReadOnlySpan<byte> pixels)
    {
        pixels = default;
        var em = face.Ascent + face.Descent;
        var height = Math.Max(8, (int)MathF.Round(em * size * Finer));
        var ratio = height / (em * size);
        if (!face.Has(character) && CharUnicodeInfo.GetUnicodeCategory(character) is not (>= UnicodeCategory.SpaceSeparator and <= UnicodeCategory.Surrogate or UnicodeCategory.NonSpacingMark))
        {
            // No font of this computer has the character: an empty box shows that there is one.
            float room = face.Advance(character) * size * ratio, line = MathF.Max(Finer, size * ratio / 16);
            int wide = Math.Max(1, (int)(room * 0.8f)), high = Math.Max(1, (int)(face.CapHeight * size * ratio));
            return Box(wide, high, (int)line).Shrunk(ratio, room * 0.1f + phase * 0.25f * ratio, high, out pixels);
        }
        var code = character;
        GlyphInfo* info;
        fixed (byte* file = face.File)
            info = Raylib.LoadFontData(file, face.File.Length, height, &code, 1, FontType.Default);
        if (info == null)
            return default;
        try
        {
            var image = info->Image;
            if (image.Data == null || image.Width <= 0 || image.Height <= 0)
                return default;
            var source = new Coverage(image.Width, image.Height, new ReadOnlySpan<byte>(image.Data, image.Width * image.Height));
            int left = info->OffsetX, top = (int)(face.Ascent / em * height) - info->OffsetY;
            if (outline > 0)
            {
                var reach = (int)MathF.Ceiling(outline * ratio);
                source = source.Thickened(outline * ratio, reach);
                left -= reach;
                top += reach;
            }
            return source.Shrunk(ratio, left + phase * 0.25f * ratio, top, out pixels);
        }
        finally
        {
            Raylib.UnloadFontData(info, 1);
        }
    }

    private static Coverage Box(int width, int height, int line)
    {
        var pixels = new byte[width * height];
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
                if (Math.Min(Math.Min(x, width - 1 - x), Math.Min(y, height - 1 - y)) < line)
                    pixels[y * width + x] = 255;
        return new Coverage(width, height, pixels);
    }

    private static Span<T> Take<T>(ref T[] buffer, int length)
    {
        if (buffer.Length < length)
            buffer = new T[Math.Max(length, buffer.Length * 2)];
        return buffer.AsSpan(0, length);
    }

    private readonly ref struct Coverage(int width, int height, ReadOnlySpan<byte> pixels)
    {
        private readonly ReadOnlySpan<byte> m_pixels = pixels;

        /// <summary>Also covers all pixels within a radius of covered ones, for outlines.</summary>
        public Coverage Thickened(float radius, int margin)
        {
            int wide = width + 2 * margin, high = height + 2 * margin;
            var beside = Take(ref s_distances, wide * high); // distance to the nearest covered pixel of the same row
            for (var y = 0; y < high; y++)
            {
                var row = beside.Slice(y * wide, wide);
                var distance = 1e6f;
                for (var x = 0; x < wide; x++)
                    row[x] = distance = IsCovered(x - margin, y - margin) ? 0 : distance + 1;
                distance = 1e6f;
                for (var x = wide - 1; x >= 0; x--)
                    row[x] = Math.Min(row[x], distance = IsCovered(x - margin, y - margin) ? 0 : distance + 1);
            }
            var thick = Take(ref s_thick, wide * high);
            thick.Clear();
            for (var dy = -margin; dy <= margin; dy++)
            {
                var reach = MathF.Sqrt(Math.Max(0, radius * radius - dy * dy));
                if (MathF.Abs(dy) > radius)
                    continue;
                for (var y = Math.Max(0, -dy); y < high && y + dy < high; y++)
                {
                    ReadOnlySpan<float> from = beside.Slice((y + dy) * wide, wide);
                    var to = thick.Slice(y * wide, wide);
                    for (var x = 0; x < wide; x++)
                        if (from[x] <= reach)
                            to[x] = 255;
                }
            }
            return new Coverage(wide, high, thick);
        }

        private bool IsCovered(int x, int y) => (uint)x < (uint)width && (uint)y < (uint)height && m_pixels[y * width + x] >= 128;

        /// <param name="ratio">Pixels of this image in one of the result</param>
        /// <param name="left">How far right of the glyph's start this image begins, in its own pixels</param>
        /// <param name="top">How far above the base line it begins</param>
        public GlyphImage Shrunk(float ratio, float left, float top, out ReadOnlySpan<byte> result)
        {
            int x0 = (int)MathF.Floor(left / ratio), x1 = (int)MathF.Ceiling((left + width) / ratio);
            int y0 = (int)MathF.Floor(-top / ratio), y1 = (int)MathF.Ceiling((height - top) / ratio);
            int wide = x1 - x0, high = y1 - y0;
            var across = Take(ref s_rows, wide * height);
            for (var y = 0; y < height; y++)
                for (var x = 0; x < wide; x++)
                    across[y * wide + x] = Sum(m_pixels.Slice(y * width, width), (x0 + x) * ratio - left, (x0 + x + 1) * ratio - left);
            var shrunk = Take(ref s_result, wide * high);
            for (var y = 0; y < high; y++)
            {
                float from = Math.Max(0, (y0 + y) * ratio + top), to = Math.Min(height, (y0 + y + 1) * ratio + top);
                for (var x = 0; x < wide; x++)
                {
                    float sum = 0;
                    for (var row = (int)from; row < to; row++)
                        sum += across[row * wide + x] * (Math.Min(to, row + 1) - Math.Max(from, row));
                    shrunk[y * wide + x] = (byte)Math.Clamp(sum / (ratio * ratio) + 0.5f, 0, 255);
                }
            }
            result = shrunk;
            return new GlyphImage(x0, -y0, wide, high);
        }

        private static float Sum(ReadOnlySpan<byte> row, float from, float to)
        {
            from = Math.Max(0, from);
            to = Math.Min(row.Length, to);
            float sum = 0;
            for (var x = (int)from; x < to; x++)
                sum += row[x] * (Math.Min(to, x + 1) - Math.Max(from, x));
            return sum;
        }
    }
}
