/*
 * Prints a step count and turns an arrow about Z to the angle between two cells' centres.
 */
using OVMod.Engine.Ui;
using OVMod.Env.Path2d;

namespace OVMod.UI;

/// <summary>Shows a number of steps, and an arrow towards the destination.</summary>
public sealed class PathInfo : Component
{
    private Label? m_stepLabel;
    private Node? m_rotator;

    public void SetInfo(int step, Point curPoint) => SetInfo(step, curPoint, curPoint);

    public void SetInfo(int step, Point curPoint, Point nextPoint)
    {
        var way = Hex.Centre(nextPoint - curPoint);
        m_stepLabel.PrintNumber(step);
        // Atan2 counts from the X axis: a way of (0, 1) gives 90 degrees.
        if (m_rotator.Alive())
            m_rotator.Euler = new Vector3(0, 0, MathF.Atan2(way.Y, way.X) * Angles.ToDegrees);
    }
}
