/*
 * Holds a finished sprite as 8-bit RGBA pixels with its measures, and makes it from drawing
 * commands or from an image. Draw sets up a canvas in screen units and passes its result to
 * FromImage, which loaded pictures enter directly. Both ways therefore end with the same pixel
 * format and the same treatment of transparent pixels.
 */
using SkiaSharp;

namespace OVMod.ContentBuilder.Atlases;

/// <summary>A drawn sprite: its pixels, whose colours are not multiplied by alpha, and its measures in screen units.</summary>
public sealed record SpritePicture(
    IReadOnlyList<string> Names, int Width, int Height, byte[] Texels, SKSize Size, float[] Padding, float[] Border)
{
    /// <summary>Pixels for each screen unit.</summary>
    public const int Scale = 2;

    /// <summary>
    /// Draws a sprite in screen units, with its box at the origin. It uses 16-bit floats, because faint glows need more than
    /// 8 bits.
    /// </summary>
    public static SpritePicture Draw(IReadOnlyList<string> names, SKSize size, float[] padding, float[] border, Action<SKCanvas> draw)
    {
        // Rounding up keeps a part of a pixel from being cut off. A width of 32 with a padding of
        // 8 on both sides gives 96 pixels, and 23.5 without padding gives 47.
        var width = (int)MathF.Ceiling((padding[0] + size.Width + padding[2]) * Scale);
        var height = (int)MathF.Ceiling((padding[1] + size.Height + padding[3]) * Scale);
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.RgbaF16, SKAlphaType.Premul));
        surface.Canvas.Scale(Scale);
        // The shift comes after the scale, so it counts in screen units. It puts 0 0 at the corner
        // of the box, inside the padding.
        surface.Canvas.Translate(padding[0], padding[1]);
        draw(surface.Canvas);
        using var image = surface.Snapshot();
        return FromImage(names, image, size, padding, border);
    }

    public static SpritePicture FromImage(IReadOnlyList<string> names, SKImage image, SKSize size, float[] padding, float[] border)
    {
        var texels = new byte[image.Width * image.Height * 4];
        unsafe
        {
            // Skia writes straight into the pinned array, and converts the pixels to 8 bits and
            // divides the colours by alpha on the way.
            fixed (byte* start = texels)
                if (!image.ReadPixels(new SKImageInfo(image.Width, image.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul), (nint)start, image.Width * 4, 0, 0))
                    throw new InvalidOperationException($"{names[0]} cannot be read back");
        }
        // Only colours change here. Alpha stays 0 where it was, so the sprite looks the same at
        // its own size.
        Spread(texels, image.Width, image.Height);
        return new SpritePicture(names, image.Width, image.Height, texels, size, padding, border);
    }

    /// <summary>Gives transparent pixels the colour of their neighbours. Otherwise a scaled sprite would get a dark edge.</summary>
    private static void Spread(byte[] texels, int width, int height)
    {
        // The order must match that of dx and dy below: three neighbours above, left and right,
        // then three below.
        Span<int> around = [-width - 1, -width, -width + 1, -1, 1, width - 1, width, width + 1];
        var known = new bool[width * height];
        for (var i = 0; i < known.Length; i++)
            known[i] = texels[i * 4 + 3] > 0;
        // Pixels filled in a pass count as known only from the next pass. Otherwise colours would
        // run on to the right and downwards within one pass. Four passes carry them four pixels
        // out.
        var next = (bool[])known.Clone();
        for (var pass = 0; pass < 4; pass++)
        {
            for (var y = 0; y < height; y++)
                for (var x = 0; x < width; x++)
                {
                    var i = y * width + x;
                    if (known[i])
                        continue;
                    int red = 0, green = 0, blue = 0, count = 0;
                    for (var n = 0; n < 8; n++)
                    {
                        var (dx, dy) = (n is 0 or 3 or 5 ? -1 : n is 2 or 4 or 7 ? 1 : 0, n < 3 ? -1 : n > 4 ? 1 : 0);
                        // The bounds are tested before the index is used. At x = 0 the offset -1
                        // would otherwise reach the last pixel of the row above.
                        if (x + dx < 0 || x + dx >= width || y + dy < 0 || y + dy >= height || !known[i + around[n]])
                            continue;
                        var at = (i + around[n]) * 4;
                        red += texels[at];
                        green += texels[at + 1];
                        blue += texels[at + 2];
                        count++;
                    }
                    // A pixel without known neighbours waits for a later pass, which also avoids
                    // dividing by zero. The others get the plain average, rounded down: 10 and 11
                    // give 10.
                    if (count == 0)
                        continue;
                    (texels[i * 4], texels[i * 4 + 1], texels[i * 4 + 2]) = ((byte)(red / count), (byte)(green / count), (byte)(blue / count));
                    next[i] = true;
                }
            next.CopyTo(known, 0);
        }
    }
}
