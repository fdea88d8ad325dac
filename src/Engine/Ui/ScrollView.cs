namespace OVMod.Engine.Ui;

public enum ScrollMovement { Vertical, Horizontal, Both }

/// <summary>
/// Lets the player move the content of the panel on its object: by dragging, with momentum, and with the mouse wheel. The
/// object moves one way and the panel's window the other, so the edges stand still.
/// </summary>
public class ScrollView : Component, IDraggable, IScrollable
{
    private const float Friction = 4.5f, SpringRate = 12, WheelRate = 16, LeastSpeed = 8, FastRun = 120;

    private UiPanel? _panel;
    private Vector2 _speed, _wheel;
    private Vector2 _viewSize;
    private bool _dragging, _settled = true, _placed, _atStart;

    public ScrollMovement Movement { get; set; }

    /// <summary>The corner or side at which content stands that is smaller than the view, and where a reset goes.</summary>
    public Pivot ContentPivot { get; set; } = Pivot.TopLeft;

    /// <summary>Keeps the content in the view; past its end it yields and springs back.</summary>
    public bool Restrict { get; set; } = true;

    /// <summary>Units for one notch of the mouse wheel; 0 takes no wheel.</summary>
    public float WheelStep { get; set; } = 90;

    /// <summary>Runs on after the player lets go.</summary>
    public bool HasMomentum { get; set; } = true;

    /// <summary>A widget that shows place and length of the visible part, inside the object that it stands on.</summary>
    public Widget? Bar { get; set; }

    public event Action? DragStarted;
    public event Action? DragEnded;

    /// <summary>After all movement has come to rest.</summary>
    public event Action? Stopped;

    /// <summary>Units a second, from the last drag.</summary>
    public Vector2 Momentum => _speed;

    public bool IsDragging => _dragging;

    public UiPanel Panel => _panel ??= Node.GetOrAdd<UiPanel>();

    /// <summary>The content in the panel's space.</summary>
    public Box Content => Contents.BoxOf(Node);

    protected override void OnCreate()
    {
        if (Node.Get<Widget>() is { } widget and not UiPanel) Log.Warning($"{widget} would scroll along; a scroll view wants an object with nothing but a UiPanel");
        Panel.Clip = true;
        Node.GetOrAdd<TouchBox>();
    }

    protected override void OnStart()
    {
        if (!_placed) ResetPosition(); // unless somebody has chosen a place already
    }

    protected override void OnDisable()
    {
        _speed = _wheel = Vector2.Zero;
        _dragging = false;
    }

    /// <summary>Back to the start, without a way.</summary>
    public void ResetPosition()
    {
        Layout.Run(); // all of it: the view's size may hang on what is around it
        _speed = _wheel = Vector2.Zero;
        Node.Get<Spring>()?.Stop();
        Box content = Content, view = Panel.ClipBox;
        Vector2 share = ContentPivot.Share();
        MoveRelative(content.IsEmpty ? Panel.ClipOffset : Only(new Vector2(
            view.Left - content.Left + share.X * (view.Width - content.Width), view.Bottom - content.Bottom + share.Y * (view.Height - content.Height))));
        _atStart = true;
        _viewSize = view.Size;
    }

    /// <summary>Brings the content back into the view after it has changed.</summary>
    public void UpdatePosition() => RestrictWithinBounds(true);

    /// <summary>Moves the content; positive is right and up.</summary>
    public void MoveRelative(Vector2 by)
    {
        _placed = true;
        if (by == Vector2.Zero) return;
        _atStart = false;
        Node.Position += new Vector3(by, 0);
        Node.Jump();
        Panel.ClipOffset -= by;
    }

    /// <summary>Puts the view to a share of the way: 0 is the left and upper end, 1 the right and lower one.</summary>
    public void SetShare(float x, float y)
    {
        Layout.Run();
        Box content = Content, view = Panel.ClipBox;
        if (content.IsEmpty) return;
        Vector2 way = Vector2.Max(Vector2.Zero, content.Size - view.Size);
        MoveRelative(Only(new Vector2(view.Left - content.Left - way.X * x, view.Top - content.Top + way.Y * y)));
    }

