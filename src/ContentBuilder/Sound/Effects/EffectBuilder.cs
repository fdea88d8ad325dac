/*
 * Plans one step for each effect, which renders its takes, writes each as a recording and then
 * describes them together.
 */
namespace OVMod.ContentBuilder.Sound.Effects;

/// <summary>Creates every sound of <see cref="EffectList"/> in the bundle "program/sounds".</summary>
public sealed class EffectBuilder : IBuilder
{
    private const string Bundle = "program/sounds";

    public IEnumerable<BuildStep> Steps(Sources sources) => EffectList.All.Select(effect =>
        new BuildStep("sounds/" + effect.Name, ["src/ContentBuilder/Sound"], output => Build(output, effect)));

    private static void Build(BuildOutput output, Effect effect)
    {
        // Lazy: the takes are made one by one when the list for Describe is filled.
        var takes = Enumerable.Range(0, effect.Takes).Select(n =>
        {
            using var sound = effect.Make(n);
            // A wanted loudness of -22 and a measured one of -18 give -4 dB.
            return Recording.Write(output, Bundle, effect.Takes > 1 ? $"{effect.Name}-{n + 1}" : effect.Name, sound, Mono.Db(effect.Loudness - Loudness.Strike(sound)));
        });
        Recording.Describe(output, Bundle, effect.Name, effect.Kind, effect.Loops, [.. takes], effect.Far);
    }
}
