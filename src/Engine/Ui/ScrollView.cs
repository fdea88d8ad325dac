namespace OVMod.Engine.Ui;

public enum ScrollMovement { Vertical, Horizontal, Both }

/// <summary>
/// Lets the player move the content of the panel on its object: by dragging, with momentum, and with the mouse wheel. The
/// object moves, and the panel's window moves the opposite way, so that its edges stay in place.
/// </summary>
public class ScrollView : Component, IDraggable, IScrollable
{
    private const float Friction = 4.5f, SpringRate = 12, WheelRate = 16, LeastSpeed = 8, FastRun = 120;

    /// <summary>If a smaller share of the content is visible, the list is endless and has no bar.</summary>
    private const float EndlessShare = 1e-9f;

    private UiPanel? m_panel;
    private ScrollBar? m_bar;
    private Vector2 m_speed, m_wheel;
    private Vector2 m_viewSize;
    private bool m_dragging, m_settled = true, m_placed, m_atStart;

    public ScrollMovement Movement { get; set; }

    /// <summary>Where content that is smaller than the view is placed, and where a reset scrolls to.</summary>
    public Pivot ContentPivot { get; set; } = Pivot.TopLeft;

    /// <summary>Keeps the content in the view. It can be dragged a little past its end and then springs back.</summary>
    public bool Restrict { get; set; } = true;

    /// <summary>Units for one notch of the mouse wheel; 0 ignores the wheel.</summary>
    public float WheelStep { get; set; } = 90;

    /// <summary>Whether the mouse wheel can move the content, which is larger than the view.</summary>
    public bool TakesWheel => IsRunning && WheelStep != 0 && IsLarger;

    private bool IsLarger
    {
        get
        {
            var content = Content;
            var over = Only(content.IsEmpty ? Vector2.Zero : content.Size - Panel.ClipBox.Size);
            return !Restrict || over.X > 0.5f || over.Y > 0.5f;
        }
    }

    /// <summary>The content keeps moving for a while after a drag.</summary>
    public bool HasMomentum { get; set; } = true;

    /// <summary>Shows a <see cref="ScrollBar"/> while there is something to scroll. A view with a <see cref="Pager"/> has none.</summary>
    public bool HasBar { get; set; } = true;

    /// <summary>Units from the window's right or lower edge to the bar; negative puts it inside.</summary>
    public float BarGap { get; set; } = 2;

    public event Action? DragStarted;
    public event Action? DragEnded;

    /// <summary>Raised when all movement has come to rest.</summary>
    public event Action? Stopped;

    /// <summary>The speed of the content in units per second, from the last drag.</summary>
    public Vector2 Momentum => m_speed;

    public UiPanel Panel => m_panel ??= Node.GetOrAdd<UiPanel>();

    /// <summary>The content in the panel's space.</summary>
    public Box Content => Contents.BoxOf(Node);

    protected override void OnCreate()
    {
        if (Node.Get<Widget>() is { } widget and not UiPanel)
            Log.Warning($"{widget} would scroll along; a scroll view wants an object with nothing but a UiPanel");
        Panel.Clip = true;
        Node.GetOrAdd<TouchBox>();
    }

    protected override void OnStart()
    {
        HasBar &= Node.GetBelow<Pager>() == null;
        if (!m_placed)
            ResetPosition(); // unless code has already scrolled it
    }

    protected override void OnDisable()
    {
        m_speed = m_wheel = Vector2.Zero;
        m_dragging = false;
    }

    /// <summary>Shows the start of the content at once, without scrolling there.</summary>
    public void ResetPosition()
    {
        Layout.Run(); // the whole layout, since the view's size may depend on its surroundings
        m_speed = m_wheel = Vector2.Zero;
        Node.Get<Spring>()?.Stop();
        Box content = Content, view = Panel.ClipBox;
        var share = ContentPivot.Share();
        MoveRelative(content.IsEmpty ? Panel.ClipOffset : Only(new Vector2(
            view.Left - content.Left + share.X * (view.Width - content.Width), view.Bottom - content.Bottom + share.Y * (view.Height - content.Height))));
        m_atStart = true;
        m_viewSize = view.Size;
    }

