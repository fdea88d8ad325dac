namespace OVMod.Engine.Navigation;

/// <summary>
/// A grid of the places where agents can walk, read from the scene's colliders: the layer "Terrain" is the ground, "Static"
/// blocks it. Finding a path allocates nothing.
/// </summary>
public sealed class NavGrid
{
    private const float Blocked = float.NaN;

    /// <summary>Square metres up to which an enclosed place counts as closed.</summary>
    private const float PocketArea = 3;

    private readonly float[] m_height, m_cost, m_total;
    private readonly int[] m_from, m_stamp, m_heap, m_slot;
    private readonly bool[] m_isOpen;
    private readonly List<int> m_cells = new(256);
    private readonly List<Collider> m_found = [];
    private int m_search, m_waiting;

    /// <summary>Builds a grid between two corners, for agents of the given radius.</summary>
    public NavGrid(Vector3 low, Vector3 high, float cell = .25f, float radius = .45f, float step = .35f)
    {
        (Low, High, Cell, Radius, Step) = (low, high, cell, radius, step);
        (Columns, Rows) = (Math.Max(1, (int)((high.X - low.X) / cell)), Math.Max(1, (int)((high.Z - low.Z) / cell)));
        var count = Columns * Rows;
        m_height = new float[count];
        m_cost = new float[count];
        m_total = new float[count];
        m_from = new int[count];
        m_stamp = new int[count];
        m_heap = new int[count + 2];
        m_slot = new int[count];
        m_isOpen = new bool[count];
        Refresh(low, high);
    }

    public Vector3 Low { get; }
    public Vector3 High { get; }
    public float Cell { get; }
    public float Radius { get; }

    /// <summary>The highest step between two cells that can be taken.</summary>
    public float Step { get; }
    public int Columns { get; }
    public int Rows { get; }

    /// <summary>Goes up with each change of the grid, so that agents know when to find a new path.</summary>
    public int Version { get; private set; }

    /// <summary>Reads the colliders within an area again, as after a gate has opened.</summary>
    public void Refresh(Vector3 low, Vector3 high)
    {
        int floor = Layers.Mask("Terrain"), walls = Layers.Mask("Static");
        int fromX = Math.Max(0, Column(low.X - Radius)), toX = Math.Min(Columns - 1, Column(high.X + Radius));
        int fromZ = Math.Max(0, Row(low.Z - Radius)), toZ = Math.Min(Rows - 1, Row(high.Z + Radius));
        var tall = High.Y - Low.Y;
        for (var z = fromZ; z <= toZ; z++)
            for (var x = fromX; x <= toX; x++)
            {
                var top = new Vector3(Low.X + (x + .5f) * Cell, High.Y, Low.Z + (z + .5f) * Cell);
                ref var height = ref m_height[z * Columns + x];
                height = Blocked;
                if (!Physics.Raycast(top, -Vector3.UnitY, tall, floor, out var hit, triggersToo: false) || hit.Normal.Y < .6f)
                    continue;
                // Two balls, one above the other, must fit in beside the walls. The lower one begins a step above the ground.
                if (IsFree(hit.Point, Radius + Step, walls) && IsFree(hit.Point, 1.2f, walls))
                    height = hit.Point.Y;
            }
        ClosePockets();
        Version++;
    }

    /// <summary>
    /// Opens all cells with ground, except small pockets that no path leaves, as between a crate and a wall. A unit that came
    /// to stand in one could never walk out.
    /// </summary>
    private void ClosePockets()
    {
        for (var i = 0; i < m_isOpen.Length; i++)
            m_isOpen[i] = !float.IsNaN(m_height[i]);
        m_search++;
        var largest = (int)(PocketArea / (Cell * Cell));
        for (var i = 0; i < m_isOpen.Length; i++)
        {
            if (!m_isOpen[i] || m_stamp[i] == m_search)
                continue;
            var size = Flood(i);
            for (var k = 0; k < size && size <= largest; k++)
                m_isOpen[m_heap[k]] = false;
        }
    }

