/*
 * Writes a countdown into a stack buffer and hands the label the finished span, which suits
 * callers that print on every frame of a voyage.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

internal static class ClockPrinting
{
    /// <summary>Prints minutes and seconds without allocating.</summary>
    public static void PrintMinutes(this Label? label, double seconds)
    {
        // Rounds up, so 59.2 seconds prints 01:00, and 00:00 appears only when no time is left.
        var whole = (int)Math.Ceiling(Math.Max(0, seconds));
        Span<char> text = stackalloc char[16];
        (whole / 60).TryFormat(text, out var length, "00", Utils.Culture);
        text[length++] = ':';
        (whole % 60).TryFormat(text[length..], out var more, "00", Utils.Culture);
        label.OrNull()?.SetText(text[..(length + more)]);
    }
}
