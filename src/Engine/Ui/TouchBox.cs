namespace OVMod.Engine.Ui;

/// <summary>
/// The area in which an object reacts to the pointer. Without a size of its own it is the widget's rectangle. Buttons and
/// other controls add one by themselves. While it is off, the pointer reaches what lies behind.
/// </summary>
public sealed class TouchBox : Component
{
    /// <summary>The box's size in units. When 0, the box has the size of the object's widget.</summary>
    public Vector2 BoxSize { get; set; }

    /// <summary>The box's middle relative to the object. Only used when BoxSize is set.</summary>
    public Vector2 Center { get; set; }

    /// <summary>Units by which the box extends beyond these edges on all sides.</summary>
    public float Reach { get; set; }

    public Box Box => (BoxSize != Vector2.Zero ? Box.Around(Center, BoxSize) : Node.Get<Widget>()?.ViewBox ?? default).Grown(Reach);

    /// <summary>Since when the object is on the screen as it is now, by <see cref="Reading.Now"/>.</summary>
    internal double SeenSince { get; set; }

    protected override void OnEnable() => SeenSince = Reading.Now;

    internal int Depth => Node.Get<Widget>() is { } widget ? widget is UiPanel ? 0 : widget.Depth : Node.GetBelow<Widget>()?.Depth ?? 0;
}
