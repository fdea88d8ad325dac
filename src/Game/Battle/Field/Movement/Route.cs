namespace OVMod.AI;

/// <summary>Points of a stage that a unit walks in order. The route itself keeps the current point, and nothing resets it.</summary>
public sealed class Route : Component
{
    /// <summary>When true, the route is drawn as a closed line. Units still stop at the last point.</summary>
    public bool m_closed;

    public List<RoutePoint> m_points = [];

    private int m_pointIndex;

    public Node? StartPoint => CurPoint;

    /// <summary>Null when the route is empty.</summary>
    public Node? CurPoint => m_pointIndex < m_points.Count ? m_points[m_pointIndex].Node : null;

    /// <summary>Advances to the next point and returns it, or null at the end. Each read of this property is a step.</summary>
    public Node? NextPoint => m_pointIndex + 1 < m_points.Count ? m_points[++m_pointIndex].Node : null;

    public int GetIndexOfSpawnPoint(RoutePoint point) => m_points.IndexOf(point);

    /// <summary>Inserts a point halfway between its neighbours, or beyond an end of the route.</summary>
    public RoutePoint InsertSpawnPointAt(int index)
    {
        var count = m_points.Count;
        Vector3 place;
        if (count == 0)
            (index, place) = (0, Node.WorldPosition);
        else if (count > 1 && index <= 0)
            (index, place) = (0, m_points[0].Position * 2 - m_points[1].Position);
        else if (count > 1 && index >= count)
            (index, place) = (count, m_points[^1].Position * 2 - m_points[^2].Position);
        else
        {
            index = Math.Clamp(index, 0, count);
            place = (m_points[(index + count - 1) % count].Position + m_points[index % count].Position) / 2;
        }
        var point = new Node("POINT", Node).Add<RoutePoint>();
        point.Node.WorldPosition = place;
        m_points.Insert(index, point);
        UpdatePointsName();
        return point;
    }

    public void RemoveSpawnPointAt(int index)
    {
        var point = m_points[index];
        m_points.RemoveAt(index);
        point.Node.DestroyNow();
        UpdatePointsName();
    }

    public void UpdatePointsName()
    {
        for (var i = 0; i < m_points.Count; i++)
            m_points[i].Node.Name = Utils.Format("{0:00} POINT", i + 1);
    }
}

public sealed class RoutePoint : Component
{
    public Vector3 Position => Node.WorldPosition;
}
