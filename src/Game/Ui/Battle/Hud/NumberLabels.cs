using System.Collections.Concurrent;
using System.Text;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>For figures that change all through a battle: they are written into a label without making a string.</summary>
public static class NumberLabels
{
    private static readonly ConcurrentDictionary<string, CompositeFormat> s_formats = new();

    public static void SetNumbers(this Label label, string format, double first, double second = 0)
    {
        Span<char> text = stackalloc char[64];
        text.TryWrite(Utils.Culture, s_formats.GetOrAdd(format, CompositeFormat.Parse), out var length, first, second);
        label.SetText(text[..length]);
    }
}
