using System.Numerics;
using System.Text;
using OVMod.Engine;
using OVMod.Engine.Ui;
using Raylib_cs;

namespace OVMod.Window.Ui;

/// <summary>Passes the window's mouse, keyboard and clipboard to the game. Create it after the window has opened.</summary>
internal sealed class WindowInput
{
    private static readonly Dictionary<KeyboardKey, Key> s_keys = Pairs().ToDictionary();

    private readonly WindowFrame m_frame;
    private readonly List<KeyboardKey> m_presses = [];

    /// <summary>The keys of which the game has been told that they are down.</summary>
    private readonly HashSet<KeyboardKey> m_told = [];
    private readonly Queue<Rune> m_letters = new();
    private readonly bool m_hearsButtons = ButtonStrokes.Listen();
    private Vector2 m_mouse = new(-1);
    private MouseCursor m_cursor;
    private bool m_down, m_hadFocus = true, m_hasControl;
    private int m_syllables = -1;

    public WindowInput(WindowFrame frame)
    {
        m_frame = frame;
        // Null when the clipboard is empty or contains a picture.
        Clipboard.Read = () => (frame.X11Window is not { } own || X11Clipboard.Answers(own) ? Raylib.GetClipboardText_() : null) ?? "";
        Clipboard.Write = Raylib.SetClipboardText;
    }

    /// <summary>Reads mouse and keyboard. Called once a frame, before the game's ticks.</summary>
    public void Read()
    {
        if (!m_frame.HasFocus && m_hadFocus)
            Keyboard.ReleaseAll();
        m_hadFocus = m_frame.HasFocus;
        ReadMouse();
        ServeInputMethod();
        if (X11InputMethod.IsOpen)
            ReadKeysOfWriting();
        else
            ReadKeys();
        ReadReleases();
        ShowCursor();
    }

    /// <summary>The input method has the keys exactly while a text field is in use.</summary>
    private void ServeInputMethod()
    {
        var isWriting = m_hadFocus && Keyboard.Focused is TextInput;
        if (OperatingSystem.IsWindows())
        {
            WindowsInputMethod.Open(isWriting);
            if (WindowsInputMethod.Read())
                Keyboard.Compose(WindowsInputMethod.Composed);
        }
        else if (m_frame.X11Window is { } window && ((isWriting ? TextInput.Syllables : -1) != m_syllables || X11InputMethod.HasLostKeys))
        {
            if (!isWriting || X11InputMethod.HasLostKeys)
                TextInput.FinishSyllable(); // the player was or is in another window, and the field is still in use
            m_syllables = isWriting ? TextInput.Syllables : -1;
            if (isWriting)
                X11InputMethod.Open(window);
            else
                X11InputMethod.Close();
        }
    }

    /// <summary>While the input method has the keys, it passes on what the text field needs.</summary>
    private void ReadKeysOfWriting()
    {
        for (var key = Raylib.GetKeyPressed(); key != 0; key = Raylib.GetKeyPressed())
            if ((KeyboardKey)key == KeyboardKey.F11)
                m_frame.ToggleFull();
        while (Raylib.GetCharPressed() > 0)
        {
            // They have come by the input method.
        }
        m_presses.Clear();
    }

    /// <summary>Raylib reports a release for one poll only. Where a picture is saved or the window changes, that one is not read.</summary>
    private void ReadReleases()
    {
        foreach (var (from, to) in s_keys)
            if (!Raylib.IsKeyDown(from) && (m_told.Remove(from) || Raylib.IsKeyReleased(from) || m_presses.Contains(from)))
                Keyboard.Release(to);
        m_hasControl = IsControlDown();
    }

    /// <summary>
    /// Raylib reports the pressed keys and the typed letters of a frame in two separate queues, and releases without their
    /// order. This method puts them back in order, so that each letter follows its key.
    /// </summary>
    private void ReadKeys()
    {
        m_presses.Clear();
        for (var key = Raylib.GetKeyPressed(); key != 0; key = Raylib.GetKeyPressed())
            m_presses.Add((KeyboardKey)key);
        for (var code = Raylib.GetCharPressed(); code > 0; code = Raylib.GetCharPressed())
            if (Rune.IsValid(code))
                m_letters.Enqueue(new Rune(code));

        foreach (var (from, to) in s_keys)
            if (Raylib.IsKeyPressedRepeat(from) && !m_presses.Contains(from))
                Keyboard.Press(to, repeat: true);
        var writers = 0;
        foreach (var from in m_presses)
            writers += Writes(from) ? 1 : 0;
        if (m_presses.Count > 0)
            Type(m_letters.Count - writers); // a syllable that the input method finishes when the next key comes
        foreach (var from in m_presses)
        {
            // As long as there are more keys than letters, Control is still down, and the key does not type anything.
            var writes = Writes(from) && (!m_hasControl || m_letters.Count >= writers);
            if (writes && m_hasControl && !IsControlDown())
            {
                Keyboard.Release(Key.Control);
                m_hasControl = false;
            }
            Press(from);
            if (Writes(from))
                writers--;
            if (writes)
                Type(writers == 0 ? m_letters.Count : 1);
        }
        Type(m_letters.Count); // repeated keys, and text from an input method
    }

