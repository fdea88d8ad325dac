using System.Runtime.InteropServices;
using OVMod.Engine.Ui;

namespace OVMod.Window.Ui;

/// <summary>Asks the system for the letters on the keys. The game itself knows keys by their position on a US keyboard.</summary>
internal static class KeyboardLayout
{
    private const int XKeycodeOffset = 8;
    private const uint ScanCodeToKey = 1, KeyToCharacter = 2;

    /// <summary>The three rows of letters, each with the scan code of its first key.</summary>
    private static readonly (int First, Key[] Keys)[] s_rows =
    [
        (16, [Key.Q, Key.W, Key.E, Key.R, Key.T, Key.Y, Key.U, Key.I, Key.O, Key.P]),
        (30, [Key.A, Key.S, Key.D, Key.F, Key.G, Key.H, Key.J, Key.K, Key.L, Key.Semicolon]),
        (44, [Key.Z, Key.X, Key.C, Key.V, Key.B, Key.N, Key.M, Key.Comma, Key.Period, Key.Slash]),
    ];

    /// <summary>The key of the letter rows with this code in X11.</summary>
    public static bool TryGetKey(uint keycode, out Key key)
    {
        key = Key.None;
        foreach (var (first, keys) in s_rows)
            if ((int)keycode - XKeycodeOffset - first is >= 0 and var i && i < keys.Length)
                key = keys[i];
        return key != Key.None;
    }

    public static void Read()
    {
        var display = X11.Display;
        var mac = OperatingSystem.IsMacOS() ? MacKeyboard.Read() : [];
        if (display == 0 && mac.Length == 0 && !OperatingSystem.IsWindows())
            return;
        var group = display != 0 ? X11.LayoutGroup(display) : 0;
        for (var row = 0; row < s_rows.Length; row++)
        {
            var (first, keys) = s_rows[row];
            for (var i = 0; i < keys.Length; i++)
            {
                var sign = display != 0 ? X11.XkbKeycodeToKeysym(display, (byte)(first + i + XKeycodeOffset), group, 0)
                    : mac.Length > 0 ? mac[row][i]
                    : MapVirtualKeyW(MapVirtualKeyW((uint)(first + i), ScanCodeToKey), KeyToCharacter);
                // Keyboards for other scripts also have the US letters on their keys.
                KeyNames.SetSign(keys[i], sign is > ' ' and <= '~' ? char.ToUpperInvariant((char)sign) : default);
            }
        }
    }

    [DllImport("user32.dll")]
    private static extern uint MapVirtualKeyW(uint code, uint mapping);
}
