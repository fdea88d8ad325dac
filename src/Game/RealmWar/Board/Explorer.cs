/*
 * Draws a two-point line from the battleship to the marker of the explorer's destination,
 * refreshing both ends after each frame's updates, while a repeated check waits for the
 * exploration to end.
 */
using OVMod.Engine.Rendering;
using OVMod.Instance;

namespace OVMod.UI.RvR;

/// <summary>Shows a unit that explores a planet as a line from the battleship. The line changes its colour once the unit is done.</summary>
public sealed class Explorer : Component
{
    private const float LookSeconds = 1;

    private LineView? m_lineRenderer;
    private Color m_completedColor = Color.White;
    private Character? m_explorer;
    private Node? m_battleShip, m_destination;

    public void Init(Character explorer, RvRPlanarFigure figure, OVMod.RvR.Map map, Node battleShip)
    {
        (m_explorer, m_battleShip) = (explorer, battleShip);
        // Stays null when the map lacks the point or the figure has no marker for it; OnLateUpdate
        // then leaves the line collapsed at the origin.
        m_destination = map.GetBattlePoint(explorer.ExpDestination) is { } point ? figure.FindIndicator(point.Id)?.Get<Floater>()?.Anchor : null;
        // OnLateUpdate writes by index, so both points must exist beforehand.
        m_lineRenderer?.Points = [default, default];
        Delay(0, ShowCompletion, LookSeconds);
    }

    protected override void OnLateUpdate()
    {
        if (m_lineRenderer is null || !m_battleShip.Alive() || !m_destination.Alive())
            return;
        m_lineRenderer.Points[0] = Node.ToLocal(m_battleShip.WorldPosition);
        m_lineRenderer.Points[1] = Node.ToLocal(m_destination.WorldPosition);
    }

    private void ShowCompletion()
    {
        if (m_explorer is not { IsCompletedExplore: true })
            return;
        m_lineRenderer?.Colour = m_completedColor;
        // The colour changes only once, so the check can end.
        CancelDelays();
    }
}
