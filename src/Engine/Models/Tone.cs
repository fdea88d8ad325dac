using System.Globalization;

namespace OVMod.Engine.Models;

/// <summary>A material without textures: linear colour, roughness, metal, glow (times its colour) and how worn its edges are.</summary>
public readonly record struct Tone(Vector3 Colour, float Rough, float Metal = 0, float Glow = 0, float Wear = 0)
{
    /// <summary>Parses a colour such as "#2F5A90" into linear light.</summary>
    public static bool TryParseColour(string text, out Vector3 colour)
    {
        colour = default;
        if (text.Length != 7 || text[0] != '#' || !int.TryParse(text.AsSpan(1), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var rgb))
            return false;
        colour = new(Linear(rgb >> 16), Linear(rgb >> 8), Linear(rgb));
        return true;

        static float Linear(int channel) => MathF.Pow((channel & 255) / 255f, 2.2f);
    }
}

/// <summary>Named tones. A model uses its own unless it is given another set: a foe is the same model in other colours.</summary>
public sealed class ToneSet(string name, IReadOnlyDictionary<string, Tone> tones)
{
    public string Name { get; } = name;
    public IReadOnlyDictionary<string, Tone> Tones { get; } = tones;
}
