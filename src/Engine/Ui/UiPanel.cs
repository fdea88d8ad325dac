namespace OVMod.Engine.Ui;

/// <summary>
/// Holds widgets together: they can be cut off at its edges (or fade out there) and move with it. A panel with a depth of
/// its own is a layer, as each object right below the root is: all on it draws above or below all on another layer. Other
/// panels draw where they stand in the tree. A panel with no other above it, in the 3D scene, is drawn by the scene's cameras.
/// </summary>
public class UiPanel : Widget
{
    private int? m_depth;

    internal static readonly List<UiPanel> All = [];

    /// <summary>Order among layers: higher draws above; equals draw in the order of the tree. Never less than that of a screen which holds it.</summary>
    public override int Depth
    {
        get => Above is { } above and not UiRoot ? Math.Max(m_depth ?? int.MinValue, above.Depth) : m_depth ?? 0;
        set => m_depth = value;
    }

    internal bool HasOwnDepth => m_depth != null;

    /// <summary>Off, the pointer goes through the panel and all on it, as while a screen closes.</summary>
    public bool TakesTouches { get; set; } = true;

    /// <summary>The panel that holds this one.</summary>
    public UiPanel? Above => Node.Parent?.GetAbove<UiPanel>();

    /// <summary>Cuts off what reaches over the edges.</summary>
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

    /// <summary>Share of the soft edges in use: a list that shows its end needs no fade there. Left, top, right, bottom.</summary>
    internal Vector4 SoftShare = Vector4.One;

    /// <summary>
    /// Moves the window through which the content is seen. A scroll view moves the object one way and this the other, so
    /// that the edges stay and the content travels.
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
        Box box = widget.ViewBox.Under(widget.Node.World * back), clip = ClipBox.Grown(-0.05f); // not for a hair's breadth
        return box.Right > clip.Left && box.Left < clip.Right && box.Top > clip.Bottom && box.Bottom < clip.Top;
    }

    protected override void OnEnable() => All.Add(this);
    protected override void OnDisable() => All.Remove(this);
}