    /// <summary>Brings the content back into the view after it has changed.</summary>
    public void UpdatePosition() => RestrictWithinBounds(true);

    /// <summary>Moves the content; positive is right and up.</summary>
    public void MoveRelative(Vector2 by)
    {
        m_placed = true;
        if (by == Vector2.Zero)
            return;
        m_atStart = false;
        Node.Position += new Vector3(by, 0);
        Node.Jump();
        Panel.ClipOffset -= by;
    }

    /// <summary>Scrolls to a share of the content: 0 is the left and upper end, 1 the right and lower one.</summary>
    public void SetShare(float x, float y)
    {
        Layout.Run();
        Box content = Content, view = Panel.ClipBox;
        if (content.IsEmpty)
            return;
        var way = Vector2.Max(Vector2.Zero, content.Size - view.Size);
        MoveRelative(Only(new Vector2(view.Left - content.Left - way.X * x, view.Top - content.Top + way.Y * y)));
    }

    /// <summary>How far the content is scrolled, 0 to 1 on each axis.</summary>
    public Vector2 Share
    {
        get
        {
            Box content = Content, view = Panel.ClipBox;
            var way = content.Size - view.Size;
            return new Vector2(way.X > 0 ? Math.Clamp((view.Left - content.Left) / way.X, 0, 1) : 0, way.Y > 0 ? Math.Clamp((content.Top - view.Top) / way.Y, 0, 1) : 0);
        }
    }

    /// <summary>Brings back content that lies past its end, at once or gradually. Returns false when it did not.</summary>
    public bool RestrictWithinBounds(bool instant)
    {
        var way = Overshoot(Content);
        if (way.LengthSquared() < 0.01f)
            return false;
        if (instant)
        {
            m_speed = m_wheel = Vector2.Zero;
            MoveRelative(way);
        }
        else
            m_settled = false;
        return true;
    }

    /// <summary>Stops all movement where it is.</summary>
    public void Stop()
    {
        m_speed = m_wheel = Vector2.Zero;
        Node.Get<Spring>()?.Stop();
    }