    /// <summary>Collects the cells that can be reached from one in the heap's memory, and returns their number.</summary>
    private int Flood(int start)
    {
        var size = 0;
        Add(start);
        for (var k = 0; k < size; k++)
        {
            int at = m_heap[k], x = at % Columns;
            if (x > 0 && CanStep(at, at - 1))
                Add(at - 1);
            if (x < Columns - 1 && CanStep(at, at + 1))
                Add(at + 1);
            if (at >= Columns && CanStep(at, at - Columns))
                Add(at - Columns);
            if (at < m_isOpen.Length - Columns && CanStep(at, at + Columns))
                Add(at + Columns);
        }
        return size;

        void Add(int cell)
        {
            if (m_stamp[cell] == m_search)
                return;
            m_stamp[cell] = m_search;
            m_heap[size++] = cell;
        }
    }

    private bool IsFree(Vector3 foot, float above, int mask)
    {
        m_found.Clear();
        Physics.OverlapSphere(foot + new Vector3(0, above, 0), Radius, mask, m_found);
        foreach (var collider in m_found)
            if (!collider.IsTrigger)
                return false;
        return true;
    }

    private int Column(float x) => (int)MathF.Floor((x - Low.X) / Cell);
    private int Row(float z) => (int)MathF.Floor((z - Low.Z) / Cell);

    private int IndexAt(Vector3 place)
    {
        int x = Column(place.X), z = Row(place.Z);
        return x < 0 || z < 0 || x >= Columns || z >= Rows ? -1 : z * Columns + x;
    }

    private Vector3 Middle(int index) => new(Low.X + (index % Columns + .5f) * Cell, m_height[index], Low.Z + (index / Columns + .5f) * Cell);

    private bool IsOpen(int index) => index >= 0 && m_isOpen[index];

    public bool IsWalkable(Vector3 place) => IsOpen(IndexAt(place));

    /// <summary>The ground's height; where there is none, the height of the place itself.</summary>
    public float HeightAt(Vector3 place) => IndexAt(place) is >= 0 and var index && IsOpen(index) ? m_height[index] : place.Y;

    /// <summary>Finds the walkable place nearest to a point, within the radius.</summary>
    public bool Sample(Vector3 place, float radius, out Vector3 found)
    {
        found = place;
        var own = IndexAt(place);
        if (IsOpen(own) && MathF.Abs(m_height[own] - place.Y) <= radius)
        {
            found.Y = m_height[own];
            return true;
        }
        int rings = (int)MathF.Ceiling(radius / Cell), cx = Column(place.X), cz = Row(place.Z);
        var nearest = radius * radius;
        var any = false;
        for (var ring = 1; ring <= rings && !(any && (ring - 1) * Cell * (ring - 1) * Cell > nearest); ring++)
            for (var z = cz - ring; z <= cz + ring; z++)
            {
                var edge = z == cz - ring || z == cz + ring;
                for (var x = cx - ring; x <= cx + ring; x += edge ? 1 : ring * 2)
                {
                    if (x < 0 || z < 0 || x >= Columns || z >= Rows || !IsOpen(z * Columns + x))
                        continue;
                    var middle = Middle(z * Columns + x);
                    var distance = Vector3.DistanceSquared(middle, place);
                    if (distance > nearest)
                        continue;
                    (nearest, found, any) = (distance, middle, true);
                }
            }
        return any;
    }

