/*
 * Looks up easing functions by name for code that moves a value over time. Most entries are built
 * from a few helpers: an "out" curve is its "in" curve turned round, 1 - in(1 - t), and an
 * "in-out" curve joins a half-size copy of each. Back, elastic and spring curves leave the range 0
 * to 1 on the way, so users of a result must bear that.
 */
namespace OVMod.Engine;

/// <summary>Named easing curves: share of the time (0 to 1) to share of the way.</summary>
public static class Curves
{
    /// <summary>
    /// Must stay above Default, since static fields are set in the order of the text and Default
    /// reads this table.
    /// </summary>
    private static readonly Dictionary<string, Func<float, float>> s_named = new(StringComparer.OrdinalIgnoreCase)
    {
        ["linear"] = t => t,
        ["easeInSine"] = t => 1 - MathF.Cos(t * MathF.PI / 2),
        ["easeOutSine"] = t => MathF.Sin(t * MathF.PI / 2),
        ["easeInOutSine"] = t => (1 - MathF.Cos(t * MathF.PI)) / 2,
        ["easeInQuad"] = t => In(t, 2),
        ["easeOutQuad"] = t => 1 - In(1 - t, 2),
        ["easeInOutQuad"] = t => InOut(t, 2),
        ["easeInCubic"] = t => In(t, 3),
        ["easeOutCubic"] = t => 1 - In(1 - t, 3),
        ["easeInOutCubic"] = t => InOut(t, 3),
        ["easeInQuart"] = t => In(t, 4),
        ["easeOutQuart"] = t => 1 - In(1 - t, 4),
        ["easeInOutQuart"] = t => InOut(t, 4),
        ["easeInQuint"] = t => In(t, 5),
        ["easeOutQuint"] = t => 1 - In(1 - t, 5),
        ["easeInOutQuint"] = t => InOut(t, 5),
        ["easeInExpo"] = t => t <= 0 ? 0 : MathF.Pow(2, 10 * (t - 1)),
        ["easeOutExpo"] = t => t >= 1 ? 1 : 1 - MathF.Pow(2, -10 * t),
        ["easeInBack"] = BackIn,
        ["easeOutBack"] = t => 1 - BackIn(1 - t),
        ["easeInOutBack"] = t => t < 0.5f ? BackIn(2 * t) / 2 : 1 - BackIn(2 - 2 * t) / 2,
        ["easeOutElastic"] = ElasticOut,
        ["easeInElastic"] = t => 1 - ElasticOut(1 - t),
        ["easeInOutElastic"] = t => t < 0.5f ? (1 - ElasticOut(1 - 2 * t)) / 2 : (1 + ElasticOut(2 * t - 1)) / 2,
        ["easeOutBounce"] = Bounce,
        ["easeInBounce"] = t => 1 - Bounce(1 - t),
        ["spring"] = t => (MathF.Sin(t * MathF.PI * (0.2f + 2.5f * t * t * t)) * MathF.Pow(1 - t, 2.2f) + t) * (1 + 1.2f * (1 - t)),
    };

    /// <summary>The game's usual curve where none is named.</summary>
    public static readonly Func<float, float> Default = s_named["easeOutCubic"];

    public static bool Has(string name) => s_named.ContainsKey(name);

    /// <summary>
    /// An empty name quietly gives Default; an unknown one gives it too, but with a warning. Has
    /// tests a name without logging.
    /// </summary>
    public static Func<float, float> Get(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return Default;
        if (s_named.TryGetValue(name, out var curve))
            return curve;
        Log.Warning($"No curve \"{name}\"");
        return Default;
    }

    /// <summary>
    /// The clamp holds the power curves at their ends when t runs past 0 or 1; linear, for one, has
    /// no such guard.
    /// </summary>
    private static float In(float t, int power) => MathF.Pow(Math.Clamp(t, 0, 1), power);
    /// <summary>
    /// With power 2, t = 0.25 gives 0.125 and t = 0.75 gives 0.875.
    /// </summary>
    private static float InOut(float t, int power) => t < 0.5f ? In(2 * t, power) / 2 : 1 - In(2 - 2 * t, power) / 2;
    /// <summary>
    /// Negative until t is about 0.63, which makes the pull back: t = 0.5 gives about -0.088.
    /// </summary>
    private static float BackIn(float t) => t * t * (2.70158f * t - 1.70158f);

    /// <summary>
    /// The end is pinned because the formula gives about 1.0005 at t = 1. The peak is high: t =
    /// 0.15 gives about 1.35.
    /// </summary>
    private static float ElasticOut(float t) =>
        t <= 0 ? 0 : t >= 1 ? 1 : MathF.Pow(2, -10 * t) * MathF.Sin((t - 0.075f) * MathF.Tau / 0.3f) + 1;

    /// <summary>
    /// Four parabolas that meet at 1. Each later branch first shifts t to the middle of its arc,
    /// and the second t in the product is already the shifted one. At t = 1.5 / 2.75 the shifted t
    /// is 0, which gives the low point 0.75.
    /// </summary>
    private static float Bounce(float t)
    {
        const float k = 7.5625f;
        if (t < 1 / 2.75f)
            return k * t * t;
        if (t < 2 / 2.75f)
            return k * (t -= 1.5f / 2.75f) * t + 0.75f;
        if (t < 2.5f / 2.75f)
            return k * (t -= 2.25f / 2.75f) * t + 0.9375f;
        return k * (t -= 2.625f / 2.75f) * t + 0.984375f;
    }
}
