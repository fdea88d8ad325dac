namespace OVMod.UI.SiegeWar;

/// <summary>A ship on the siege war's board.</summary>
public class SiegeWarCarrier : RouteCarrier
{
    private SiegeWarPlanarFigure? m_figure;

    /// <summary>Where it lies; none while it is under way.</summary>
    public Point? Cell { get => IsMoving ? null : field; private set; }

    /// <summary>Which of the places beside a planet or station is its own; below 0 it has none and keeps to the edge.</summary>
    public int Berth { get; set; } = -1;

    public void Init(SiegeWarPlanarFigure figure)
    {
        m_figure = figure;
        DetachPathLine();
    }

    /// <summary>False when there is nothing to replay: the voyage is over, which calls back at once, or there is no way.</summary>
    public bool Move(Point startPoint, Point destPoint, DateTime startTime, DateTime endTime, bool bShowPathLine, Action<Point, SiegeWarCarrier>? callback)
    {
        LogMove(startPoint, destPoint, startTime, endTime);
        Set(destPoint);
        if (UCTime.IsOver(endTime))
        {
            callback?.Invoke(destPoint, this);
            return false;
        }
        if (m_figure!.Route(startPoint, destPoint, Berth) is not { Count: > 0 } route)
            return false;
        if (bShowPathLine)
            m_pathLineRenderer.OrNull()?.Points.AddRange(Enumerable.Reverse(route));
        Follow(route, startTime, endTime, () => callback?.Invoke(destPoint, this));
        RotationImmediate();
        return true;
    }

    /// <summary>Lies still at a cell.</summary>
    public void Set(Point point)
    {
        Halt();
        Cell = point;
        Node.Position = m_figure!.BerthAt(point, Berth);
        if (m_rotationAnchor.Alive())
            m_rotationAnchor.Euler = new Vector3(0, SiegeWarPlanarFigure.BerthHeading, 0);
        Node.Jump();
    }

    protected override Quaternion Heading(Vector3 step) => Angles.Looking(step, Vector3.UnitY);
}