    /// <summary>Whether one can walk straight from one place to another. Every cell that the line crosses must be open.</summary>
    public bool IsClear(Vector3 from, Vector3 to)
    {
        int at = IndexAt(from), last = IndexAt(to);
        if (!IsOpen(at) || !IsOpen(last))
            return false;
        // In units of cells. The line enters the next column at the share nextX of its length, and the next row at nextZ.
        float x = (from.X - Low.X) / Cell, z = (from.Z - Low.Z) / Cell, wayX = (to.X - from.X) / Cell, wayZ = (to.Z - from.Z) / Cell;
        float perX = wayX == 0 ? float.PositiveInfinity : 1 / MathF.Abs(wayX), perZ = wayZ == 0 ? float.PositiveInfinity : 1 / MathF.Abs(wayZ);
        var nextX = wayX == 0 ? perX : perX * (wayX > 0 ? MathF.Floor(x) + 1 - x : x - MathF.Floor(x));
        var nextZ = wayZ == 0 ? perZ : perZ * (wayZ > 0 ? MathF.Floor(z) + 1 - z : z - MathF.Floor(z));
        int stepsX = Math.Abs(last % Columns - at % Columns), stepsZ = Math.Abs(last / Columns - at / Columns);
        while (stepsX + stepsZ > 0)
        {
            var next = at;
            if (stepsZ == 0 || (stepsX > 0 && nextX < nextZ))
            {
                next += Math.Sign(wayX);
                nextX += perX;
                stepsX--;
            }
            else
            {
                next += Math.Sign(wayZ) * Columns;
                nextZ += perZ;
                stepsZ--;
            }
            if (!CanStep(at, next))
                return false;
            at = next;
        }
        return true;
    }

    /// <summary>Whether one can walk from a cell into the one beside it.</summary>
    private bool CanStep(int from, int to) => IsOpen(to) && MathF.Abs(m_height[to] - m_height[from]) <= Step;

    /// <summary>Returns where a short move ends: at its target, further along the wall that blocks it, or where it began.</summary>
    public Vector3 Slide(Vector3 from, Vector3 to)
    {
        // A wall has appeared where the unit stands, for example a door that closed: it steps out of it.
        if (!IsWalkable(from) && Sample(from, 2, out var free))
            return Vector3.Lerp(from, free, Math.Min(1, Vector3.Distance(from, to) / Vector3.Distance(from, free)));
        if (IsClear(from, to))
            return to with { Y = HeightAt(to) };
        // The move is blocked: only its part along x or z is made, the longer one if possible.
        Vector3 alongX = new(to.X, from.Y, from.Z), alongZ = new(from.X, from.Y, to.Z);
        if (MathF.Abs(to.X - from.X) < MathF.Abs(to.Z - from.Z))
            (alongX, alongZ) = (alongZ, alongX);
        if (IsClear(from, alongX))
            return alongX with { Y = HeightAt(alongX) };
        if (IsClear(from, alongZ))
            return alongZ with { Y = HeightAt(alongZ) };
        return from;
    }

    /// <summary>
    /// Like <see cref="Slide"/>, for somebody who steers: where he walks straight against a corner or a post, the move leads
    /// round it, to the nearer side on which his way goes on.
    /// </summary>
    /// <param name="reach">How many metres beside him an opening may be</param>
    public Vector3 SlideRound(Vector3 from, Vector3 to, float reach)
    {
        const float step = 0.25f, ahead = 1, leastShare = 0.3f;
        var slid = Slide(from, to);
        var way = (to - from) with { Y = 0 };
        var length = way.Length();
        if (length < 1e-5f || !IsWalkable(from) || Vector3.Dot(slid - from, way) > leastShare * length * length)
            return slid;
        way /= length;
        Vector3 side = new(way.Z, 0, -way.X);
        for (var offset = step; offset <= reach; offset += step)
            for (var sign = -1; sign <= 1; sign += 2)
                if (from + side * (sign * offset) is var beside && IsClear(from, beside) && IsClear(beside, beside + way * ahead))
                    return Slide(from, from + side * (sign * length));
        return slid;
    }

