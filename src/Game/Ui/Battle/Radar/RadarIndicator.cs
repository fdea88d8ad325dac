/*
 * Places a pooled dot relative to the radar's centre, and swaps it for a rim arrow when the unit
 * is too far away. RadarDialog calls SetTarget when it hands out an indicator, then UpdatePosition
 * in each late update, and uses the result to show or hide the node.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>One unit on the radar.</summary>
public class RadarIndicator : Component
{
    public Widget? m_normalIndicator, m_overIndicator;

    /// <summary>When true, the dot has the colour with which the unit was added.</summary>
    private bool m_usingColor = true;
    protected Node? m_target;
    private bool m_isOver;

    public void SetTarget(Node target, Color color, int depth)
    {
        m_target = target;
        foreach (var widget in (ReadOnlySpan<Widget?>)[m_normalIndicator, m_overIndicator])
        {
            if (!widget.Alive())
                continue;
            widget.Depth = depth;
            if (m_usingColor)
                widget.Color = color;
        }
        (Node.Position, Node.Rotation, Node.Scale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        // A reused indicator may still show its arrow; this brings the widgets and m_isOver back
        // into step.
        ShowOver(false);
    }

    private void ShowOver(bool isOver)
    {
        m_isOver = isOver;
        m_normalIndicator.Reveal(!isOver);
        m_overIndicator.Reveal(isOver);
    }

    /// <summary>Moves the dot. Returns false when the unit is gone.</summary>
    public virtual bool UpdatePosition(Vector3 center, float scaleFactor, float radius)
    {
        if (!m_target.Alive())
            return false;
        // With a scale of 10 and a radius of 50, a unit 5 away already sits on the rim. Height is
        // dropped: the scene's X and Z become the radar's X and Y.
        var away = (m_target.WorldPosition - center) * scaleFactor;
        var place = new Vector2(away.X, away.Z);
        var isOver = place.Length() >= radius;
        if (isOver != m_isOver)
            ShowOver(isOver);
        if (isOver)
        {
            place = Vector2.Normalize(place) * radius;
            // Subtracting 90 suits the upright picture: a unit to the right has angle 0 and turns
            // the arrow by -90 degrees.
            if (m_overIndicator.Alive()) // its picture points up
                m_overIndicator.Node.Rotation = Angles.FromEuler(0, 0, MathF.Atan2(place.Y, place.X) / Angles.ToRadians - 90);
        }
        Node.Position = new Vector3(place, 0);
        return true;
    }
}