    private void Press(KeyboardKey from)
    {
        if (from == KeyboardKey.F11)
            m_frame.ToggleFull();
        if (!s_keys.TryGetValue(from, out var to))
            return;
        m_hasControl |= to == Key.Control;
        // A key that is up again is released at once, because it may be pressed twice in this frame. Modifiers stay down for the keys that follow.
        if (Raylib.IsKeyDown(from) || to is Key.Control or Key.Shift or Key.Alt)
        {
            Keyboard.Press(to);
            m_told.Add(from);
        }
        else
        {
            Keyboard.Tap(to);
        }
    }

    private void Type(int count)
    {
        for (var i = 0; i < count && m_letters.TryDequeue(out var letter); i++)
            Keyboard.Type(letter.ToString());
    }

    private static bool Writes(KeyboardKey key) => key is < KeyboardKey.Escape or (>= KeyboardKey.Kp0 and <= KeyboardKey.KpAdd);

    private static bool IsControlDown() =>
        Raylib.IsKeyDown(KeyboardKey.LeftControl) || Raylib.IsKeyDown(KeyboardKey.RightControl)
        || Raylib.IsKeyDown(KeyboardKey.LeftSuper) || Raylib.IsKeyDown(KeyboardKey.RightSuper);

    private void ReadMouse()
    {
        while (ButtonStrokes.Left.TryDequeue(out var stroke))
            Tell(stroke.Pixel, stroke.IsDown);
        Tell(Raylib.GetMousePosition(), m_hearsButtons ? m_down : Raylib.IsMouseButtonDown(MouseButton.Left));
        if (m_hearsButtons ? ButtonStrokes.TakeRightPress() : (bool)Raylib.IsMouseButtonPressed(MouseButton.Right))
            Keyboard.Tap(Key.Escape); // a right click goes back
        Pointer.IsRightDown = Raylib.IsMouseButtonDown(MouseButton.Right);
        var wheel = Raylib.GetMouseWheelMoveV();
        if (wheel != Vector2.Zero)
            Pointer.Scroll(wheel);
    }

    private void ShowCursor()
    {
        var over = Pointer.Hovered.OrNull();
        var cursor = over?.Get<TextInput>() != null ? MouseCursor.IBeam
            : over?.Get<Button>() is { Enabled: true } || over?.Get<Toggle>() is { Enabled: true } ? MouseCursor.PointingHand
            : MouseCursor.Default;
        if (cursor != m_cursor)
            Raylib.SetMouseCursor(m_cursor = cursor);
    }

    private void Tell(Vector2 place, bool down)
    {
        var scale = new Vector2(Raylib.GetRenderWidth(), Raylib.GetRenderHeight()) / new Vector2(Math.Max(1, Raylib.GetScreenWidth()), Math.Max(1, Raylib.GetScreenHeight()));
        var mouse = place * scale;
        mouse.Y = Raylib.GetRenderHeight() - mouse.Y;
        if (mouse != m_mouse)
            Pointer.Move(m_mouse = mouse);
        if (down == m_down)
            return;
        if (down)
            Pointer.Down(mouse);
        else
            Pointer.Up(mouse);
        m_down = down;
    }

    private static IEnumerable<(KeyboardKey, Key)> Pairs()
    {
        for (var i = 0; i < 26; i++)
            yield return (KeyboardKey.A + i, Key.A + i);
        for (var i = 0; i < 10; i++)
            yield return (KeyboardKey.Zero + i, Key.D0 + i);
        for (var i = 0; i < 10; i++)
            yield return (KeyboardKey.Kp0 + i, Key.D0 + i);
        for (var i = 0; i < 12; i++)
            yield return (KeyboardKey.F1 + i, Key.F1 + i);
        foreach (var pair in ((KeyboardKey, Key)[])
            [
                (KeyboardKey.Escape, Key.Escape), (KeyboardKey.Enter, Key.Enter), (KeyboardKey.KpEnter, Key.Enter), (KeyboardKey.Tab, Key.Tab),
                (KeyboardKey.Space, Key.Space), (KeyboardKey.Backspace, Key.Backspace), (KeyboardKey.Delete, Key.Delete), (KeyboardKey.Insert, Key.Insert),
                (KeyboardKey.Home, Key.Home), (KeyboardKey.End, Key.End), (KeyboardKey.PageUp, Key.PageUp), (KeyboardKey.PageDown, Key.PageDown),
                (KeyboardKey.Left, Key.Left), (KeyboardKey.Right, Key.Right), (KeyboardKey.Up, Key.Up), (KeyboardKey.Down, Key.Down),
                (KeyboardKey.LeftShift, Key.Shift), (KeyboardKey.RightShift, Key.Shift), (KeyboardKey.LeftControl, Key.Control), (KeyboardKey.RightControl, Key.Control),
                (KeyboardKey.LeftSuper, Key.Control), (KeyboardKey.RightSuper, Key.Control), (KeyboardKey.LeftAlt, Key.Alt), (KeyboardKey.RightAlt, Key.Alt), (KeyboardKey.Minus, Key.Minus),
                (KeyboardKey.Equal, Key.Equal), (KeyboardKey.Comma, Key.Comma), (KeyboardKey.Period, Key.Period), (KeyboardKey.Slash, Key.Slash),
                (KeyboardKey.Semicolon, Key.Semicolon), (KeyboardKey.Apostrophe, Key.Quote), (KeyboardKey.LeftBracket, Key.BracketLeft),
                (KeyboardKey.RightBracket, Key.BracketRight), (KeyboardKey.Backslash, Key.Backslash), (KeyboardKey.Grave, Key.Grave),
            ])
            yield return pair;
    }
}
