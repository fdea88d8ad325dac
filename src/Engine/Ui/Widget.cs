using OVMod.Engine.Templates;

namespace OVMod.Engine.Ui;

/// <summary>
/// A rectangle on its object: the base of all that is drawn, and by itself an invisible box that holds others.
/// Its place follows from the object's position and the pivot, or from distances to the parent's box
/// (<see cref="Left"/> and its kin), which are kept whenever something changes size.
/// </summary>
[ImpliedBy("width", "height", "left", "right", "top", "bottom", "centerX", "centerY", "pivot", "depth", "alpha", "tint")]
public class Widget : Component
{
    private float m_width = float.NaN, m_height = float.NaN;
    private float m_left = float.NaN, m_right = float.NaN, m_top = float.NaN, m_bottom = float.NaN, m_centerX = float.NaN, m_centerY = float.NaN;
    private bool m_isPlaced, m_placeChanged;
    private Box m_placedIn;
    private Vector2 m_placedSize;

    internal readonly UiShape Shape = new();
    internal bool ShapeChanged = true;
    internal Vector3 LastSeen;

    // ---------- size ----------

    /// <summary>In units. Without a size of its own, it follows from the content (a sprite's own size, a text's width).</summary>
    public float Width
    {
        get => float.IsNaN(m_width) ? NaturalSize.X : m_width;
        set => SetSize(ref m_width, value);
    }

    /// <inheritdoc cref="Width"/>
    public float Height
    {
        get => float.IsNaN(m_height) ? NaturalSize.Y : m_height;
        set => SetSize(ref m_height, value);
    }

    public Vector2 Size
    {
        get => new(Width, Height);
        set => (Width, Height) = (value.X, value.Y);
    }

    public bool HasOwnWidth => !float.IsNaN(m_width);
    public bool HasOwnHeight => !float.IsNaN(m_height);

    /// <summary>The size that the content asks for.</summary>
    public virtual Vector2 NaturalSize => ContentSize;

    /// <summary>What a grid or a table on this object needs.</summary>
    internal Vector2 ContentSize { get; set => Repaint(ref field, value); }

