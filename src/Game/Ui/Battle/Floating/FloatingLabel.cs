namespace OVMod.UI;

/// <summary>A floating number or text. If its place is covered by other labels or a life bar, it moves to one beside it.</summary>
public abstract class FloatingLabel : Floating
{
    private Vector2 m_offset;
    private int m_serial;

    /// <summary>The area in screen units that the label covers at its full size.</summary>
    public Vector2 Size { get; private set; }

    public override Vector3 CalcPosition(Vector3 world) => base.CalcPosition(world) + new Vector3(m_offset, 0);

    /// <summary>
    /// Takes the first free place. When none is free, it takes the one that was filled longest ago and releases the labels of its kind
    /// there; a place on a life bar or on a label of the other kind comes last.
    /// </summary>
    /// <param name="places">The offsets to try, measured in widths and heights of the label</param>
    /// <param name="serial">Counts the labels from 1 on; newer ones have higher numbers</param>
    public void TakePlace<T>(Vector3 world, Vector2 size, ReadOnlySpan<Vector2> places, int serial, List<T> others) where T : FloatingLabel
    {
        (Size, m_serial) = (size, serial);
        var anchor = FloatingManager.ToScreen(world);
        var oldest = int.MaxValue;
        foreach (var place in places)
        {
            var newest = MeetsOtherKinds(anchor, place * size) ? int.MaxValue - 1 : 0;
            foreach (var other in others)
                if (Covers(other, anchor, place * size))
                    newest = Math.Max(newest, other.m_serial);
            if (newest < oldest)
                (m_offset, oldest) = (place * size, newest);
        }
        foreach (var other in others)
            if (Covers(other, anchor, m_offset))
                other.Release();
    }

    private bool MeetsOtherKinds(Vector3 anchor, Vector2 offset)
    {
        if (FloatingStatusBarDriver.IsValidInstance && FloatingStatusBarDriver.Instance!.Active is var bars)
            for (var i = 0; i < bars.Count; i++)
                if (Meets(bars[i].Middle, bars[i].Size, anchor, offset))
                    return true;
        return this is FloatingDigit
            ? FloatingTextDriver.IsValidInstance && MeetsAny(FloatingTextDriver.Instance!.Active, anchor, offset)
            : FloatingDigitDriver.IsValidInstance && MeetsAny(FloatingDigitDriver.Instance!.Active, anchor, offset);
    }

    private bool MeetsAny<T>(IReadOnlyList<T> labels, Vector3 anchor, Vector2 offset) where T : FloatingLabel
    {
        for (var i = 0; i < labels.Count; i++)
            if (Covers(labels[i], anchor, offset))
                return true;
        return false;
    }

    private bool Covers(FloatingLabel other, Vector3 anchor, Vector2 offset) =>
        other != this && other.IsValid && Meets(other.Node.WorldPosition, other.Size, anchor, offset);

    private bool Meets(Vector3 middle, Vector2 size, Vector3 anchor, Vector2 offset)
    {
        var gap = Vector2.Abs(new Vector2(middle.X - anchor.X, middle.Y - anchor.Y) - offset) - (size + Size) * 0.48f;
        return gap is { X: < 0, Y: < 0 };
    }
}
