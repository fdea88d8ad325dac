using System.Collections;

namespace OVMod.Env.Path2d;

/// <summary>
/// A map of hexagonal cells. Its rows and columns form a parallelogram, with row 0 at the bottom. The map is its own
/// enumerator, so it cannot be enumerated twice at the same time.
/// </summary>
public class Map<T> : IEnumerable<T>, IEnumerator<T> where T : Tile, new()
{
    protected Size m_size;
    protected T[,] m_tileTable = new T[0, 0];

    /// <summary>The present cell of the enumeration; before the first cell when none is running.</summary>
    protected Point m_enumPosition = new(-1, 0);

    public int Rows => m_size.m_height;

    public int Columns => m_size.m_width;

    /// <summary>Fills the map from a table whose last row becomes row 0.</summary>
    public virtual void Initialize(Size size, int[,] mapTable)
    {
        m_size = size;
        m_tileTable = new T[Rows, Columns];
        for (var row = 0; row < Rows; row++)
            for (var column = 0; column < Columns; column++)
            {
                var tile = m_tileTable[row, column] = new T();
                tile.Initialize(column + row * Columns, new Point(column, row), mapTable[Rows - 1 - row, column]);
            }
    }

    public T? GetTile(int col, int row) => col >= 0 && row >= 0 && col < Columns && row < Rows ? m_tileTable[row, col] : null;

    public T? GetTile(Point point) => GetTile(point.m_x, point.m_y);

    public bool IsBlocked(Point hex) => GetTile(hex) is not { IsWalkable: true };

    /// <summary>
    /// The cells of a shortest path, without its start; empty when there is none. Of equally short paths it takes the one
    /// that keeps closest to the straight line.
    /// </summary>
    public List<Point> PathNodeLine(Point startPosition, Point endPosition)
    {
        var path = new List<Point>();
        if (startPosition == endPosition || IsBlocked(endPosition))
            return path;
        var stepsToEnd = new Dictionary<Point, int> { [endPosition] = 0 };
        foreach (var cell in Spread(endPosition, int.MaxValue, stepsToEnd))
            if (cell == startPosition)
                break;

        var origin = Hex.Centre(startPosition);
        var course = Hex.Centre(endPosition) - origin;
        for (var at = startPosition; at != endPosition; path.Add(at))
        {
            var best = (Steps: int.MaxValue, Aside: 0f, Cell: at);
            for (var side = 0; side < Hex.Sides; side++)
            {
                var next = Hex.Neighbour(at, side);
                if (!stepsToEnd.TryGetValue(next, out var steps))
                    continue;
                var offset = Hex.Centre(next) - origin;
                var aside = Math.Abs(offset.X * course.Y - offset.Y * course.X);
                if (steps < best.Steps || (steps == best.Steps && aside < best.Aside - 0.01f))
                    best = (steps, aside, next);
            }
            if (best.Cell == at)
                return [];
            at = best.Cell;
        }
        return path;
    }

    /// <summary>All cells within the given number of steps, nearest first, without the origin.</summary>
    public List<Point> Radiate(Point originPoint, int range) => [.. Spread(originPoint, range, new() { [originPoint] = 0 })];

    public virtual T Current => m_tileTable[m_enumPosition.m_y, m_enumPosition.m_x];

    object IEnumerator.Current => Current;

    /// <summary>Goes row by row, from row 0.</summary>
    public virtual bool MoveNext()
    {
        var (column, row) = (m_enumPosition.m_x + 1, m_enumPosition.m_y);
        if (column >= Columns)
            (column, row) = (0, row + 1);
        if (column < Columns && row < Rows)
        {
            m_enumPosition = new Point(column, row);
            return true;
        }
        Reset();
        return false;
    }

    public virtual void Reset() => m_enumPosition = new Point(-1, 0);

    public virtual IEnumerator<T> GetEnumerator()
    {
        Reset();
        return this;
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Ends an enumeration that was left early.</summary>
    void IDisposable.Dispose() => Reset();

    /// <summary>Enumerates the walkable cells breadth first, and records the steps to each in <paramref name="reached"/>.</summary>
    private IEnumerable<Point> Spread(Point origin, int range, Dictionary<Point, int> reached)
    {
        var front = new Queue<Point>([origin]);
        while (front.TryDequeue(out var cell) && reached[cell] < range)
            for (var side = 0; side < Hex.Sides; side++)
            {
                var next = Hex.Neighbour(cell, side);
                if (IsBlocked(next) || !reached.TryAdd(next, reached[cell] + 1))
                    continue;
                front.Enqueue(next);
                yield return next;
            }
    }
}
