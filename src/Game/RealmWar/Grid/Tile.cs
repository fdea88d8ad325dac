namespace OVMod.Env.Path2d;

/// <summary>A cell of a hex grid. Each map gives its values a meaning of its own.</summary>
public class Tile
{
    protected int m_index;
    protected Point m_point;
    protected int m_value;

    public int Index => m_index;

    /// <summary>Column and row, which are also the cell's axial hex coordinate.</summary>
    public Point Point => m_point;

    public int Value => m_value;

    /// <summary>A path may enter the cell.</summary>
    public bool IsWalkable { get; protected set; }

    public virtual void Initialize(int index, Point point, int value)
    {
        m_index = index;
        m_point = point;
        m_value = value;
    }
}
