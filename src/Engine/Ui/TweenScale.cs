namespace OVMod.Engine.Ui;

public sealed class TweenScale : Tweener
{
    public Vector3 From { get; set; } = Vector3.One;
    public Vector3 To { get; set; } = Vector3.One;

    protected override void Apply(float share) => Node.Scale = From + (To - From) * share;
    public override void StartFromCurrent() => From = Node.Scale;
    public override void EndAtCurrent() => To = Node.Scale;

    public static TweenScale Begin(Node node, Vector3 to, float seconds, string? curve = null)
    {
        var tween = ForCode<TweenScale>(node, seconds, curve);
        tween.To = to;
        tween.PlayForward();
        return tween;
    }
}
