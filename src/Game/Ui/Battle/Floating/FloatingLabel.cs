namespace OVMod.UI;

/// <summary>A floating number or word. It stands beside its world point when others of its kind cover that place.</summary>
public abstract class FloatingLabel : Floating
{
    private Vector2 m_offset;
    private int m_serial;

    /// <summary>Screen units that it covers once it has popped.</summary>
    public Vector2 Size { get; private set; }

    public override Vector3 CalcPosition(Vector3 world) => base.CalcPosition(world) + new Vector3(m_offset, 0);

    /// <summary>Takes the first free place. When none is free, it takes the one that was filled longest ago and releases the labels there.</summary>
    /// <param name="places">In widths and heights of the label</param>
    /// <param name="serial">Higher for newer labels, from 1 on</param>
    public void TakePlace<T>(Vector3 world, Vector2 size, ReadOnlySpan<Vector2> places, int serial, List<T> others) where T : FloatingLabel
    {
        (Size, m_serial) = (size, serial);
        var anchor = FloatingManager.ToScreen(world);
        var oldest = int.MaxValue;
        foreach (var place in places)
        {
            var newest = 0;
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

    private bool Covers(FloatingLabel other, Vector3 anchor, Vector2 offset)
    {
        var place = other.Node.WorldPosition - anchor;
        var gap = Vector2.Abs(new Vector2(place.X, place.Y) - offset) - (other.Size + Size) * 0.48f;
        return other != this && other.IsValid && gap is { X: < 0, Y: < 0 };
    }
}