    /// <summary>
    /// Finds the corners of the shortest path, without the start and with the goal. If the goal cannot be reached, the path
    /// ends at the reachable place nearest to it. False when there is no path at all.
    /// </summary>
    public bool FindPath(Vector3 from, Vector3 to, List<Vector3> corners)
    {
        corners.Clear();
        if (!Sample(from, 2, out from) || !Sample(to, 5, out to))
            return false;
        if (IsClear(from, to))
        {
            corners.Add(to);
            return true;
        }
        int start = IndexAt(from), goal = IndexAt(to), end = Search(start, goal);
        if (end == start)
            return false;
        m_cells.Clear();
        for (var at = end; at != start; at = m_from[at])
            m_cells.Add(at);
        Vector3 last = end == goal ? to : Middle(end), here = from;
        // Straightens the path: a cell becomes a corner only where the cell after it is not in a straight line from the last corner.
        for (var i = m_cells.Count - 1; i > 0; i--)
            if (!IsClear(here, i == 1 ? last : Middle(m_cells[i - 1])))
                corners.Add(here = Middle(m_cells[i]));
        corners.Add(last);
        return true;
    }

    private static readonly (int X, int Z, float Length)[] s_ways =
    [
        (1, 0, 1), (-1, 0, 1), (0, 1, 1), (0, -1, 1), (1, 1, 1.4142f), (1, -1, 1.4142f), (-1, 1, 1.4142f), (-1, -1, 1.4142f),
    ];

    /// <summary>The goal, or the reachable cell nearest to it.</summary>
    private int Search(int start, int goal)
    {
        m_search++;
        m_waiting = 0;
        var best = start;
        var nearest = Guess(start, goal);
        Reach(start, start, 0, nearest);
        while (m_waiting > 0)
        {
            var at = Pop();
            if (at == goal)
                return goal;
            var left = m_total[at] - m_cost[at];
            if (left < nearest)
                (nearest, best) = (left, at);
            int x = at % Columns, z = at / Columns;
            foreach (var way in s_ways)
            {
                int nx = x + way.X, nz = z + way.Z, next = nz * Columns + nx;
                if (nx < 0 || nz < 0 || nx >= Columns || nz >= Rows || !CanStep(at, next))
                    continue;
                int besideX = z * Columns + nx, besideZ = nz * Columns + x;
                if (way.X != 0 && way.Z != 0 && !(CanStep(at, besideX) && CanStep(besideX, next) && CanStep(at, besideZ) && CanStep(besideZ, next)))
                    continue; // not through the gap between two corners
                var cost = m_cost[at] + way.Length;
                if (m_stamp[next] != m_search || cost < m_cost[next])
                    Reach(next, at, cost, cost + Guess(next, goal));
            }
        }
        return best;
    }

    private float Guess(int at, int goal)
    {
        int x = Math.Abs(at % Columns - goal % Columns), z = Math.Abs(at / Columns - goal / Columns);
        return Math.Max(x, z) + .4142f * Math.Min(x, z);
    }

    // The cells still to be searched form a heap, the cheapest first. m_slot holds each cell's index in it, 0 once it is done.

    private void Reach(int cell, int from, float cost, float total)
    {
        var slot = m_stamp[cell] == m_search ? m_slot[cell] : 0;
        (m_cost[cell], m_total[cell], m_from[cell], m_stamp[cell]) = (cost, total, from, m_search);
        if (slot == 0)
            slot = ++m_waiting;
        for (; slot > 1 && m_total[m_heap[slot / 2]] > total; slot /= 2)
            Put(slot, m_heap[slot / 2]);
        Put(slot, cell);
    }

    private int Pop()
    {
        int first = m_heap[1], last = m_heap[m_waiting--], slot = 1;
        m_slot[first] = 0;
        while (slot * 2 <= m_waiting)
        {
            var child = slot * 2;
            if (child < m_waiting && m_total[m_heap[child + 1]] < m_total[m_heap[child]])
                child++;
            if (m_total[m_heap[child]] >= m_total[last])
                break;
            Put(slot, m_heap[child]);
            slot = child;
        }
        if (m_waiting > 0)
            Put(slot, last);
        return first;
    }

    private void Put(int slot, int cell)
    {
        m_heap[slot] = cell;
        m_slot[cell] = slot;
    }
}
