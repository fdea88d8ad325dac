namespace OVMod.Engine.Ui;

public static class KeyNames
{
    /// <summary>What stands on the key, for the caps that controls show.</summary>
    public static string Cap(this Key key) => key switch
    {
        Key.None => "",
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
