namespace OVMod.UI.SiegeWar;

/// <summary>A ship on the siege war's board.</summary>
public class SiegeWarCarrier : RouteCarrier
{
    private SiegeWarPlanarFigure? m_figure;

    /// <summary>The cell where the ship lies; null while it is under way.</summary>
    public Point? Cell { get => IsMoving ? null : field; private set; }

    /// <summary>The number of its place beside a planet or station. Below 0 it has none and its voyages end at the edge.</summary>
    public int Berth { get; set; } = -1;

    public void Init(SiegeWarPlanarFigure figure)
    {
        m_figure = figure;
        DetachPathLine();
    }

    /// <summary>Starts a voyage. Returns false when the voyage is over, which calls back at once, or when there is no path.</summary>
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

    /// <summary>Places the ship on a cell.</summary>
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
