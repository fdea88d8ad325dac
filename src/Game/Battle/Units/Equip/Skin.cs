using OVMod.Engine.Models;
using OVMod.Engine.Rendering;

namespace OVMod.Entity;

/// <summary>The paint of a model.</summary>
public sealed class Skin : Component
{
    /// <summary>The name of the model's colour that paint replaces.</summary>
    private const string Painted = "colour";

    // All models with the same skin share its paint, which is removed with the last of them.
    private static readonly Dictionary<string, (ToneSet Paint, int Users)> s_paints = [];

    private string? m_paintId;

    /// <summary>The painted model; the one on this object if not set.</summary>
    public ModelView? m_skinRenderer;

    public Data.CharacterSkin? Reference { get; private set; }

    protected override void OnCreate() => m_skinRenderer ??= Get<ModelView>();

    /// <summary>Paints the model. Null restores its own colours.</summary>
    public void SetSkin(Data.CharacterSkin? reference)
    {
        Reference = reference;
        m_skinRenderer ??= Get<ModelView>();
        if (m_skinRenderer is not { Model: { } model } view)
            return;
        UnloadMaterial();
        view.Tones = null;
        if (reference is null or { IsOwnColours: true })
            return;
        var (paint, users) = s_paints.TryGetValue(reference.Id, out var known) ? known : (MixPaint(model, reference), 0);
        s_paints[m_paintId = reference.Id] = (paint, users + 1);
        view.Tones = paint;
    }

    protected override void OnDestroy() => UnloadMaterial();

    private void UnloadMaterial()
    {
        if (m_paintId is not null && s_paints.Remove(m_paintId, out var held) && held.Users > 1)
            s_paints[m_paintId] = (held.Paint, held.Users - 1);
        m_paintId = null;
    }

    private static ToneSet MixPaint(Model model, Data.CharacterSkin skin)
    {
        var colour = new Vector3(Linear(skin.Color.R), Linear(skin.Color.G), Linear(skin.Color.B));
        return new ToneSet(skin.Id, model.Tones.ToDictionary(tone => tone.Name,
            tone => tone.Name == Painted ? tone.Tone with { Colour = colour } : tone.Tone));

        static float Linear(float channel) => MathF.Pow(channel, 2.2f);
    }
}
