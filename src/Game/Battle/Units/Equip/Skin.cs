using OVMod.Engine.Models;
using OVMod.Engine.Rendering;

namespace OVMod.Entity;

/// <summary>A model's coat of paint.</summary>
public sealed class Skin : Component
{
    /// <summary>The tone of a model that paint covers.</summary>
    private const string Painted = "colour";

    private static readonly Dictionary<string, ToneSet> s_paints = [];

    /// <summary>The object's own model without one.</summary>
    public ModelView? m_skinRenderer;

    public Data.CharacterSkin? Reference { get; private set; }

    protected override void OnCreate() => m_skinRenderer ??= Get<ModelView>();

    /// <summary>Without a row the model wears its own colours.</summary>
    public void SetSkin(Data.CharacterSkin? reference)
    {
        Reference = reference;
        m_skinRenderer ??= Get<ModelView>();
        if (m_skinRenderer is { Model: { } model } view)
            view.Tones = reference is null or { IsOwnColours: true } ? null : PaintOf(model, reference);
    }

    private static ToneSet PaintOf(Model model, Data.CharacterSkin skin)
    {
        if (s_paints.TryGetValue(skin.Id, out var paint))
            return paint;
        var colour = new Vector3(Linear(skin.Color.R), Linear(skin.Color.G), Linear(skin.Color.B));
        return s_paints[skin.Id] = new ToneSet(skin.Id, model.Tones.ToDictionary(tone => tone.Name,
            tone => tone.Name == Painted ? tone.Tone with { Colour = colour } : tone.Tone));

        static float Linear(float channel) => MathF.Pow(channel, 2.2f);
    }
}
