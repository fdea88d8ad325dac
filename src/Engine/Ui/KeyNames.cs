using System.Text.RegularExpressions;

namespace OVMod.Engine.Ui;

/// <summary>The labels on the keys. A <see cref="Key"/> is a position on the keyboard, named after the US layout.</summary>
public static partial class KeyNames
{
    private static readonly char[] s_signs = new char[(int)Key.F12 + 1];

    /// <summary>Called by the window: sets the sign that the player's layout has at a position; 0 keeps the US one.</summary>
    public static void SetSign(Key key, char sign) => s_signs[(int)key] = sign;

    /// <summary>The key named after the letter at this position, for shortcuts such as Ctrl+A.</summary>
    public static Key ByLetter(this Key key) => s_signs[(int)key] switch
    {
        default(char) => key,
        >= 'A' and <= 'Z' and var letter => Key.A + (letter - 'A'),
        _ => Key.None,
    };

    /// <summary>Replaces codes such as [key=W] by the label on that key.</summary>
    public static ReadOnlySpan<char> WithCaps(ReadOnlySpan<char> text) => !text.Contains("[key=", StringComparison.Ordinal) ? text
        : KeyCode().Replace(text.ToString(), code => Enum.TryParse(code.Groups[1].ValueSpan, out Key key) ? key.Cap() : code.Value);

    [GeneratedRegex(@"\[key=([A-Z]\w*)\]")]
    private static partial Regex KeyCode();

    /// <summary>The label on the key, as controls show it.</summary>
    public static string Cap(this Key key) => key switch
    {
        Key.None => "",
        _ when s_signs[(int)key] != default => s_signs[(int)key].ToString(),
        >= Key.D0 and <= Key.D9 => ((int)(key - Key.D0)).ToString(System.Globalization.CultureInfo.InvariantCulture),
        Key.Escape => "Esc",
        Key.Control => "Ctrl",
        Key.PageUp => "Page up",
        Key.PageDown => "Page down",
        Key.Left => "←",
        Key.Right => "→",
        Key.Up => "↑",
        Key.Down => "↓",
        Key.Minus => "-",
        Key.Equal => "=",
        Key.Comma => ",",
        Key.Period => ".",
        Key.Slash => "/",
        Key.Semicolon => ";",
        Key.Quote => "'",
        Key.BracketLeft => "[",
        Key.BracketRight => "]",
        Key.Backslash => "\\",
        Key.Grave => "`",
        _ => key.ToString(),
    };
}
