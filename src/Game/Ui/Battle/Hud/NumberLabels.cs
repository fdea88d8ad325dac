using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Writes numbers that change all through a battle into labels, without allocating memory.</summary>
public static class NumberLabels
{
    /// <summary>Writes up to two numbers. The text has the places {0} and {1} with an optional format, for example "{0:n0}m".</summary>
    public static void SetNumbers(this Label label, string format, double first, double second = 0)
    {
        Span<char> text = stackalloc char[64];
        var length = 0;
        for (var i = 0; i < format.Length && length < text.Length; i++)
        {
            if (format[i] != '{' || format.IndexOf('}', i) is not (> 0 and var end))
            {
                text[length++] = format[i];
                continue;
            }
            var pattern = format.AsSpan(i + 1, end - i - 1);
            var number = pattern is ['1', ..] ? second : first;
            number.TryFormat(text[length..], out var written, pattern.Length > 2 ? pattern[2..] : default, Utils.Culture);
            (length, i) = (length + written, end);
        }
        label.SetText(text[..length]);
    }
}
