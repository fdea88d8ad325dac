namespace OVMod.Engine.Ui;

/// <summary>
/// Groups widgets: they move with the panel, and can be cut off or fade out at its edges. A panel with a depth of its own is
/// a layer, and so is each object directly below the root: all on it is drawn above or below all on another layer. Other
/// panels are drawn in the order of the tree. In the 3D scene, a panel without one above it is drawn by the scene's cameras.
/// </summary>
public class UiPanel : Widget
{
    private int? m_depth;

    internal static readonly List<UiPanel> All = [];

    /// <summary>
    /// Order among layers: higher ones are drawn above, equal ones in the order of the tree. It is never lower than that of a
    /// panel which holds this one.
    /// </summary>
    public override int Depth
    {
        get => Above is { } above and not UiRoot ? Math.Max(m_depth ?? int.MinValue, above.Depth) : m_depth ?? 0;
        set => m_depth = value;
    }

    internal bool HasOwnDepth => m_depth != null;

    /// <summary>When off, the pointer ignores the panel and all on it, for example while a screen closes.</summary>
    public bool TakesTouches { get; set; } = true;

    /// <summary>The panel that holds this one.</summary>
    public UiPanel? Above => Node.Parent?.GetAbove<UiPanel>();

    /// <summary>Cuts off what extends beyond the edges.</summary>
    public bool Clip { get; set; }

    /// <summary>Is not cut off by the window of the panel that holds it, only by those further up.</summary>
    internal bool LiesOutside { get; init; }

    /// <summary>Units over which the content fades out at an edge, instead of being cut off hard.</summary>
    public float SoftLeft { get; set; }
    /// <inheritdoc cref="SoftLeft"/>
    public float SoftRight { get; set; }
    /// <inheritdoc cref="SoftLeft"/>
    public float SoftTop { get; set; }
    /// <inheritdoc cref="SoftLeft"/>
    public float SoftBottom { get; set; }

    /// <summary>How much of each soft edge is in use (left, top, right, bottom). A list needs no fading where it has reached its end.</summary>
    internal Vector4 SoftShare = Vector4.One;

    /// <summary>
    /// Moves the window through which the content is seen. A scroll view moves the object one way and this the other, so that
    /// the edges stay in place and the content moves.
    /// </summary>
    public Vector2 ClipOffset { get; set; }

    /// <summary>The part of the panel's space that is seen now.</summary>
    public Box ClipBox => Box.Moved(ClipOffset);

    internal override Box ViewBox => ClipBox;
    internal override Vector2 Shift => -ClipOffset;

    /// <summary>True while any part of the widget lies in the clipped window of this panel.</summary>
    public bool Shows(Widget widget)
    {
        if (!widget.Alive() || !widget.Node.IsActive)
            return false;
        if (!Clip)
            return true;
        if (!Matrix4x4.Invert(Node.World, out var back))
            return false;
        Box box = widget.ViewBox.Under(widget.Node.World * back), clip = ClipBox.Grown(-0.05f); // ignores an overlap of less than 0.05 units
        return box.Right > clip.Left && box.Left < clip.Right && box.Top > clip.Bottom && box.Bottom < clip.Top;
    }

    protected override void OnEnable() => All.Add(this);
    protected override void OnDisable() => All.Remove(this);
}
