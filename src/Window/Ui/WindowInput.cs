using System.Numerics;
using System.Text;
using OVMod.Engine;
using OVMod.Engine.Ui;
using Raylib_cs;

namespace OVMod.Window.Ui;

/// <summary>Hands the window's mouse, keys and clipboard to the game. The window must stand.</summary>
public sealed class WindowInput
{
    private static readonly Dictionary<KeyboardKey, Key> s_keys = Pairs().ToDictionary();

    private readonly StringBuilder m_typed = new();
    private readonly bool m_hearsButtons = X11Buttons.Listen();
    private Vector2 m_mouse = new(-1);
    private bool m_down, m_hadFocus = true;

    public WindowInput()
    {
        Clipboard.Read = Raylib.GetClipboardText_;
        Clipboard.Write = Raylib.SetClipboardText;
    }

    /// <summary>Once a picture, before the game hears of it.</summary>
    public void Read()
    {
        Screen.Resize(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        bool focus = Raylib.IsWindowFocused();
        if (!focus && m_hadFocus)
            Keyboard.ReleaseAll();
        m_hadFocus = focus;
        ReadMouse();
        ReadKeys();
        m_typed.Clear();
        for (var code = Raylib.GetCharPressed(); code > 0; code = Raylib.GetCharPressed())
            if (Rune.IsValid(code))
                m_typed.Append(new Rune(code).ToString());
        if (m_typed.Length > 0)
            Keyboard.Type(m_typed.ToString());
    }

    private static void ReadKeys()
    {
        // The queue of presses also holds keys that went down and up again between two pictures.
        for (var pressed = Raylib.GetKeyPressed(); pressed != 0; pressed = Raylib.GetKeyPressed())
        {
            var from = (KeyboardKey)pressed;
            if (from == KeyboardKey.F11)
                Raylib.ToggleBorderlessWindowed();
            if (!s_keys.TryGetValue(from, out var to))
                continue;
            if (Raylib.IsKeyDown(from))
                Keyboard.Press(to);
            else
                Keyboard.Tap(to);
        }
        foreach ((var from, var to) in s_keys)
        {
            if (Raylib.IsKeyPressedRepeat(from))
                Keyboard.Press(to, true);
            if (Raylib.IsKeyReleased(from))
                Keyboard.Release(to);
        }
    }

    private void ReadMouse()
    {
        while (X11Buttons.Strokes.TryDequeue(out var stroke))
            Tell(stroke.Pixel, stroke.IsDown);
        Tell(Raylib.GetMousePosition(), m_hearsButtons ? m_down : Raylib.IsMouseButtonDown(MouseButton.Left));
        var wheel = Raylib.GetMouseWheelMoveV();
        if (wheel != Vector2.Zero)
            Pointer.Scroll(wheel);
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
                (KeyboardKey.LeftSuper, Key.Control), (KeyboardKey.LeftAlt, Key.Alt), (KeyboardKey.RightAlt, Key.Alt), (KeyboardKey.Minus, Key.Minus),
                (KeyboardKey.Equal, Key.Equal), (KeyboardKey.Comma, Key.Comma), (KeyboardKey.Period, Key.Period), (KeyboardKey.Slash, Key.Slash),
                (KeyboardKey.Semicolon, Key.Semicolon), (KeyboardKey.Apostrophe, Key.Quote), (KeyboardKey.LeftBracket, Key.BracketLeft),
                (KeyboardKey.RightBracket, Key.BracketRight), (KeyboardKey.Backslash, Key.Backslash), (KeyboardKey.Grave, Key.Grave),
            ])
            yield return pair;
    }
}
