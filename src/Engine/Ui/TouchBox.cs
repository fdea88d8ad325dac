namespace OVMod.Engine.Ui;

/// <summary>
/// The area in which an object reacts to the pointer. Without a size of its own it is the widget's rectangle. Buttons and
/// other controls add one by themselves. While it is off, the pointer reaches what lies behind.
/// </summary>
public sealed class TouchBox : Component
{
    /// <summary>A size of its own, in units; 0 follows the widget.</summary>
    public Vector2 BoxSize { get; set; }

    /// <summary>Its middle relative to the object; used only with a size of its own.</summary>
    public Vector2 Center { get; set; }

    /// <summary>Units by which it extends beyond the widget's edges.</summary>
    public float Reach { get; set; }

    public Box Box => (BoxSize != Vector2.Zero ? Box.Around(Center, BoxSize) : Node.Get<Widget>()?.ViewBox ?? default).Grown(Reach);

    internal int Depth => Node.Get<Widget>() is { } widget ? widget is UiPanel ? 0 : widget.Depth : Node.GetBelow<Widget>()?.Depth ?? 0;
}
