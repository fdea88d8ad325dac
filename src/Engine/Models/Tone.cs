using System.Globalization;

namespace OVMod.Engine.Models;

/// <summary>A material without textures: linear colour, roughness, metal, glow (times its colour) and how worn its edges are.</summary>
public readonly record struct Tone(Vector3 Colour, float Rough, float Metal = 0, float Glow = 0, float Wear = 0)
{
    /// <summary>"#2F5A90" as light.</summary>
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

/// <summary>Named tones. A model wears its own set, or another one that recolours it: a foe is a friend in other tones.</summary>
public sealed class ToneSet(string name, IReadOnlyDictionary<string, Tone> tones)
{
    public string Name { get; } = name;
    public IReadOnlyDictionary<string, Tone> Tones { get; } = tones;
}
