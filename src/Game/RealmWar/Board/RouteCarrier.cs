using OVMod.Engine.Rendering;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The ship markers of both war maps: the position on a route follows from the server's departure and arrival times.</summary>
public abstract class RouteCarrier : Component
{
    private const float TurnRate = 3;
    private const int Smoothings = 2;

    /// <summary>Shows the time left.</summary>
    protected Label? m_remainedTime;

    /// <summary>The object that is turned to the ship's heading.</summary>
    protected Node? m_rotationAnchor;

    /// <summary>Shows the rest of the route, from the destination to the ship, so that its dashes stay in place as it shortens.</summary>
    protected LineView? m_pathLineRenderer;

    private List<Vector3> m_route = [];
    private DateTime m_startTime, m_endTime;
    private Action? m_callback;

    public bool IsMoving => m_route.Count > 0;

    /// <summary>The share of the voyage that lies behind.</summary>
    protected float Progress { get; private set; }

    /// <summary>Returns a smooth curve with the same ends as a line. It cuts the line's corners.</summary>
    public static List<Vector3> Smooth(List<Vector3> line)
    {
        for (var pass = 0; pass < Smoothings; pass++)
        {
            List<Vector3> cut = [line[0]];
            for (var i = 0; i < line.Count - 1; i++)
                cut.AddRange(Vector3.Lerp(line[i], line[i + 1], 0.25f), Vector3.Lerp(line[i], line[i + 1], 0.75f));
            cut.Add(line[^1]);
            line = cut;
        }
        return line;
    }

    public void SetTimeLabel(Label? label) => m_remainedTime = label;

    /// <summary>Shows or hides the route line for a while.</summary>
    public void ShowRoute(bool show) => m_pathLineRenderer.Reveal(show);

    /// <summary>Ends the route line.</summary>
    public void Stop() => m_pathLineRenderer.OrNull()?.Points.Clear();

    /// <summary>Moves the marker to its present position and turns it at once.</summary>
    public void RotationImmediate()
    {
        if (IsMoving)
            Advance(1);
        Node.Jump();
    }

    /// <summary>The anchor's rotation for a step on the board.</summary>
    protected abstract Quaternion Heading(Vector3 step);

    protected virtual void OnMoving(bool isMoving) { }

    protected static void LogMove(Point startPoint, Point destPoint, DateTime startTime, DateTime endTime) => Logger.Warning(
        $"Start point: {startPoint}, Dest point: {destPoint}, Start time: {UCTime.ToString(startTime)}, End time: {UCTime.ToString(endTime)}");

    /// <param name="route">At least two places of the board</param>
    protected void Follow(List<Vector3> route, DateTime startTime, DateTime endTime, Action? callback)
    {
        (m_route, m_startTime, m_endTime, m_callback) = (route, startTime, endTime, callback);
        OnMoving(true);
    }

    /// <summary>Ends the move without the callback.</summary>
    protected void Halt()
    {
        m_route = [];
        Stop();
        OnMoving(false);
    }

    /// <summary>Moves the route line from the marker onto the board, where it does not travel with the ship.</summary>
    protected void DetachPathLine()
    {
        if (m_pathLineRenderer.OrNull()?.Node is not { } line)
            return;
        var lift = line.Position;
        line.Attach(Node.Parent!);
        line.Position = lift;
    }

    protected override void OnUpdate()
    {
        if (!IsMoving)
            return;
        Advance(Math.Min(GameTime.Delta * TurnRate, 1));
        if (!UCTime.IsOver(m_endTime))
            return;
        Halt();
        m_callback?.Invoke();
    }

    protected override void OnDestroy() => m_pathLineRenderer.OrNull()?.Node.Destroy();

    private void Advance(float turn)
    {
        var secondsLeft = UCTime.CalcRemainedSecondsTo(m_endTime);
        Progress = (float)Math.Clamp(1 - secondsLeft / Math.Max(1, (m_endTime - m_startTime).TotalSeconds), 0, 1);
        var along = Progress * (m_route.Count - 1);
        var passed = Math.Min((int)along, m_route.Count - 2);
        Node.Position = Vector3.Lerp(m_route[passed], m_route[passed + 1], along - passed);
        if (m_rotationAnchor.Alive())
            m_rotationAnchor.Rotation = Quaternion.Slerp(m_rotationAnchor.Rotation, Heading(m_route[passed + 1] - m_route[passed]), turn);
        m_remainedTime.PrintMinutes(secondsLeft);
        if (m_pathLineRenderer.OrNull()?.Points is not { Count: > 0 } line)
            return;
        var left = Math.Min(m_route.Count - passed, line.Count);
        line.RemoveRange(left, line.Count - left);
        line[^1] = Node.Position;
    }
}
