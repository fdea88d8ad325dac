using OVMod.Engine.Rendering;
using OVMod.Engine.Ui;
using WarMap = OVMod.RvR.Map;

namespace OVMod.UI.RvR;

/// <summary>A ship on the board. The server only says when it leaves and arrives; where it is follows from the clock.</summary>
public class Carrier : Component
{
    private const float TurnRate = 2.5f;

    /// <summary>Shows the time left.</summary>
    protected Label? m_remainedTime;

    /// <summary>Turned about the board's z axis to where the ship is heading.</summary>
    protected Node? m_rotationAnchor;
    protected ModelView? m_hull;

    /// <summary>How long the hull is shown, in its parent's units.</summary>
    protected float m_hullLength = 1;
    protected LineView? m_pathLineRenderer;

    private readonly List<Vector3> m_places = [];
    private RvRPlanarFigure? m_figure;
    private WarMap? m_map;
    private Point m_destPoint;
    private DateTime m_endTime;
    private double m_timePerGrid;
    private Action<Point>? m_callback;
    private bool m_reservedForceRotation;

    public bool IsMoving { get; private set; }

    /// <summary>Times its usual size.</summary>
    public float Size { get; set; } = 1;

    public Node Hull => m_hull?.Node ?? Node;

    /// <summary>0 at a point, 1 from half a cell away.</summary>
    protected float Offing { get; private set; }

    public virtual void Init(RvRPlanarFigure figure, WarMap map) => (m_figure, m_map) = (figure, map);

    /// <summary>Takes only the look of a kind of ship: on a map it needs no guns and no flames.</summary>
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

    /// <summary>False when there is nothing to follow; a voyage that is over calls back at once.</summary>
    public bool Move(Point startPoint, Point destPoint, DateTime startTime, DateTime endTime, double timePerGrid, Action<Point>? callback)
    {
        IsMoving = false;
        if (UCTime.IsOver(endTime))
        {
            callback?.Invoke(destPoint);
            return false;
        }
        var path = m_map!.PathNodeLine(startPoint, destPoint);
        if (!(timePerGrid > 0) || Math.Max(0, (UCTime.Now - startTime).TotalSeconds) / timePerGrid >= path.Count)
            return false;
        (m_destPoint, m_endTime, m_timePerGrid, m_callback, IsMoving) = (destPoint, endTime, timePerGrid, callback, true);
        m_places.Clear();
        m_places.AddRange(path.Prepend(startPoint).Select(m_figure!.GetPosition));
        if (m_pathLineRenderer is not null)
        {
            m_figure.BuildPathLine(startPoint, destPoint, m_pathLineRenderer);
            m_pathLineRenderer.Enabled = true;
        }
        return true;
    }

    /// <summary>Puts the ship on a cell, where it stays.</summary>
    public void Set(Point point)
    {
        (IsMoving, Offing) = (false, 0);
        Node.Position = m_figure!.GetPosition(point);
        Node.Jump();
    }

    /// <summary>Takes the line of the route away.</summary>
    public void Stop()
    {
        m_pathLineRenderer?.Points.Clear();
        m_pathLineRenderer?.Enabled = false;
    }

    public void RotationImmediate()
    {
        m_reservedForceRotation = true;
        OnUpdate();
        Node.Jump();
    }

    protected override void OnCreate() => Stop();

    protected override void OnUpdate()
    {
        if (IsMoving)
            Sail(Math.Max(0, UCTime.CalcRemainedSecondsTo(m_endTime)));
        ShowOffing();
    }

    /// <summary>Others' ships come out of a point and go into one.</summary>
    protected virtual void ShowOffing() => m_rotationAnchor?.Scale = new Vector3(Math.Max(0.001f, Offing * Size));

    private void Sail(double secondsLeft)
    {
        var cells = m_places.Count - 1;
        var sailed = (float)Math.Clamp(cells - secondsLeft / m_timePerGrid, 0, cells);
        var leg = Math.Min((int)sailed, cells - 1);
        Node.Position = Vector3.Lerp(m_places[leg], m_places[leg + 1], sailed - leg);
        Offing = Math.Min(1, 2 * Math.Min(sailed, cells - sailed));
        Head(m_places[leg + 1] - m_places[leg]);
        m_remainedTime.PrintNumber((long)Math.Ceiling(secondsLeft));
        if (m_pathLineRenderer is { Points.Count: > 0 } line)
        {
            // The line begins at the ship and lies still while the ship moves over it.
            line.Points.RemoveRange(0, Math.Max(0, line.Points.Count - (m_places.Count - leg)));
            line.Points[0] = Node.Position;
            line.Node.Position = line.Node.Position with { X = -Node.Position.X, Y = -Node.Position.Y };
        }
        if (secondsLeft > 0)
            return;
        IsMoving = false;
        Stop();
        m_callback?.Invoke(m_destPoint);
    }

    private void Head(Vector3 way)
    {
        if (m_rotationAnchor is null)
            return;
        var heading = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(way.Y, way.X));
        m_rotationAnchor.Rotation = m_reservedForceRotation ? heading : Quaternion.Slerp(m_rotationAnchor.Rotation, heading, Math.Min(1, GameTime.Delta * TurnRate));
        m_reservedForceRotation = false;
    }
}
