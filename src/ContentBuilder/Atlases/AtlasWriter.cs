/*
 * Packs finished sprites into one texture and writes it as a PNG, with a text file that lists
 * where each sprite lies. Places are worked out first, because the height of the texture depends
 * on them; then the pixels are copied and the list is written from the same places. Sorting by
 * name, where heights are equal and in the list, keeps the output independent of the order in
 * which sprites arrive.
 */
using System.Globalization;
using System.Text;
using SkiaSharp;

namespace OVMod.ContentBuilder.Atlases;

/// <summary>Packs sprites into one texture, in rows, the tallest first.</summary>
public static class AtlasWriter
{
    /// <summary>
    /// The space around each sprite. It repeats the sprite's edge, so that neighbours do not mix when the texture is drawn
    /// smaller.
    /// </summary>
    private const int Gap = 4;

    public static void Write(BuildOutput output, string bundle, string name, IReadOnlyList<SpritePicture> sprites, int width = 2048)
    {
        var places = new Dictionary<SpritePicture, (int X, int Y)>();
        int x = 0, y = 0, row = 0;
        foreach (var sprite in sprites.OrderByDescending(sprite => sprite.Height).ThenBy(sprite => sprite.Names[0], StringComparer.Ordinal))
        {
            // A sprite that no longer fits starts a new row below the current one. As the tallest
            // come first, the first sprite of a row sets its height.
            if (x + sprite.Width + 2 * Gap > width)
                (x, y, row) = (0, y + row, 0);
            places[sprite] = (x + Gap, y + Gap);
            x += sprite.Width + 2 * Gap;
            row = Math.Max(row, sprite.Height + 2 * Gap);
        }
        // Rounds the height up to a multiple of 64: 130 becomes 192, and 128 stays 128.
        var height = (y + row + 63) / 64 * 64;

        var texels = new byte[width * height * 4];
        // The loops run Gap pixels beyond the sprite on each side, and Clamp leads them back to
        // its edge. For u from -4 to 0 the source is always column 0.
        foreach (var (sprite, (left, top)) in places)
            for (var v = -Gap; v < sprite.Height + Gap; v++)
                for (var u = -Gap; u < sprite.Width + Gap; u++)
                    sprite.Texels.AsSpan((Math.Clamp(v, 0, sprite.Height - 1) * sprite.Width + Math.Clamp(u, 0, sprite.Width - 1)) * 4, 4)
                        .CopyTo(texels.AsSpan(((top + v) * width + left + u) * 4));
        output.Write(bundle, name + ".png", Png(texels, width, height));

        var text = new StringBuilder();
        text.AppendLine(CultureInfo.InvariantCulture, $"{name} {width} {height}");
        // Each name gets its own line, so the names of one sprite share a place. A line holds the
        // name, the place and size in pixels, the size in screen units, the padding and the
        // border.
        foreach (var (sprite, (left, top)) in places.OrderBy(place => place.Key.Names[0], StringComparer.Ordinal))
            foreach (var alias in sprite.Names)
                text.AppendJoin(' ', ((IEnumerable<object>)[alias, left, top, sprite.Width, sprite.Height, sprite.Size.Width, sprite.Size.Height])
                    .Concat(sprite.Padding.Concat(sprite.Border).Cast<object>())
                    .Select(value => Convert.ToString(value, CultureInfo.InvariantCulture))).AppendLine();
        // AppendLine uses the line ends of the system, so they are made equal for every system.
        output.Write(bundle, name + ".atlas", text.ToString().ReplaceLineEndings("\n"));
    }

    private static byte[] Png(byte[] texels, int width, int height)
    {
        unsafe
        {
            // The pixmap only points to the array and does not copy it. The array must therefore
            // stay pinned until Encode has finished.
            fixed (byte* start = texels)
            {
                using var map = new SKPixmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul), (nint)start, width * 4);
                using var data = map.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.AllFilters, 6));
                return data?.ToArray() ?? throw new InvalidOperationException("The atlas cannot be written as PNG");
            }
        }
    }
}