    /// <summary>How far the view has come, 0 to 1 on each axis.</summary>
    public Vector2 Share
    {
        get
        {
            Box content = Content, view = Panel.ClipBox;
            Vector2 way = content.Size - view.Size;
            return new Vector2(way.X > 0 ? Math.Clamp((view.Left - content.Left) / way.X, 0, 1) : 0, way.Y > 0 ? Math.Clamp((content.Top - view.Top) / way.Y, 0, 1) : 0);
        }
    }

    /// <summary>Ends an overshoot, at once or with a spring. False when there was none.</summary>
    public bool RestrictWithinBounds(bool instant)
    {
        Vector2 way = Overshoot(Content);
        if (way.LengthSquared() < 0.01f) return false;
        if (instant)
        {
            _speed = _wheel = Vector2.Zero;
            MoveRelative(way);
        }
        else _settled = false;
        return true;
    }

    /// <summary>Stops all movement where it is.</summary>
    public void Stop()
    {
        _speed = _wheel = Vector2.Zero;
        Node.Get<Spring>()?.Stop();
    }

    /// <summary>The way back that the content has to go to be in its bounds.</summary>
    private Vector2 Overshoot(in Box content)
    {
        if (content.IsEmpty) return Only(Panel.ClipOffset);
        Box view = Panel.ClipBox;
        Vector2 share = ContentPivot.Share();
        return Only(new Vector2(
            Axis(content.Left, content.Right, view.Left, view.Right, share.X),
            Axis(content.Bottom, content.Top, view.Bottom, view.Top, share.Y)));

        static float Axis(float low, float high, float viewLow, float viewHigh, float share)
        {
            float room = viewHigh - viewLow - (high - low);
            if (room >= 0) return viewLow + room * share - low;
            return low > viewLow ? viewLow - low : high < viewHigh ? viewHigh - high : 0;
        }
    }

    private Vector2 Only(Vector2 way) => Movement switch
    {
        ScrollMovement.Vertical => new Vector2(0, way.Y),
        ScrollMovement.Horizontal => new Vector2(way.X, 0),
        _ => way,
    };

    // ---------- the player ----------

    /// <summary>A finger comes down on the list. True when that stopped it in full run.</summary>
    internal bool Halt()
    {
        bool ran = _speed.Length() > FastRun;
        Stop();
        return ran;
    }

    bool IDraggable.TakesDrag(Vector2 way)
    {
        if (!IsRunning) return false;
        // A list across another one takes only what goes its way.
        if (Movement == ScrollMovement.Vertical && MathF.Abs(way.Y) < MathF.Abs(way.X) * 0.5f) return false;
        if (Movement == ScrollMovement.Horizontal && MathF.Abs(way.X) < MathF.Abs(way.Y) * 0.5f) return false;
        Box content = Content;
        Vector2 over = Only(content.IsEmpty ? Vector2.Zero : content.Size - Panel.ClipBox.Size);
        return !Restrict || over.X > 0.5f || over.Y > 0.5f;
    }

    void IDraggable.OnDragStart()
    {
        Stop();
        _dragging = true;
        _settled = false;
        DragStarted?.Invoke();
    }

    void IDraggable.OnDrag(Vector2 by)
    {
        Vector2 units = Only(by * ((float)UiRoot.UnitsWide / Screen.Width));
        if (Restrict)
        {
            Vector2 over = Overshoot(Content);
            if (over.X * units.X < 0) units.X *= 0.4f;
            if (over.Y * units.Y < 0) units.Y *= 0.4f;
        }
        MoveRelative(units);
        _moved += units;
    }

    private Vector2 _moved;

    void IDraggable.OnDragEnd()
    {
        _dragging = false;
        if (!HasMomentum) _speed = Vector2.Zero;
        DragEnded?.Invoke();
    }

