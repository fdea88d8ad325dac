/*
 * Blends a node's scale linearly without clamping, so 1 to 2 at share 1.1 gives 2.1.
 */
namespace OVMod.Engine.Ui;

public sealed class TweenScale : Tweener
{
    public Vector3 From { get; set; } = Vector3.One;
    public Vector3 To { get; set; } = Vector3.One;

    protected override void Apply(float share) => Node.Scale = From + (To - From) * share;
    public override void StartFromCurrent() => From = Node.Scale;
}
