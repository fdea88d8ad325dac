namespace OVMod.Engine.Ui;

/// <summary>Receives the keys before everything else while it has the focus.</summary>
public interface IFocusable
{
    /// <summary>Returns true when it has used the key. Then nothing else receives it.</summary>
    bool OnKey(Key key);
    void OnType(string text);

    /// <summary>A syllable that the player is still composing has changed; empty when it is finished or given up.</summary>
    void OnCompose(string text);
    void OnFocus(bool has);
}

/// <summary>
/// The keyboard. The window (or a test) reports strokes, and the game reads them in its ticks. Each stroke is seen in exactly
/// one tick.
/// </summary>
public static class Keyboard
{
    private readonly record struct Stroke(Key Key, bool Down, bool Repeat, string? Text);

    internal const int KeyCount = 128;
    private static readonly List<Stroke> s_strokes = [];
    private static readonly bool[] s_down = new bool[KeyCount], s_wentDown = new bool[KeyCount], s_wentUp = new bool[KeyCount];
    private static readonly bool[] s_pressed = new bool[KeyCount], s_released = new bool[KeyCount], s_held = new bool[KeyCount];

    /// <summary>The component that receives the keys first, such as the text field in use.</summary>
    public static Component? Focused { get; private set; }

    public static void Focus(Component? component)
    {
        if (Focused == component)
            return;
        var before = Focused;
        Focused = component;
        if (before.Alive())
            ((IFocusable)before).OnFocus(false);
        if (Focused == component && component.Alive())
            ((IFocusable)component).OnFocus(true);
    }

    // ---------- called by the window ----------

    public static void Press(Key key, bool repeat = false) => s_strokes.Add(new Stroke(key, true, repeat, null));
    public static void Release(Key key) => s_strokes.Add(new Stroke(key, false, false, null));
    public static void Type(string text) => s_strokes.Add(new Stroke(Key.None, true, false, text));

    /// <summary>Reports the syllable that the input method has not finished yet.</summary>
    public static void Compose(string text) => s_strokes.Add(new Stroke(Key.None, false, false, text));

    /// <summary>Presses and releases a key.</summary>
    public static void Tap(Key key)
    {
        Press(key);
        Release(key);
    }

    /// <summary>The control that a key would press now.</summary>
    public static Node? ControlOf(Key key) => KeyButtons.Find(key).OrNull()?.Node;

    /// <summary>Releases all keys, as when the window loses the focus.</summary>
    public static void ReleaseAll()
    {
        for (var i = 1; i < KeyCount; i++)
            if (s_held[i])
                Release((Key)i);
    }

    // ---------- read by the game in a tick ----------

    public static bool IsDown(Key key) => s_down[(int)key];

    /// <summary>Went down since the last tick. Strokes that a text field used up do not count.</summary>
    public static bool WentDown(Key key) => s_wentDown[(int)key];
    public static bool WentUp(Key key) => s_wentUp[(int)key];

    /// <summary>When any key was pressed last, by <see cref="Reading.Now"/>.</summary>
    internal static double LastPressAt { get; private set; }

    /// <summary>Whether the key is down right now, also between two ticks.</summary>
    internal static bool IsHeld(Key key) => s_held[(int)key];

    internal static void Step()
    {
        for (var i = 0; i < s_strokes.Count; i++)
        {
            try
            { Take(s_strokes[i]); }
            catch (Exception e) { Log.Error($"{Focused} key", e); }
        }
        s_strokes.Clear();
    }

    private static void Take(Stroke stroke)
    {
        var focused = Focused is { IsRunning: true } and IFocusable ? (IFocusable)Focused : null;
        if (stroke.Text != null)
        {
            if (stroke.Down)
                focused?.OnType(stroke.Text);
            else
                focused?.OnCompose(stroke.Text);
            return;
        }
        s_held[(int)stroke.Key] = stroke.Down;
        if (!stroke.Down)
        {
            s_released[(int)stroke.Key] = true;
            KeyButtons.Release(stroke.Key);
            return;
        }
        if (!stroke.Repeat)
        {
            Reading.Press(stroke.Key);
            LastPressAt = Reading.Now;
        }
        if (focused?.OnKey(stroke.Key) == true || stroke.Repeat)
            return;
        s_pressed[(int)stroke.Key] = true;
        s_released[(int)stroke.Key] = false;
        if (focused == null)
            KeyButtons.Press(stroke.Key);
    }

    /// <summary>Makes the strokes since the last tick readable in this one.</summary>
    internal static void BeginTick()
    {
        for (var i = 0; i < KeyCount; i++)
        {
            s_wentDown[i] = s_pressed[i];
            s_wentUp[i] = s_released[i];
            if (s_pressed[i])
                s_down[i] = true;
            else if (s_released[i] || !s_held[i])
                s_down[i] = false;
            // Pressed and let go between two ticks: down in this one, up in the next.
            if (!s_pressed[i])
                s_released[i] = false;
            else
                s_wentUp[i] = false;
            s_pressed[i] = false;
        }
        KeyButtons.PressWaiting();
    }

    internal static void Clear()
    {
        (Focused, LastPressAt) = (null, 0);
        s_strokes.Clear();
        foreach (var keys in (ReadOnlySpan<bool[]>)[s_down, s_wentDown, s_wentUp, s_pressed, s_released, s_held])
            Array.Clear(keys);
    }
}
