/*
 * Lists the SVG icons of a folder and draws them in a wanted size, line width and colour. The
 * names are read once, when the object is made, and serve AtlasDescription for its Icons elements.
 * Each drawing reads the SVG text again and changes it before it is parsed.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using SkiaSharp;
using Svg.Skia;

namespace OVMod.ContentBuilder.Atlases;

/// <summary>Draws the SVG icons, which all have a grid of 32 units and lines of 2 units.</summary>
public sealed partial class IconDrawer(Sources sources, string folder)
{
    public const float Grid = 32;

    /// <summary>
    /// Only lines written exactly like this are changed. Any other width in an icon stays as it is.
    /// </summary>
    [GeneratedRegex("stroke-width=\"2\"")]
    private static partial Regex Lines();

    public IReadOnlyList<string> Names { get; } =
        [.. sources.Files(folder, "*.svg").Select(file => Path.GetFileNameWithoutExtension(file)!)];

    /// <summary>Draws an icon. Small icons need thicker lines to be readable.</summary>
    public void Draw(SKCanvas canvas, string name, SKRect place, float line, SKColorF colour)
    {
        var file = $"{folder}/{name}.svg";
        if (!sources.Exists(file))
            throw new FileNotFoundException($"There is no icon \"{name}\"");
        // The width counts in units of the grid and is scaled with the icon: a line of 4 in an
        // icon 16 units wide comes out 2 units wide.
        var text = Lines().Replace(sources.ReadText(file), string.Create(CultureInfo.InvariantCulture, $"stroke-width=\"{line}\""));
        using var svg = new SKSvg();
        using var picture = svg.FromSvg(text) ?? throw new FormatException($"{file} cannot be drawn");
        // Modulate multiplies the colours, so white parts take the wanted colour and black parts
        // stay black.
        using var paint = new SKPaint { ColorFilter = SKColorFilter.CreateBlendMode((SKColor)colour, SKBlendMode.Modulate) };
        canvas.Save();
        canvas.Translate(place.Left, place.Top);
        // Only the width sets the scale, so an icon keeps its proportions in a place that is not
        // square.
        canvas.Scale(place.Width / Grid);
        canvas.DrawPicture(picture, paint);
        canvas.Restore();
    }
}
