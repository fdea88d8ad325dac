namespace OVMod.UI;

/// <summary>Numbers that rise from units.</summary>
public class FloatingDigitDriver : FloatingDriver<FloatingDigitDriver, FloatingDigit>
{
    private int m_depth;

    /// <summary>Null where nothing can be shown.</summary>
    public FloatingDigit? Activate(Vector3 position, int number, Color color, float scale)
    {
        var digit = Activate();
        digit?.Activate(position, number, color, scale, ++m_depth);
        return digit;
    }
}