    public Pivot Pivot
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            m_placeChanged = true;
            MarkChanged();
        }
    } = Pivot.Center;

    /// <summary>The rectangle in the object's own space.</summary>
    public virtual Box Box
    {
        get
        {
            Vector2 size = Size, share = Pivot.Share();
            return new Box(-share.X * size.X, -share.Y * size.Y, (1 - share.X) * size.X, (1 - share.Y) * size.Y);
        }
    }

    /// <summary>The rectangle that can be seen and touched.</summary>
    internal virtual Box ViewBox => Box;

    // ---------- place ----------

    /// <summary>Distance from the parent's left side; with <see cref="Right"/> too, the width follows the parent.</summary>
    public float Left { get => m_left; set => SetPlace(ref m_left, value); }

    /// <summary>Distance inwards from the parent's right side.</summary>
    public float Right { get => m_right; set => SetPlace(ref m_right, value); }

    /// <summary>Distance downwards from the parent's top.</summary>
    public float Top { get => m_top; set => SetPlace(ref m_top, value); }

    /// <summary>Distance upwards from the parent's foot.</summary>
    public float Bottom { get => m_bottom; set => SetPlace(ref m_bottom, value); }

    /// <summary>How far the middle stands right of the parent's middle.</summary>
    public float CenterX { get => m_centerX; set => SetPlace(ref m_centerX, value); }

    /// <summary>How far the middle stands above the parent's middle.</summary>
    public float CenterY { get => m_centerY; set => SetPlace(ref m_centerY, value); }

    /// <summary>
    /// How far a row runs over the end of its parent; 0 if this is no row. A row is as wide as its parent allows, and begins inside it
    /// at a distance from its top or foot. Where a tweener or code has moved it to does not count.
    /// </summary>
    internal float Overhang(in Box parent) => float.IsNaN(m_left) || float.IsNaN(m_right) ? 0
        : m_top >= 0 && float.IsNaN(m_bottom) ? m_top + Height - parent.Height
        : m_bottom >= 0 && float.IsNaN(m_top) ? m_bottom + Height - parent.Height : 0;

    /// <summary>Whether its height follows the parent's.</summary>
    internal bool IsPage => !float.IsNaN(m_top) && !float.IsNaN(m_bottom);

    /// <summary>Takes all distances away: the object's position counts again.</summary>
    public void ForgetPlace()
    {
        m_left = m_right = m_top = m_bottom = m_centerX = m_centerY = float.NaN;
        m_isPlaced = false;
    }

    /// <summary>Puts the widget and all below it in their places now, instead of at the end of the frame.</summary>
    public void PlaceNow() => Layout.Run(Node);

    /// <summary>Moves the object to its place in the parent's box, if anything has changed since the last time.</summary>
    internal void PlaceIn(in Box parent)
    {
        if (!m_isPlaced)
            return;
        var size = Size;
        if (!m_placeChanged && parent == m_placedIn && size == m_placedSize)
            return;
        if (!float.IsNaN(m_left) && !float.IsNaN(m_right))
            Width = Math.Max(0, parent.Width - m_left - m_right);
        if (!float.IsNaN(m_top) && !float.IsNaN(m_bottom))
            Height = Math.Max(0, parent.Height - m_top - m_bottom);
        size = Size;
        var share = Pivot.Share();
        var at = Node.Position;
        if (!float.IsNaN(m_left))
            at.X = parent.Left + m_left + share.X * size.X;
        else if (!float.IsNaN(m_right))
            at.X = parent.Right - m_right - (1 - share.X) * size.X;
        else if (!float.IsNaN(m_centerX))
            at.X = parent.Center.X + m_centerX + (share.X - 0.5f) * size.X;
        if (!float.IsNaN(m_top))
            at.Y = parent.Top - m_top - (1 - share.Y) * size.Y;
        else if (!float.IsNaN(m_bottom))
            at.Y = parent.Bottom + m_bottom + share.Y * size.Y;
        else if (!float.IsNaN(m_centerY))
            at.Y = parent.Center.Y + m_centerY + (share.Y - 0.5f) * size.Y;
        m_placeChanged = false;
        m_placedIn = parent;
        m_placedSize = size;
        RestPosition = at;
        Node.Position = at + new Vector3(Shift, 0) + Way;
        Node.Jump();
    }

    /// <summary>Gives a second widget on an object the rectangle of the first one, unless it has its own.</summary>
    internal void Follow(Widget first)
    {
        if (!m_follows && (m_isPlaced || HasOwnWidth || HasOwnHeight))
            return;
        m_follows = true;
        Size = first.Size;
        Pivot = first.Pivot;
    }

    private bool m_follows;

    /// <summary>The position that the layout gives the object, without a tweener's offset.</summary>
    internal Vector3? RestPosition { get; private set; }

    /// <summary>The offset that a tweener adds to the object's position.</summary>
    internal Vector3 Way { get; private set; }

    internal void SetWay(Vector3 way, Vector3 restElse)
    {
        Way = way;
        Node.Position = (RestPosition ?? restElse) + new Vector3(Shift, 0) + way;
    }

    /// <summary>
    /// Sets the position that a grid or a table gives to the object. Does nothing while it stays the same, so that a running
    /// tweener is not disturbed.
    /// </summary>
    internal void RestAt(Vector3 place)
    {
        if (RestPosition == place)
            return;
        RestPosition = place;
        Node.Position = place + Way;
        Node.Jump();
    }

    /// <summary>The offset that scrolling adds to the position.</summary>
    internal virtual Vector2 Shift => Vector2.Zero;

    private void SetPlace(ref float field, float value)
    {
        if (field.Equals(value))
            return;
        field = value;
        m_placeChanged = true;
        m_isPlaced = true;
    }

    private void SetSize(ref float field, float value)
    {
        if (field.Equals(value))
            return;
        field = value;
        OnResized();
        MarkChanged();
    }

    /// <summary>Called when a size has been set.</summary>
    protected virtual void OnResized() { }

    // ---------- look ----------

    /// <summary>Order within the panel: higher ones are drawn above, equal ones in the order of the tree.</summary>
    public virtual int Depth { get; set; }

    /// <summary>The widget's own colour. It does not affect the widgets below; <see cref="Tint"/> does.</summary>
    public Color Color { get; set => Repaint(ref field, value); } = Color.White;

    /// <summary>Colours this widget and all below it.</summary>
    public Color Tint { get; set; } = Color.White;

    /// <summary>Fades this widget and all below it.</summary>
    public float Alpha
    {
        get => Tint.A;
        set => Tint = Tint.WithAlpha(value);
    }

    /// <summary>Makes the widget draw its shape anew before the next picture.</summary>
    public void MarkChanged() => ShapeChanged = true;

    /// <summary>Sets a field that the widget's shape depends on.</summary>
    private protected void Repaint<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        MarkChanged();
    }

    /// <summary>Fills the shape, in the object's own space. Called only after a change.</summary>
    protected internal virtual void Draw(UiShape shape) { }

    /// <summary>Returns whether the shape must be drawn anew because it is seen in another size.</summary>
    internal virtual bool WantsRedraw(in PixelScale scale) => false;
}
