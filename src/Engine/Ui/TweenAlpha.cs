/*
 * Turns the share that Tweener hands over into a widget's alpha between From and To.
 */
namespace OVMod.Engine.Ui;

/// <summary>Fades a widget and all below it.</summary>
public sealed class TweenAlpha : Tweener
{
    public float From { get; set; } = 1;
    public float To { get; set; } = 1;

    private Widget Target => field.Alive() ? field : field = Node.GetOrAdd<Widget>();

    /// <summary>
    /// Clamped since some curves overshoot: 0 to 1 at share 1.1 would give 1.1.
    /// </summary>
    protected override void Apply(float share) => Target.Alpha = Math.Clamp(From + (To - From) * share, 0, 1);
    public override void StartFromCurrent() => From = Target.Alpha;
}
