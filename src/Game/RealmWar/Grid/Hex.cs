namespace OVMod.Env.Path2d;

/// <summary>Geometry of cells read as axial hex coordinates: column is q, row is r.</summary>
public static class Hex
{
    private static readonly Point[] s_directions = [new(1, 0), new(0, 1), new(-1, 1), new(-1, 0), new(0, -1), new(1, -1)];

    public const int Sides = 6;

    /// <summary>Side 0 is to the right; the others follow against the clock.</summary>
    public static Point Neighbour(Point cell, int side) => new(cell.m_x + s_directions[side].m_x, cell.m_y + s_directions[side].m_y);

    /// <summary>Steps between two cells when nothing is in the way.</summary>
    public static int Distance(Point a, Point b)
    {
        var (q, r) = a - b;
        return (Math.Abs(q) + Math.Abs(r) + Math.Abs(q + r)) / 2;
    }

    /// <summary>The centre of a cell in a plane where neighbours are one apart and rows run upwards.</summary>
    public static Vector2 Centre(Point cell) => new(cell.m_x + cell.m_y * 0.5f, cell.m_y * 0.8660254f);
}
