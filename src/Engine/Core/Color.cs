/*
 * Holds a colour as four floats, with arithmetic for tints and fades, and converts it to packed
 * bytes and from text. Nothing limits the channels to 0 to 1 except Packed, which cuts off any
 * shine above 1. Hex text has red in its highest byte while Packed has it in the lowest, so the
 * two numbers are not interchangeable.
 */
using System.Globalization;

namespace OVMod.Engine;

/// <summary>A colour with red, green, blue and alpha from 0 to 1 (more than 1 shines).</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1), Black = new(0, 0, 0), Clear = new(0, 0, 0, 0);

    public Color WithAlpha(float alpha) => this with { A = alpha };

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);
    /// <summary>
    /// Scales alpha too; use WithAlpha afterwards to keep the old one.
    /// </summary>
    public static Color operator *(Color a, float b) => new(a.R * b, a.G * b, a.B * b, a.A * b);
    /// <summary>
    /// The share t is not clamped, so an overshooting curve gives colours beyond both ends.
    /// </summary>
    public static Color Lerp(Color a, Color b, float t) => new(a.R + (b.R - a.R) * t, a.G + (b.G - a.G) * t, a.B + (b.B - a.B) * t, a.A + (b.A - a.A) * t);

    /// <summary>Red in the lowest byte, as vertex buffers want it.</summary>
    public uint Packed => Byte(R) | Byte(G) << 8 | Byte(B) << 16 | Byte(A) << 24;

    /// <summary>
    /// Adding 0.5 rounds to the nearest byte: 0.5 gives 127.5 + 0.5 = 128.
    /// </summary>
    private static uint Byte(float v) => (uint)(Math.Clamp(v, 0, 1) * 255 + 0.5f);

    public Vector4 ToVector() => new(R, G, B, A);

    /// <summary>"#RRGGBB", "#RRGGBBAA" (the # may be missing) or "r,g,b[,a]".</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        color = White;
        text = text.Trim();
        if (text.Contains(','))
        {
            // Alpha stays 1 when only three numbers are given. A fifth part fails the parse, and
            // so do fewer than three.
            Span<float> parts = [1, 1, 1, 1];
            var n = 0;
            foreach (var range in text.Split(','))
                if (n == 4 || !float.TryParse(text[range], NumberStyles.Float, CultureInfo.InvariantCulture, out parts[n++]))
                    return false;
            color = new Color(parts[0], parts[1], parts[2], parts[3]);
            return n >= 3;
        }
        if (text.StartsWith("#"))
            text = text[1..];
        if (text.Length is not (6 or 8) || !uint.TryParse(text, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var hex))
            return false;
        // Six digits get full alpha: FF8000 becomes FF8000FF, which reads as 1, 0.502, 0, 1.
        if (text.Length == 6)
            hex = hex << 8 | 0xFF;
        color = new Color((hex >> 24) / 255f, (hex >> 16 & 255) / 255f, (hex >> 8 & 255) / 255f, (hex & 255) / 255f);
        return true;
    }

    public static Color Parse(string text) => TryParse(text, out var color) ? color : throw new FormatException($"\"{text}\" is no colour");
}
