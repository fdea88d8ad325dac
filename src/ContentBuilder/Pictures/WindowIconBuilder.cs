/*
 * Renders the SVG of the window icon to a PNG with a transparent background, in a single build
 * step.
 */
using SkiaSharp;
using Svg.Skia;

namespace OVMod.ContentBuilder.Pictures;

/// <summary>Draws the icon of the game's window.</summary>
public sealed class WindowIconBuilder : IBuilder
{
    private const string Source = "content/pictures/window-icon.svg";

    public IEnumerable<BuildStep> Steps(Sources sources) =>
    [
        new("pictures/window-icon", [Source], output =>
        {
            using var svg = new SKSvg();
            // Without a picture there is nothing to save, so null fails the step here.
            _ = svg.FromSvg(sources.ReadText(Source)) ?? throw new FormatException($"{Source} cannot be drawn");
            svg.Save(output.PathOf("program/window", "icon.png"), SKColors.Transparent);
        }),
    ];
}
