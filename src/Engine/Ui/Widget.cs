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
    private float _width = float.NaN, _height = float.NaN;
    private float _left = float.NaN, _right = float.NaN, _top = float.NaN, _bottom = float.NaN, _centerX = float.NaN, _centerY = float.NaN;
    private bool _isPlaced, _placeChanged;
    private Box _placedIn;
    private Vector2 _placedSize;

    internal readonly UiShape Shape = new();
    internal bool ShapeChanged = true;
    internal Vector3 LastSeen;

    // ---------- size ----------

    /// <summary>In units; what was never set follows from the content (a sprite's own size, a text's width).</summary>
    public float Width
    {
        get => float.IsNaN(_width) ? NaturalSize.X : _width;
        set => SetSize(ref _width, value);
    }

    /// <inheritdoc cref="Width"/>
    public float Height
    {
        get => float.IsNaN(_height) ? NaturalSize.Y : _height;
        set => SetSize(ref _height, value);
    }

    public Vector2 Size
    {
        get => new(Width, Height);
        set => (Width, Height) = (value.X, value.Y);
    }

    public bool HasOwnWidth => !float.IsNaN(_width);
    public bool HasOwnHeight => !float.IsNaN(_height);

    /// <summary>Lets the size follow from the content again.</summary>
    public void ForgetSize()
    {
        _width = _height = float.NaN;
        OnResized();
        MarkChanged();
    }

    /// <summary>The size that the content asks for.</summary>
    public virtual Vector2 NaturalSize => ContentSize;

    /// <summary>What a grid or a table on this object needs.</summary>
    internal Vector2 ContentSize;

    public Pivot Pivot
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            _placeChanged = true;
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

    /// <summary>The four corners in the world: bottom left, top left, top right, bottom right.</summary>
    public void GetCorners(Span<Vector3> corners)
    {
        Box box = ViewBox;
        Matrix4x4 world = Node.World;
        corners[0] = Vector3.Transform(new Vector3(box.Left, box.Bottom, 0), world);
        corners[1] = Vector3.Transform(new Vector3(box.Left, box.Top, 0), world);
        corners[2] = Vector3.Transform(new Vector3(box.Right, box.Top, 0), world);
        corners[3] = Vector3.Transform(new Vector3(box.Right, box.Bottom, 0), world);
    }

    // ---------- place ----------

    /// <summary>Distance from the parent's left side; with <see cref="Right"/> too, the width follows the parent.</summary>
    public float Left { get => _left; set => SetPlace(ref _left, value); }

    /// <summary>Distance inwards from the parent's right side.</summary>
    public float Right { get => _right; set => SetPlace(ref _right, value); }

    /// <summary>Distance downwards from the parent's top.</summary>
    public float Top { get => _top; set => SetPlace(ref _top, value); }

    /// <summary>Distance upwards from the parent's foot.</summary>
    public float Bottom { get => _bottom; set => SetPlace(ref _bottom, value); }

    /// <summary>How far the middle stands right of the parent's middle.</summary>
    public float CenterX { get => _centerX; set => SetPlace(ref _centerX, value); }

    /// <summary>How far the middle stands above the parent's middle.</summary>
    public float CenterY { get => _centerY; set => SetPlace(ref _centerY, value); }

    /// <summary>Takes all distances away: the object's position counts again.</summary>
    public void ForgetPlace()
    {
        _left = _right = _top = _bottom = _centerX = _centerY = float.NaN;
        _isPlaced = false;
    }

    /// <summary>Puts the widget and all below it in their places now, instead of at the end of the frame.</summary>
    public void PlaceNow() => Layout.Run(Node);

    /// <summary>Puts the box in its place in the parent's, if anything has changed since the last time.</summary>
    internal void PlaceIn(in Box parent)
    {
        if (!_isPlaced) return;
        Vector2 size = Size;
        if (!_placeChanged && parent == _placedIn && size == _placedSize) return;
        if (!float.IsNaN(_left) && !float.IsNaN(_right)) Width = Math.Max(0, parent.Width - _left - _right);
        if (!float.IsNaN(_top) && !float.IsNaN(_bottom)) Height = Math.Max(0, parent.Height - _top - _bottom);
        size = Size;
        Vector2 share = Pivot.Share();
        Vector3 at = Node.Position;
        if (!float.IsNaN(_left)) at.X = parent.Left + _left + share.X * size.X;
        else if (!float.IsNaN(_right)) at.X = parent.Right - _right - (1 - share.X) * size.X;
        else if (!float.IsNaN(_centerX)) at.X = parent.Center.X + _centerX + (share.X - 0.5f) * size.X;
        if (!float.IsNaN(_top)) at.Y = parent.Top - _top - (1 - share.Y) * size.Y;
        else if (!float.IsNaN(_bottom)) at.Y = parent.Bottom + _bottom + share.Y * size.Y;
        else if (!float.IsNaN(_centerY)) at.Y = parent.Center.Y + _centerY + (share.Y - 0.5f) * size.Y;
        _placeChanged = false;
        _placedIn = parent;
        _placedSize = size;
        RestPosition = at;
        Node.Position = at + new Vector3(Shift, 0) + Way;
        Node.Jump();
    }

    /// <summary>A second widget on an object takes the first one's rectangle, unless it was given one.</summary>
    internal void Follow(Widget first)
    {
        if (!_follows && (_isPlaced || HasOwnWidth || HasOwnHeight)) return;
        _follows = true;
        Size = first.Size;
        Pivot = first.Pivot;
    }

    private bool _follows;

    /// <summary>Where the layout wants the object, without a tweener's way.</summary>
    internal Vector3? RestPosition { get; private set; }

    /// <summary>How far a tweener holds the object from its place.</summary>
    internal Vector3 Way { get; private set; }

    internal void SetWay(Vector3 way, Vector3 restElse)
    {
        Way = way;
        Node.Position = (RestPosition ?? restElse) + new Vector3(Shift, 0) + way;
    }

    /// <summary>Takes a place from a grid or a table. A tweener's way is left alone as long as the place stays.</summary>
    internal void RestAt(Vector3 place)
    {
        if (RestPosition == place) return;
        RestPosition = place;
        Node.Position = place + Way;
        Node.Jump();
    }

    /// <summary>What scrolling adds to the place.</summary>
    internal virtual Vector2 Shift => Vector2.Zero;

    private void SetPlace(ref float field, float value)
    {
        if (field.Equals(value)) return;
        field = value;
        _placeChanged = true;
        _isPlaced = true;
    }

    private void SetSize(ref float field, float value)
    {
        if (field.Equals(value)) return;
        field = value;
        OnResized();
        MarkChanged();
    }

    /// <summary>The size was set or forgotten.</summary>
    protected virtual void OnResized() { }

    // ---------- look ----------

    /// <summary>Order within the panel: higher draws above; equals draw in the order of the tree.</summary>
    public virtual int Depth { get; set; }

    /// <summary>The widget's own colour; its alpha does not reach those below.</summary>
    public Color Color
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            MarkChanged();
        }
    } = Color.White;

    /// <summary>Colours this widget and all below it.</summary>
    public Color Tint { get; set; } = Color.White;

    /// <summary>Fades this widget and all below it.</summary>
    public float Alpha
    {
        get => Tint.A;
        set => Tint = Tint.WithAlpha(value);
    }

    /// <summary>Asks for a new drawing of the widget's shape.</summary>
    public void MarkChanged() => ShapeChanged = true;

    /// <summary>Fills the shape, in the object's own space. Called only after a change.</summary>
    protected internal virtual void Draw(UiShape shape) { }

    /// <summary>True when the shape must be drawn anew because it is seen in another size.</summary>
    internal virtual bool WantsRedraw(in PixelScale scale) => false;
}
