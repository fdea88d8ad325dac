using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Writes on labels that a template may have left out.</summary>
public static class LabelPrinting
{
    public static void Print(this Label? label, string? text)
    {
        if (label.Alive())
            label.Text = text ?? "";
    }

    /// <summary>With thousands separators, unless the format says otherwise. Makes no garbage.</summary>
    public static void PrintNumber(this Label? label, long number, string format = "n0")
    {
        Span<char> digits = stackalloc char[48];
        if (label.Alive() && number.TryFormat(digits, out var length, format, Utils.Culture))
            label.SetText(digits[..length]);
    }
}
