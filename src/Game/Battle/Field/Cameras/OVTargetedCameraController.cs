/*
 * Sets the camera back along a direction that depends on m_angle, not on the target's heading,
 * while there is a live opponent, and otherwise leaves the position to ThirdPerson.
 */
using OVMod.Cam;
using OVMod.Entity;

/// <summary>A chase camera that pulls back as the opponent moves away.</summary>
public sealed class OVTargetedCameraController : ThirdPerson
{
    public Actor? m_opponentTarget;
    public float m_minDistanceFromOpponent = 5, m_maxDistanceFromOpponent = 10;

    public override Vector3 CalcPosition()
    {
        if (!m_opponentTarget.Alive() || !m_opponentTarget.IsLive() || Target is not { } target)
            return base.CalcPosition();
        var apart = Vector3.Distance(target.WorldPosition, m_opponentTarget.Node.WorldPosition);
        // The maximum caps the added distance, not the gap: 12 apart adds 12 - 5 = 7, and 15 or
        // more adds 10.
        var back = m_distanceFromTargte + Math.Clamp(apart - m_minDistanceFromOpponent, 0, m_maxDistanceFromOpponent);
        return target.WorldPosition + m_offset - Vector3.Transform(Vector3.UnitZ, Angles.FromEuler(m_angle, 0, 0)) * back;
    }
}
