namespace OVMod;

/// <summary>A cell of the war maps.</summary>
public readonly record struct Point(int m_x, int m_y)
{
    /// <summary>Stands for no cell.</summary>
    public static readonly Point None = new(int.MinValue, int.MinValue);

    public int Row => m_y;

    public int Column => m_x;

    public static Point operator -(Point a, Point b) => new(unchecked(a.m_x - b.m_x), unchecked(a.m_y - b.m_y));

    public override string ToString() => $"{m_x}, {m_y}";
}

public readonly record struct Size(int m_width, int m_height);
