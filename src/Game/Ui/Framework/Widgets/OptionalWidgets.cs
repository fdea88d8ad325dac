using System.Globalization;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Extensions for widgets that a template may leave out. They do nothing if the widget is missing.</summary>
public static class OptionalWidgets
{
    public static void Print(this Label? label, string? text)
    {
        if (label.Alive())
            label.Text = text ?? "";
    }

    /// <summary>Writes a number, with thousands separators unless the format says otherwise. Allocates no memory.</summary>
    public static void PrintNumber(this Label? label, long number, string format = "n0")
    {
        Span<char> digits = stackalloc char[48];
        if (label.Alive() && number.TryFormat(digits, out var length, format, Utils.Culture))
            label.SetText(digits[..length]);
    }

    /// <summary>Writes a text, or hides the label if there is none.</summary>
    public static void PrintOrHide(this Label? label, string? text)
    {
        label.Print(text);
        label.Reveal(!string.IsNullOrEmpty(text));
    }

    /// <summary>Writes hours, minutes and seconds. Allocates no memory, so it may run every frame.</summary>
    public static void PrintClock(this Label? label, int seconds)
    {
        Span<char> text = stackalloc char[16];
        if (label.Alive() && text.TryWrite(CultureInfo.InvariantCulture, $"{seconds / 3600:00}:{seconds % 3600 / 60:00}:{seconds % 60:00}", out var length))
            label.SetText(text[..length]);
    }

    public static void Fill(this ProgressBar? bar, float value)
    {
        if (bar.Alive())
            bar.Value = value;
    }

    public static void Reveal(this Node? node, bool visible) => node.OrNull()?.SetActive(visible);

    public static void Reveal(this Component? component, bool visible) => component.OrNull()?.Node.SetActive(visible);

    /// <summary>Dims a control whose condition is not met yet. It still takes clicks, so that the game can explain the condition.</summary>
    public static void ShowReadiness(this Component? control, bool isReady) => control.OrNull()?.Get<Widget>()?.Alpha = isReady ? 1 : 0.45f;

    public static void Allow(this Button? button, bool enabled)
    {
        if (button.Alive())
            button.Enabled = enabled;
    }

    /// <summary>Lets the key of a button press it, or not. A button that takes a choice has none while the choice is only preset.</summary>
    public static void AllowKey(this Button? button, bool enabled) => button.OrNull()?.Get<HotKey>()?.Enabled = enabled;
}