    /// <summary>How far the content must move to be within its bounds.</summary>
    private Vector2 Overshoot(in Box content)
    {
        if (content.IsEmpty)
            return Only(Panel.ClipOffset);
        var view = Panel.ClipBox;
        var share = ContentPivot.Share();
        return Only(new Vector2(
            Axis(content.Left, content.Right, view.Left, view.Right, share.X),
            Axis(content.Bottom, content.Top, view.Bottom, view.Top, share.Y)));

        static float Axis(float low, float high, float viewLow, float viewHigh, float share)
        {
            var room = viewHigh - viewLow - (high - low);
            if (room >= 0)
                return viewLow + room * share - low;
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

    /// <summary>Stops the list when it is touched. Returns true when it was moving fast; then the touch does not count as a click.</summary>
    internal bool Halt()
    {
        var ran = m_speed.Length() > FastRun;
        Stop();
        return ran;
    }

    bool IDraggable.TakesDrag(Vector2 way)
    {
        if (!IsRunning)
            return false;
        // A list takes only drags in its own direction, and leaves others to a list around it.
        if (Movement == ScrollMovement.Vertical && MathF.Abs(way.Y) < MathF.Abs(way.X) * 0.5f)
            return false;
        if (Movement == ScrollMovement.Horizontal && MathF.Abs(way.X) < MathF.Abs(way.Y) * 0.5f)
            return false;
        return IsLarger;
    }

    void IDraggable.OnDragStart()
    {
        Stop();
        m_dragging = true;
        m_settled = false;
        DragStarted?.Invoke();
    }

    void IDraggable.OnDrag(Vector2 by)
    {
        var units = Only(by * ((float)UiRoot.UnitsWide / Screen.Width));
        if (Restrict)
        {
            var over = Overshoot(Content);
            if (over.X * units.X < 0)
                units.X *= 0.4f;
            if (over.Y * units.Y < 0)
                units.Y *= 0.4f;
        }
        MoveRelative(units);
        m_moved += units;
    }

    private Vector2 m_moved;

    void IDraggable.OnDragEnd()
    {
        m_dragging = false;
        if (!HasMomentum)
            m_speed = Vector2.Zero;
        DragEnded?.Invoke();
    }

    bool IScrollable.OnScroll(Vector2 notches)
    {
        if (!IsRunning || WheelStep == 0)
            return false;
        var way = Movement == ScrollMovement.Horizontal ? new Vector2((notches.X != 0 ? notches.X : notches.Y) * WheelStep, 0) : new Vector2(0, -notches.Y * WheelStep);
        var content = Content;
        if (content.IsEmpty)
            return false;
        // The wheel stops at the ends; further notches go to the list around this one.
        var target = m_wheel + way;
        if (Restrict)
            target += Overshoot(content.Moved(target));
        if ((target - m_wheel).LengthSquared() < 0.01f)
            return false;
        m_speed = Vector2.Zero;
        m_wheel = target;
        m_settled = false;
        return true;
    }

    protected override void OnDisplay()
    {
        var step = Math.Min(Loop.DisplayDelta, 0.1f);
        if (Panel.Size != m_viewSize)
        {
            // The view has changed its size, so the content moves at once, without an animation.
            m_viewSize = Panel.Size;
            if (m_atStart)
                ResetPosition();
            else if (Restrict)
                RestrictWithinBounds(true);
        }
        if (m_dragging)
        {
            if (step > 0)
                m_speed = Vector2.Lerp(m_speed, m_moved / step, Math.Min(1, step * 20));
            m_moved = Vector2.Zero;
        }
        var content = Content;
        if (m_settled && Restrict && !m_dragging && Overshoot(content) != Vector2.Zero)
            m_settled = false; // the content or the view has changed
        if (!m_dragging && !m_settled && Node.Get<Spring>() is not { IsRunning: true })
        {
            Run(step);
            content = Content;
        }
        ShowEnds(content);
    }

    private void Run(float step)
    {
        m_moved = Vector2.Zero;
        if (m_wheel != Vector2.Zero)
        {
            var part = m_wheel.LengthSquared() < 0.25f ? m_wheel : m_wheel * (1 - MathF.Exp(-WheelRate * step));
            m_wheel -= part;
            MoveRelative(part);
        }
        if (m_speed != Vector2.Zero)
        {
            MoveRelative(m_speed * step);
            m_speed *= MathF.Exp(-Friction * step);
            if (m_speed.Length() < LeastSpeed)
                m_speed = Vector2.Zero;
        }
        if (Restrict && m_wheel == Vector2.Zero)
        {
            var over = Overshoot(Content);
            if (over != Vector2.Zero)
            {
                m_speed *= MathF.Exp(-SpringRate * step);
                var part = over.LengthSquared() < 0.25f ? over : over * (1 - MathF.Exp(-SpringRate * step));
                MoveRelative(part);
                if (part != over)
                    return;
                m_speed = Vector2.Zero;
            }
        }
        if (m_speed != Vector2.Zero || m_wheel != Vector2.Zero)
            return;
        m_settled = true;
        Stopped?.Invoke();
    }

    internal void ShowEnds() => ShowEnds(Content);

    /// <summary>Updates the soft edges, which fade only where more content follows, and the scroll bar.</summary>
    private void ShowEnds(in Box content)
    {
        var panel = Panel;
        var view = panel.ClipBox;
        panel.SoftShare = content.IsEmpty ? Vector4.Zero : new Vector4(
            Rest(view.Left - content.Left, panel.SoftLeft), Rest(content.Top - view.Top, panel.SoftTop),
            Rest(content.Right - view.Right, panel.SoftRight), Rest(view.Bottom - content.Bottom, panel.SoftBottom));
        var seen = Movement == ScrollMovement.Horizontal ? (view.Width + 1) / content.Width : (view.Height + 1) / content.Height;
        var needsBar = HasBar && Restrict && !content.IsEmpty && seen is < 1 and > EndlessShare;
        if (needsBar && !m_bar.Alive())
            m_bar = ScrollBar.Create(this);
        m_bar.OrNull()?.Node.SetActive(needsBar);
        if (needsBar)
            m_bar!.Show(view, seen);

        static float Rest(float hidden, float soft) => soft > 0 ? Math.Clamp(hidden / soft, 0, 1) : 0;
    }
}
