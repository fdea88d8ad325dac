namespace OVMod.Engine.Ui;

/// <summary>
/// Fingers and the mouse, which is finger 0 while its button is down. The window, or a test, reports events. Before the next
/// picture the objects under the pointer are told of them; the next tick finds them in <see cref="Touches"/>.
/// </summary>
public static class Pointer
{
    private enum What : byte { Move, Down, Up, Cancel, Scroll }

    private readonly record struct Event(What What, int Id, Vector2 Place, bool IsDeliberate = false);

    /// <summary>One touch or mouse press, and the object that it acts on.</summary>
    private sealed class Finger
    {
        public int Id;
        public Vector2 Start, Place;
        public Node? Pressed;
        public bool OnWidget, CanClick, Dragging;
        public IDraggable? Dragged;

        // For the ticks.
        public bool IsNew, IsUp, IsCanceled;
        public Vector2 Told;
    }

    private static readonly List<Event> s_events = [];
    private static readonly List<Finger> s_fingers = [];
    private static readonly List<Touch> s_touches = [];
    private static readonly Stack<Finger> s_spare = new();
    private static bool s_mouseKnown;
    private static float s_wheel;
    private static Vector2? s_tickPosition;
    private static double s_downAt;

    /// <summary>The presses at the place where the last one was, or on the control that lies there now.</summary>
    private static Reading.Hand s_hand = new();
    private static Vector2 s_handPlace;

    /// <summary>The object that was last told of a click or a hot key, and when.</summary>
    private static (Node? Node, double At) s_told;

    /// <summary>Units that a press may move before it is a drag.</summary>
    public const float DragStart = 8;

    /// <summary>True while an object is told of the second half of a double click, or of a key that was pressed twice as fast.</summary>
    public static bool IsDoubled { get; private set; }

    /// <summary>Whether fingers reach the widgets. Switching it off releases what is pressed, without a click.</summary>
    public static bool TouchOn { get; set; } = true;

    /// <summary>Whether the mouse reaches the widgets.</summary>
    public static bool MouseOn { get; set; } = true;

    /// <summary>Where the pointer was last, in pixels (origin bottom left).</summary>
    public static Vector2 Position { get; private set; }

    /// <summary>The id of the touch whose event is being handled, or of the last one.</summary>
    public static int CurrentId { get; private set; }

    /// <summary>The object under the mouse.</summary>
    public static Node? Hovered { get; private set; }

    /// <summary>The fingers as this tick sees them: each begins in one tick and ends in a later one.</summary>
    public static IReadOnlyList<Touch> Touches => s_touches;

    /// <summary>Notches that the wheel has turned while the pointer was over no widget, as this tick sees them; up is positive.</summary>
    public static float Wheel { get; private set; }

    /// <summary>Pixels that the pointer has moved since the last tick.</summary>
    public static Vector2 Moved { get; private set; }

    /// <summary>True while the right mouse button is held. Widgets are not told of it.</summary>
    public static bool IsRightDown { get; set; }

    /// <summary>When off, a finger that comes down while another is down is ignored.</summary>
    public static bool MultiTouch { get; set; } = true;

    /// <summary>When the mouse was last moved, or a finger used, by <see cref="Reading.Now"/>.</summary>
    internal static double LastMoveAt { get; private set; }

    /// <summary>A touch began in this tick.</summary>
    public static bool AnyBegan
    {
        get
        {
            foreach (var touch in s_touches)
                if (touch.Phase == TouchPhase.Began)
                    return true;
            return false;
        }
    }

    // ---------- called by the window ----------

    public static void Down(Vector2 pixel, int id = 0) => s_events.Add(new Event(What.Down, id, pixel));
    public static void Move(Vector2 pixel, int id = 0) => s_events.Add(new Event(What.Move, id, pixel));
    public static void Up(Vector2 pixel, int id = 0) => s_events.Add(new Event(What.Up, id, pixel));
    public static void Cancel(int id = 0) => s_events.Add(new Event(What.Cancel, id, default));

    /// <summary>The mouse wheel, in notches; up and right are positive.</summary>
    public static void Scroll(Vector2 notches) => s_events.Add(new Event(What.Scroll, 0, notches));

