namespace OVMod.Engine.Ui;

/// <summary>
/// The part of an object that takes the pointer. As long as no size is given it is the widget's rectangle. Buttons and
/// their kin bring one along; switched off, the pointer goes to what lies behind.
/// </summary>
public sealed class TouchBox : Component
{
    /// <summary>A size of its own, in units; 0 follows the widget.</summary>
    public Vector2 BoxSize { get; set; }

    /// <summary>Its middle, from the object; counts only with a size of its own.</summary>
    public Vector2 Center { get; set; }

    /// <summary>Units by which it reaches over the widget's edges.</summary>
    public float Reach { get; set; }

    public Box Box => (BoxSize != Vector2.Zero ? Box.Around(Center, BoxSize) : Node.Get<Widget>()?.ViewBox ?? default).Grown(Reach);

    internal int Depth => Node.Get<Widget>() is { } widget ? widget is UiPanel ? 0 : widget.Depth : Node.GetBelow<Widget>()?.Depth ?? 0;
}