    bool IScrollable.OnScroll(Vector2 notches)
    {
        if (!IsRunning || WheelStep == 0) return false;
        Vector2 way = Movement == ScrollMovement.Horizontal ? new Vector2((notches.X != 0 ? notches.X : notches.Y) * WheelStep, 0) : new Vector2(0, -notches.Y * WheelStep);
        Box content = Content;
        if (content.IsEmpty) return false;
        // Not past the ends: what is left over goes to the list around this one.
        Vector2 target = _wheel + way;
        if (Restrict) target += Overshoot(content.Moved(target));
        if ((target - _wheel).LengthSquared() < 0.01f) return false;
        _speed = Vector2.Zero;
        _wheel = target;
        _settled = false;
        return true;
    }

    protected override void OnDisplay()
    {
        float step = Math.Min(Loop.DisplayDelta, 0.1f);
        if (Panel.Size != _viewSize)
        {
            // The window or the screen has changed shape: no way to be seen.
            _viewSize = Panel.Size;
            if (_atStart) ResetPosition();
            else if (Restrict) RestrictWithinBounds(true);
        }
        if (_dragging)
        {
            if (step > 0) _speed = Vector2.Lerp(_speed, _moved / step, Math.Min(1, step * 20));
            _moved = Vector2.Zero;
        }
        Box content = Content;
        if (_settled && Restrict && !_dragging && Overshoot(content) != Vector2.Zero) _settled = false; // the content or the view has changed
        if (!_dragging && !_settled && Node.Get<Spring>() is not { IsRunning: true })
        {
            Run(step);
            content = Content;
        }
        ShowEnds(content);
    }

    private void Run(float step)
    {
        _moved = Vector2.Zero;
        if (_wheel != Vector2.Zero)
        {
            Vector2 part = _wheel.LengthSquared() < 0.25f ? _wheel : _wheel * (1 - MathF.Exp(-WheelRate * step));
            _wheel -= part;
            MoveRelative(part);
        }
        if (_speed != Vector2.Zero)
        {
            MoveRelative(_speed * step);
            _speed *= MathF.Exp(-Friction * step);
            if (_speed.Length() < LeastSpeed) _speed = Vector2.Zero;
        }
        if (Restrict && _wheel == Vector2.Zero)
        {
            Vector2 over = Overshoot(Content);
            if (over != Vector2.Zero)
            {
                _speed *= MathF.Exp(-SpringRate * step);
                Vector2 part = over.LengthSquared() < 0.25f ? over : over * (1 - MathF.Exp(-SpringRate * step));
                MoveRelative(part);
                if (part != over) return;
                _speed = Vector2.Zero;
            }
        }
        if (_speed != Vector2.Zero || _wheel != Vector2.Zero) return;
        _settled = true;
        Stopped?.Invoke();
    }

    /// <summary>Soft edges fade only where something goes on; the bar shows where the view is.</summary>
    private void ShowEnds(in Box content)
    {
        UiPanel panel = Panel;
        Box view = panel.ClipBox;
        panel.SoftShare = content.IsEmpty ? Vector4.Zero : new Vector4(
            Rest(view.Left - content.Left, panel.SoftLeft), Rest(content.Top - view.Top, panel.SoftTop),
            Rest(content.Right - view.Right, panel.SoftRight), Rest(view.Bottom - content.Bottom, panel.SoftBottom));
        if (!Bar.Alive() || Bar.Node.Parent?.Get<Widget>() is not { } track) return;
        bool across = Movement == ScrollMovement.Horizontal;
        float whole = across ? content.Width : content.Height, seen = across ? view.Width : view.Height;
        bool needed = !content.IsEmpty && whole > seen + 0.5f;
        Bar.Alpha = needed ? 1 : 0;
        if (!needed) return;
        float room = across ? track.Width : track.Height, length = Math.Max(24, room * seen / whole);
        Vector2 share = Share;
        if (across) (Bar.Width, Bar.Left) = (length, (room - length) * share.X);
        else (Bar.Height, Bar.Top) = (length, (room - length) * share.Y);

        static float Rest(float hidden, float soft) => soft > 0 ? Math.Clamp(hidden / soft, 0, 1) : 0;
    }
}