    // ---------- for tests and the driver of journeys ----------

    /// <summary>The pixel in the middle of an object's touch box or widget, as the screen or a scene's camera shows it.</summary>
    public static Vector2 PixelOf(Node node)
    {
        var box = node.Get<TouchBox>()?.Box ?? node.Get<Widget>()?.ViewBox ?? default;
        var world = Vector3.Transform(new Vector3(box.Center, 0), node.World);
        return Picker.ViewOf(node).ToPixel(world, out var pixel) ? pixel : new Vector2(-1);
    }

    /// <summary>Presses and lets go in the middle of an object. Whatever covers it gets the click instead, as for a player.</summary>
    public static void Click(Node node) => Click(PixelOf(node));

    /// <summary>A click that is meant for what lies there now, however soon it comes.</summary>
    public static void Click(Vector2 pixel)
    {
        s_told = default;
        Move(pixel);
        s_events.Add(new Event(What.Down, 0, pixel, IsDeliberate: true));
        Up(pixel);
    }

    /// <summary>Drags from one place to another in steps.</summary>
    public static void Drag(Vector2 from, Vector2 to, int steps = 8)
    {
        Move(from);
        Down(from);
        for (var i = 1; i <= steps; i++)
            Move(Vector2.Lerp(from, to, (float)i / steps));
        Up(to);
    }

    /// <summary>Whether a click at a pixel would count for what lies there.</summary>
    public static bool WouldCount(Vector2 pixel) => (Picker.PickWidget(pixel) ?? Picker.PickBody(pixel)) is not { } target || IsUrgent(target) || Reading.WouldTake(target);

    /// <summary>Whether a control is one of a battle's, which the player needs at once.</summary>
    private static bool IsUrgent(Node target) => target.Get<HotKey>() is { Waits: true };

    // ---------- events to the objects ----------

    /// <summary>The object that is being told of a click or of its key.</summary>
    public static Node? Clicked { get; private set; }

    /// <summary>Real seconds since the current finger came down.</summary>
    public static float HeldSeconds => (float)(Clock - s_downAt);

    /// <summary>Real seconds, one picture after the other.</summary>
    internal static double Clock { get; private set; }

    internal static void Step(float seconds)
    {
        Clock += seconds;
        var count = s_events.Count;
        for (var i = 0; i < count && i < s_events.Count; i++) // a handler may restart the game, which clears the list
        {
            var e = s_events[i];
            if (e.What == What.Scroll)
            {
                if (MouseOn)
                    TellScroll(e.Place);
                continue;
            }
            CurrentId = e.Id;
            if (e.Id != 0 || e.What != What.Cancel && e.Place != Position)
                LastMoveAt = Reading.Now;
            if (e.What != What.Cancel)
                Position = e.Place;
            if (e.Id == 0)
                s_mouseKnown = true;
            var finger = FindDown(e.Id);
            if (e.What == What.Down && finger == null && (MultiTouch || s_fingers.TrueForAll(static other => other.IsUp)))
                Begin(e);
            else if (finger == null)
                continue;
            else if (e.What == What.Move)
                MoveTo(finger, e.Place);
            else if (e.What is What.Up or What.Cancel)
                End(finger, e.What == What.Up ? e.Place : finger.Place, e.What == What.Cancel);
        }
        s_events.RemoveRange(0, Math.Min(count, s_events.Count));
        for (var i = 0; i < s_fingers.Count; i++)
            if (s_fingers[i] is { IsUp: false, Pressed: not null } finger && !IsOn(finger.Id))
                LetGo(finger, false);
        Hover();
    }

    private static bool IsOn(int id) => id == 0 ? MouseOn : TouchOn;

