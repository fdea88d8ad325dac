using System.Runtime.CompilerServices;
using OVMod.Engine.Models;

namespace OVMod.Engine.Rendering;

/// <summary>The tones of a model as the shader reads them. They are computed once for each pair of model and tone set.</summary>
public static class Palette
{
    public const int MostTones = 12;

    private static readonly ConditionalWeakTable<Model, Dictionary<string, Vector4[]>> s_known = [];

    /// <summary>The model's own tones, or those of a set that has tones of the same names.</summary>
    public static Vector4[] Of(Model model, ToneSet? set = null)
    {
        var known = s_known.GetOrCreateValue(model);
        var name = set?.Name ?? "";
        if (known.TryGetValue(name, out var rows))
            return rows;
        rows = new Vector4[MostTones * 2];
        for (var i = 0; i < model.Tones.Length; i++)
        {
            var (toneName, tone) = model.Tones[i];
            if (set != null && set.Tones.TryGetValue(toneName, out var other))
                tone = other;
            rows[2 * i] = new(tone.Colour, tone.Rough);
            rows[2 * i + 1] = new(tone.Metal, tone.Glow, tone.Wear, 0);
        }
        return known[name] = rows;
    }
}
