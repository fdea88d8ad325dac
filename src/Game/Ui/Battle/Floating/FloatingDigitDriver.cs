namespace OVMod.UI;

/// <summary>Numbers that rise from units. Each takes the nearest free place below the unit's life bar.</summary>
public class FloatingDigitDriver : FloatingDriver<FloatingDigitDriver, FloatingDigit>
{
    /// <summary>Screen units at scale 1.</summary>
    private const float GlyphWidth = 12, LineHeight = 24;

    /// <summary>The place that units name is as high as their life bars.</summary>
    private static readonly Vector3 s_belowBar = new(0, -1, 0);

    /// <summary>The places to try, in widths and heights of the number.</summary>
    private static readonly Vector2[] s_places = [new(0, 0), new(0, -1), new(1, -0.5f), new(-1, -0.5f), new(1, -1.5f), new(-1, -1.5f), new(0, -2)];

    private int m_depth;

    /// <summary>Null where nothing can be shown.</summary>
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