    private static void Begin(in Event e)
    {
        var finger = s_spare.TryPop(out var spare) ? spare : new Finger();
        (finger.Id, finger.Start, finger.Place, finger.Told) = (e.Id, e.Place, e.Place, e.Place);
        (finger.IsNew, finger.IsUp, finger.IsCanceled, finger.Dragging, finger.CanClick) = (true, false, false, false, true);
        finger.Pressed = null;
        finger.Dragged = null;
        s_fingers.Add(finger);
        s_downAt = Clock;
        var met = Picker.PickWidget(e.Place);
        if (e.IsDeliberate || !IsNear(e.Place, s_handPlace) && !(met != null && Picker.Covers(met, s_handPlace)))
            s_hand = new Reading.Hand();
        s_handPlace = e.Place;
        s_hand.Press();
        if (!IsOn(e.Id))
            return;
        TextInput.FinishSyllable();
        finger.Pressed = met;
        finger.OnWidget = met != null;
        finger.Pressed ??= Picker.PickBody(e.Place);
        if (Keyboard.Focused is { } focused && focused.OrNull()?.Node != finger.Pressed && !TextInput.IsServedBy(finger.Pressed))
            Keyboard.Focus(null);
        if (finger.Pressed?.GetAbove<ScrollView>() is { } list && list.Halt())
            finger.CanClick = false; // the touch only stops the list
        else if (finger.Pressed is { } target && !s_hand.Takes(target) && !e.IsDeliberate && !IsUrgent(target))
            finger.CanClick = false;
        else
            TellPress(finger.Pressed, true);
    }

    private static bool IsNear(Vector2 a, Vector2 b) => Vector2.Distance(a, b) < DragStart * Screen.Width / UiRoot.UnitsWide;

    private static void MoveTo(Finger finger, Vector2 place)
    {
        var by = place - finger.Place;
        finger.Place = place;
        if (finger.Pressed == null || by == Vector2.Zero)
            return;
        if (!finger.Dragging)
        {
            var way = place - finger.Start;
            var share = DragStart * Screen.Width / UiRoot.UnitsWide / way.Length();
            if (share > 1)
                return;
            finger.Dragging = true;
            finger.Dragged = FindDragged(finger.Pressed, way);
            if (finger.Dragged == null)
                return;
            if (((Component)finger.Dragged).Node != finger.Pressed)
            {
                // An object above takes over the drag, such as the list that holds the pressed button.
                if (finger.CanClick)
                    TellPress(finger.Pressed, false);
                finger.CanClick = false;
            }
            Guard(finger.Dragged, static (d, _) => d.OnDragStart(), default);
            by = way * (1 - share); // without the distance before the drag began, so that nothing jumps
        }
        if (finger.Dragged is Component { IsDestroyed: false })
            Guard(finger.Dragged, static (d, by) => d.OnDrag(by), by);
    }

    private static void End(Finger finger, Vector2 place, bool canceled)
    {
        if (!canceled)
            MoveTo(finger, place);
        finger.IsUp = true;
        finger.IsCanceled = canceled;
        LetGo(finger, !canceled);
    }

    private static void LetGo(Finger finger, bool mayClick)
    {
        var pressed = finger.Pressed;
        finger.Pressed = null;
        if (finger.Dragged is Component { IsDestroyed: false })
            Guard(finger.Dragged, static (d, _) => d.OnDragEnd(), default);
        var tookDrag = finger.Dragged != null;
        finger.Dragged = null;
        if (!pressed.Alive())
            return;
        if (finger.CanClick)
            TellPress(pressed, false);
        if (!mayClick || !finger.CanClick || tookDrag || !pressed.Alive() || !pressed.IsActive)
            return;
        if (finger.OnWidget ? Picker.PickWidget(finger.Place) != pressed : finger.Dragging)
            return;
        TellClick(pressed);
    }

    internal static void TellClick(Node node)
    {
        IsDoubled = node == s_told.Node && Clock - s_told.At <= Reading.Reaction;
        if (!IsDoubled)
            s_told = (node, Clock);
        Clicked = node;
        for (var i = 0; i < node.ComponentList.Count; i++)
            if (node.ComponentList[i] is IClickable clickable && node.ComponentList[i].Enabled)
            {
                try
                { clickable.OnClick(); }
                catch (Exception e) { Log.Error($"{node} click", e); }
            }
        (Clicked, IsDoubled) = (null, false);
    }

