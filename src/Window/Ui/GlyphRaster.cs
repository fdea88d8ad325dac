using OVMod.Engine.Text;
using Raylib_cs;

namespace OVMod.Window.Ui;

/// <summary>
/// The picture of a glyph, with one byte of coverage a pixel and the top row first. Left and Top are measured from the start
/// of the glyph on the base line.
/// </summary>
internal readonly record struct GlyphImage(int Left, int Top, int Width, int Height, byte[] Pixels);

/// <summary>
/// Draws glyphs at any size and at any quarter of a pixel. The font library draws them four times as large; each pixel is
/// then the average of the area that it covers.
/// </summary>
internal static unsafe class GlyphRaster
{
    private const int Finer = 4;

    public static GlyphImage Draw(FontFace face, int character, float size, int phase, float outline)
    {
        var em = face.Ascent + face.Descent;
        var height = Math.Max(8, (int)MathF.Round(em * size * Finer));
        var ratio = height / (em * size);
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
            var source = new Coverage(image.Width, image.Height, new ReadOnlySpan<byte>(image.Data, image.Width * image.Height).ToArray());
            int left = info->OffsetX, top = (int)(face.Ascent / em * height) - info->OffsetY;
            if (outline > 0)
            {
                var reach = (int)MathF.Ceiling(outline * ratio);
                source = source.Thickened(outline * ratio, reach);
                left -= reach;
                top += reach;
            }
            return source.Shrunk(ratio, left + phase * 0.25f * ratio, top);
        }
        finally
        {
            Raylib.UnloadFontData(info, 1);
        }
    }

    private sealed class Coverage(int width, int height, byte[] pixels)
    {
        /// <summary>Also covers all pixels within a radius of covered ones, for outlines.</summary>
        public Coverage Thickened(float radius, int margin)
        {
            int wide = width + 2 * margin, high = height + 2 * margin;
            var beside = new float[wide * high]; // distance to the nearest covered pixel of the same row
            for (var y = 0; y < high; y++)
            {
                var row = beside.AsSpan(y * wide, wide);
                var distance = 1e6f;
                for (var x = 0; x < wide; x++)
                    row[x] = distance = IsCovered(x - margin, y - margin) ? 0 : distance + 1;
                distance = 1e6f;
                for (var x = wide - 1; x >= 0; x--)
                    row[x] = Math.Min(row[x], distance = IsCovered(x - margin, y - margin) ? 0 : distance + 1);
            }
            var thick = new byte[wide * high];
            for (var dy = -margin; dy <= margin; dy++)
            {
                var reach = MathF.Sqrt(Math.Max(0, radius * radius - dy * dy));
                if (MathF.Abs(dy) > radius)
                    continue;
                for (var y = Math.Max(0, -dy); y < high && y + dy < high; y++)
                {
                    ReadOnlySpan<float> from = beside.AsSpan((y + dy) * wide, wide);
                    var to = thick.AsSpan(y * wide, wide);
                    for (var x = 0; x < wide; x++)
                        if (from[x] <= reach)
                            to[x] = 255;
                }
            }
            return new Coverage(wide, high, thick);
        }

        private bool IsCovered(int x, int y) => (uint)x < (uint)width && (uint)y < (uint)height && pixels[y * width + x] >= 128;

        /// <param name="ratio">Pixels of this image in one of the result</param>
        /// <param name="left">How far right of the glyph's start this image begins, in its own pixels</param>
        /// <param name="top">How far above the base line it begins</param>
        public GlyphImage Shrunk(float ratio, float left, float top)
        {
            int x0 = (int)MathF.Floor(left / ratio), x1 = (int)MathF.Ceiling((left + width) / ratio);
            int y0 = (int)MathF.Floor(-top / ratio), y1 = (int)MathF.Ceiling((height - top) / ratio);
            int wide = x1 - x0, high = y1 - y0;
            var across = new float[wide * height];
            for (var y = 0; y < height; y++)
                for (var x = 0; x < wide; x++)
                    across[y * wide + x] = Sum(pixels.AsSpan(y * width, width), (x0 + x) * ratio - left, (x0 + x + 1) * ratio - left);
            var result = new byte[wide * high];
            for (var y = 0; y < high; y++)
            {
                float from = Math.Max(0, (y0 + y) * ratio + top), to = Math.Min(height, (y0 + y + 1) * ratio + top);
                for (var x = 0; x < wide; x++)
                {
                    float sum = 0;
                    for (var row = (int)from; row < to; row++)
                        sum += across[row * wide + x] * (Math.Min(to, row + 1) - Math.Max(from, row));
                    result[y * wide + x] = (byte)Math.Clamp(sum / (ratio * ratio) + 0.5f, 0, 255);
                }
            }
            return new GlyphImage(x0, -y0, wide, high, result);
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
