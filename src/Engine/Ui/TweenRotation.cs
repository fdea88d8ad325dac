namespace OVMod.Engine.Ui;

/// <summary>Rotates its object. The values are in degrees and may exceed a full turn.</summary>
public sealed class TweenRotation : Tweener
{
    public Vector3 From { get; set; }
    public Vector3 To { get; set; }

    protected override void Apply(float share) => Node.Euler = From + (To - From) * share;
    public override void StartFromCurrent() => From = Node.Euler;
    public override void EndAtCurrent() => To = Node.Euler;

    public static TweenRotation Begin(Node node, Vector3 to, float seconds, string? curve = null)
    {
        var tween = ForCode<TweenRotation>(node, seconds, curve);
        tween.To = to;
        tween.PlayForward();
        return tween;
    }
}
