/*
 * Computes position, angle and yaw from the target and from settings that can be swapped at run
 * time. A mode overwrites speeds, offset, angle and distance together, and creation applies mode
 * 0. Focusing saves angle and distance, puts fixed values in their place and restores them at its
 * end, so a start must come before an end.
 */
namespace OVMod.Cam;

/// <summary>Stands behind its target and looks over its shoulder. Modes set the distance.</summary>
public class ThirdPerson : Controller
{
    public sealed class Mode
    {
        public float m_rotationSpeed = 1, m_movingSpeed = 10;
        public Vector3 m_offset = new(0, 3.2f, 0);
        public float m_angle = 22, m_distanceFromTargte = 7.5f;
    }

    private const float FocusAngle = 20, FocusDistance = 5;

    public float m_angle = 40, m_distanceFromTargte = 10;
    public Mode[] m_modes = [];

    public override bool HasModes => m_modes.Length > 1;

    private int m_modeIndex;
    private float m_befDistance, m_befAngle;

    protected override void OnCreate()
    {
        base.OnCreate();
        SetMode(0);
    }

    public override Vector3 CalcPosition() => Target is { } target ? target.WorldPosition + m_offset - target.Forward * m_distanceFromTargte : Vector3.Zero;

    public override float CalcAngle() => m_angle;

    /// <summary>
    /// The yaw follows the target only when the camera may rotate; at a rotation speed of 0 it
    /// stays 0.
    /// </summary>
    public override float CalcYAngle() => m_rotationSpeed > 0 && Target is { } target ? Angles.ToEuler(target.Rotation).Y : 0;

    public override void SetDistance(float distance) => m_distanceFromTargte = distance;

    public override void SetAngle(float angle) => m_angle = angle;

    public override float GetDistance() => m_distanceFromTargte;

    public override void SetMode(int mode)
    {
        // Without modes the fields keep their own values, and the modulo below is not reached with
        // a length of 0.
        if (m_modes.Length == 0)
            return;
        // A negative number steps on and wraps: with 3 modes, index 2 goes to 0. A number that is
        // too high picks the last mode.
        m_modeIndex = mode < 0 ? (m_modeIndex + 1) % m_modes.Length : Math.Min(mode, m_modes.Length - 1);
        var chosen = m_modes[m_modeIndex];
        (m_rotationSpeed, m_movingSpeed, m_offset) = (chosen.m_rotationSpeed, chosen.m_movingSpeed, chosen.m_offset);
        (m_angle, m_distanceFromTargte) = (chosen.m_angle, chosen.m_distanceFromTargte);
    }

    protected override void OnStartFocusing()
    {
        (m_befDistance, m_befAngle) = (m_distanceFromTargte, m_angle);
        (m_distanceFromTargte, m_angle) = (FocusDistance, FocusAngle);
    }

    protected override void OnEndFocusing() => (m_distanceFromTargte, m_angle) = (m_befDistance, m_befAngle);
}
