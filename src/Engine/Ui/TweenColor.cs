namespace OVMod.Engine.Ui;

/// <summary>Changes the colour of the widget on its object.</summary>
public sealed class TweenColor : Tweener
{
    public Color From { get; set; } = Color.White;
    public Color To { get; set; } = Color.White;

    private Widget Target => field.Alive() ? field : field = Node.GetOrAdd<Widget>();

    protected override void Apply(float share) => Target.Color = Color.Lerp(From, To, share);
    public override void StartFromCurrent() => From = Target.Color;
}