    private static IDraggable? FindDragged(Node from, Vector2 way)
    {
        for (var node = from; node.Alive(); node = node.Parent)
            for (var i = 0; i < node.ComponentList.Count; i++)
                if (node.ComponentList[i] is IDraggable draggable && node.ComponentList[i].Enabled && draggable.TakesDrag(way))
                    return draggable;
        return null;
    }

    /// <summary>Tells an object that it is pressed or released. Hot keys do so too.</summary>
    internal static void TellPress(Node? node, bool down)
    {
        if (!node.Alive())
            return;
        for (var i = 0; i < node.ComponentList.Count; i++)
            if (node.ComponentList[i] is IPressable pressable && (!down || node.ComponentList[i].Enabled))
            {
                try
                { pressable.OnPress(down); }
                catch (Exception e) { Log.Error($"{node} press", e); }
            }
    }

    private static void TellScroll(Vector2 notches)
    {
        var under = Picker.PickWidget(Position);
        if (under == null)
            s_wheel += notches.Y;
        for (var node = under; node.Alive(); node = node.Parent)
            for (var i = 0; i < node.ComponentList.Count; i++)
                if (node.ComponentList[i] is IScrollable scrollable && node.ComponentList[i].Enabled && scrollable.OnScroll(notches))
                    return;
    }

    private static void Hover()
    {
        var mouse = FindDown(0);
        var over = s_mouseKnown && MouseOn ? Picker.PickWidget(Position) : null;
        if (mouse?.Pressed != null && over != mouse.Pressed)
            over = null; // while something is pressed, nothing else is hovered
        if (over == Hovered)
            return;
        var before = Hovered;
        Hovered = over;
        TellHover(before, false);
        TellHover(over, true);
    }

    private static void TellHover(Node? node, bool over)
    {
        if (!node.Alive())
            return;
        for (var i = 0; i < node.ComponentList.Count; i++)
            if (node.ComponentList[i] is IHoverable hoverable)
            {
                try
                { hoverable.OnHover(over); }
                catch (Exception e) { Log.Error($"{node} hover", e); }
            }
    }

    private static void Guard(IDraggable dragged, Action<IDraggable, Vector2> call, Vector2 by)
    {
        try
        { call(dragged, by); }
        catch (Exception e) { Log.Error($"{dragged} drag", e); }
    }

    private static Finger? FindDown(int id)
    {
        foreach (var finger in s_fingers)
            if (finger.Id == id && !finger.IsUp)
                return finger;
        return null;
    }

    // ---------- read by the game in a tick ----------

    internal static void BeginTick()
    {
        (Wheel, s_wheel) = (s_wheel, 0);
        (Moved, s_tickPosition) = (Position - (s_tickPosition ?? Position), s_mouseKnown ? Position : null);
        s_touches.Clear();
        for (var i = 0; i < s_fingers.Count; i++)
        {
            var finger = s_fingers[i];
            var by = finger.IsNew ? Vector2.Zero : finger.Place - finger.Told;
            var phase = finger.IsNew ? TouchPhase.Began : finger.IsCanceled ? TouchPhase.Canceled : finger.IsUp ? TouchPhase.Ended
                : by == Vector2.Zero ? TouchPhase.Stationary : TouchPhase.Moved;
            var place = finger.IsNew ? finger.Start : finger.Place;
            s_touches.Add(new Touch(finger.Id, phase, place, by));
            finger.Told = place;
            if (finger.IsNew)
                finger.IsNew = false;
            else if (finger.IsUp)
            {
                s_fingers.RemoveAt(i--);
                s_spare.Push(finger);
            }
        }
    }

    internal static void Clear()
    {
        s_events.Clear();
        s_fingers.Clear();
        s_touches.Clear();
        s_mouseKnown = false;
        Wheel = s_wheel = 0;
        Hovered = null;
        (s_hand, s_told, IsDoubled) = (new Reading.Hand(), default, false);
        TouchOn = MouseOn = MultiTouch = true;
        (s_tickPosition, Moved, IsRightDown, LastMoveAt) = (null, Vector2.Zero, false, 0);
    }
}
