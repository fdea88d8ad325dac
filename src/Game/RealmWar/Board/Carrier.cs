using OVMod.Engine.Rendering;
using WarMap = OVMod.RvR.Map;

namespace OVMod.UI.RvR;

/// <summary>A ship on the realm war's board.</summary>
public class Carrier : RouteCarrier
{
    protected ModelView? m_hull;

    /// <summary>The length of the hull, in its parent's units.</summary>
    protected float m_hullLength = 1;

    private RvRPlanarFigure? m_figure;
    private WarMap? m_map;
    private int m_cells;

    /// <summary>The ship's size, as a multiple of its usual one.</summary>
    public float Size { get; set; } = 1;

    public Node Hull => m_hull?.Node ?? Node;

    /// <summary>How far the ship is from both ends of its route: 0 at a point, 1 from half a cell on.</summary>
    protected float Offing => IsMoving ? Math.Min(1, 2 * m_cells * Math.Min(Progress, 1 - Progress)) : 0;

    public virtual void Init(RvRPlanarFigure figure, WarMap map)
    {
        (m_figure, m_map) = (figure, map);
        DetachPathLine();
    }

    /// <summary>Shows the hull of a kind of ship, without its guns and flames.</summary>
    public void ShowHull(Data.Ship? ship)
    {
        if (m_hull is null || Data.ShipTable.Instantiate(ship) is not { } whole)
            return;
        if (whole.GetBelow<ModelView>(true)?.Model is { } model)
        {
            m_hull.Model = model;
            m_hull.Node.Scale = new Vector3(m_hullLength / (model.High.Z - model.Low.Z));
        }
        whole.DestroyNow();
    }

    /// <summary>Starts a voyage. Returns false when there is nothing to follow; a voyage that is over calls back at once.</summary>
    public bool Move(Point startPoint, Point destPoint, DateTime startTime, DateTime endTime, double timePerGrid, Action<Point>? callback)
    {
        LogMove(startPoint, destPoint, startTime, endTime);
        Halt();
        if (UCTime.IsOver(endTime))
        {
            callback?.Invoke(destPoint);
            return false;
        }
        m_cells = m_map!.PathNodeLine(startPoint, destPoint).Count;
        if (!(timePerGrid > 0) || Math.Max(0, (UCTime.Now - startTime).TotalSeconds) / timePerGrid >= m_cells)
            return false;
        if (m_pathLineRenderer is not null)
            m_figure!.BuildPathLine(startPoint, destPoint, m_pathLineRenderer);
        Follow(m_figure!.Route(startPoint, destPoint), startTime, endTime, () => callback?.Invoke(destPoint));
        return true;
    }

    /// <summary>Puts the ship on a cell, where it stays.</summary>
    public void Set(Point point)
    {
        Halt();
        Node.Position = m_figure!.GetPosition(point);
        Node.Jump();
    }

    protected override Quaternion Heading(Vector3 step) => Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(step.Y, step.X));

    protected override void OnUpdate()
    {
        base.OnUpdate();
        ShowOffing();
    }

    /// <summary>Other captains' ships grow as they leave a point and shrink as they reach one.</summary>
    protected virtual void ShowOffing() => m_rotationAnchor?.Scale = new Vector3(Math.Max(0.001f, Offing * Size));
}
