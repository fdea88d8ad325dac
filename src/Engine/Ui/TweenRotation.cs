namespace OVMod.Engine.Ui;

/// <summary>Rotates its object. The values are in degrees and may exceed a full turn.</summary>
public sealed class TweenRotation : Tweener
{
    public Vector3 From { get; set; }
    public Vector3 To { get; set; }

    protected override void Apply(float share) => Node.Euler = From + (To - From) * share;
    public override void StartFromCurrent() => From = Node.Euler;
}
