/*
 * Turns the colour texts of the descriptions into SKColorF values. Parse takes a text apart at its
 * outermost sign and calls itself for the parts, down to a hex value or a name. AtlasDescription
 * adds all names before drawing starts, and from then on the sprite threads only read them.
 */
using System.Globalization;
using SkiaSharp;

namespace OVMod.ContentBuilder.Atlases;

/// <summary>
/// Reads colours as the descriptions write them: "#16222F", a name, "amber/34" for 34 % opacity, or "grade5+panel*0.8" for a
/// mixture with 80 % of the second colour.
/// </summary>
public sealed class Colours
{
    private readonly Dictionary<string, SKColorF> m_names = new(StringComparer.Ordinal)
    {
        ["white"] = new(1, 1, 1),
        ["black"] = new(0, 0, 0),
    };

    public void Add(string name, string value) => m_names.Add(name, Parse(value));

    public SKColorF Parse(string text)
    {
        // The slash is looked for first, so in "black+white*0.5/34" the opacity applies to the
        // whole mixture.
        if (text.IndexOf('/') is > 0 and var slash)
            return Parse(text[..slash]).WithAlpha(Number(text[(slash + 1)..]) / 100);
        if (text.IndexOf('+') is > 0 and var plus)
        {
            var star = text.IndexOf('*');
            var (from, to, part) = (Parse(text[..plus]), Parse(text[(plus + 1)..star]), Number(text[(star + 1)..]));
            // "black+white*0.8" gives 0.8 for red, green and blue. The alpha of both colours is
            // dropped, and the mixture is opaque.
            return new SKColorF(
                from.Red + (to.Red - from.Red) * part, from.Green + (to.Green - from.Green) * part, from.Blue + (to.Blue - from.Blue) * part);
        }
        if (text.StartsWith('#') && SKColor.TryParse(text, out var colour))
            return colour;
        return m_names.TryGetValue(text, out var named) ? named : throw new FormatException($"There is no colour \"{text}\"");
    }

    /// <summary>
    /// The invariant culture makes "0.8" mean the same whatever the language of the system.
    /// </summary>
    public static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
