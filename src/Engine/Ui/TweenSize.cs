namespace OVMod.Engine.Ui;

/// <summary>Changes width and height of the widget on its object.</summary>
public sealed class TweenSize : Tweener
{
    public Vector2 From { get; set; }
    public Vector2 To { get; set; }

    private Widget Target => field.Alive() ? field : field = Node.GetOrAdd<Widget>();

    protected override void Apply(float share) => Target.Size = From + (To - From) * share;
    public override void StartFromCurrent() => From = Target.Size;
}
