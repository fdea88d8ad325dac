namespace OVMod.UI;

/// <summary>Shows damage numbers at units. Each takes the nearest free place below the unit's life bar.</summary>
public class FloatingDigitDriver : FloatingDriver<FloatingDigitDriver, FloatingDigit>
{
    /// <summary>The size of a digit in screen units, at a scale of 1.</summary>
    private const float GlyphWidth = 12, LineHeight = 24;

    /// <summary>From the height of the life bar, which units pass as their position, down to the place for numbers.</summary>
    private static readonly Vector3 s_belowBar = new(0, -1, 0);

    /// <summary>The places to try, measured in widths and heights of the number.</summary>
    private static readonly Vector2[] s_places = [new(0, 0), new(0, -1), new(1, -0.5f), new(-1, -0.5f), new(1, -1.5f), new(-1, -1.5f), new(0, -2)];

    private int m_depth;

    /// <summary>Shows a number. Returns null when the scene has no place for floating widgets.</summary>
    public FloatingDigit? Activate(Vector3 position, int number, Color color, float scale)
    {
        if (Activate() is not { } digit)
            return null;
        Span<char> text = stackalloc char[16];
        number.TryFormat(text, out var length, "n0", Utils.Culture);
        position += s_belowBar;
        digit.TakePlace(position, new Vector2((length + 1) * GlyphWidth, LineHeight) * scale, s_places, ++m_depth, m_activeList);
        digit.Activate(position, number, color, scale, m_depth);
        return digit;
    }
}
