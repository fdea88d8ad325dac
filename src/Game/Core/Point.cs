namespace OVMod;

/// <summary>A cell of the war maps.</summary>
public record struct Point(int m_x, int m_y)
{
    /// <summary>Stands for no cell.</summary>
    public static readonly Point None = new(int.MinValue, int.MinValue);

    public readonly int Row => m_y;

    public readonly int Column => m_x;

    public void Set(int x, int y) => (m_x, m_y) = (x, y);

    public void Set(Point point) => this = point;

    /// <summary>Makes it stand for no cell.</summary>
    public void Clear() => this = None;

    public static Point operator -(Point a, Point b) => new(unchecked(a.m_x - b.m_x), unchecked(a.m_y - b.m_y));

    public override readonly string ToString() => $"{m_x}, {m_y}";
}

public record struct Size(int m_width, int m_height)
{
    public void Set(int width, int height) => (m_width, m_height) = (width, height);
}
