using OVMod.Engine.Templates;

namespace OVMod.Entity.ShipComponent;

/// <summary>A gun that turns its body and barrel towards the target, and fires once it is aimed.</summary>
[NamedInFull]
public sealed class Turret : Weapon
{
    public Node? m_bodyAnchor, m_barrelAnchor;

    /// <summary>When true, the gun also fires at a target outside its range of angles.</summary>
    public bool m_ignoreHeadingRange, m_ignoreElevationRange;

    public float m_barrelTrackingSpeed = 2, m_bodyTrackingSpeed = 2;

    /// <summary>The smallest and the largest angle, in degrees. Up and left are positive.</summary>
    public Vector2 m_headingRange = new(-90, 90), m_elevationRange = new(-90, 90);

    protected override void OnUpdateReadyStatus(float elapsed) => UpdateRotation();

    protected override void OnUpdateFiringStatus(float elapsed)
    {
        m_ready2Fire |= UpdateRotation();
        base.OnUpdateFiringStatus(elapsed);
    }

    /// <summary>Turns the gun towards its target. Returns true when it is aimed.</summary>
    public bool UpdateRotation()
    {
        if (!m_targetTransform.Alive() || !m_barrelAnchor.Alive())
            return true;
        var (body, target) = (m_bodyAnchor.OrNull() ?? Node, m_targetTransform.WorldPosition);
        var pitch = Track(m_barrelAnchor, target, body.Up, m_barrelTrackingSpeed).X;
        var free = Limit(ref pitch, m_elevationRange);
        m_barrelAnchor.Euler = new Vector3(pitch, 0, 0);
        if (!free && !m_ignoreElevationRange)
            return false;

        var yaw = Track(body, target with { Y = body.WorldPosition.Y }, body.Up, m_bodyTrackingSpeed).Y;
        free = m_headingRange.Y - m_headingRange.X >= 359.9f || Limit(ref yaw, m_headingRange);
        body.Euler = new Vector3(0, yaw, 0);
        return free || m_ignoreHeadingRange;
    }

    private static Vector3 Track(Node part, Vector3 target, Vector3 up, float speed)
    {
        if (target - part.WorldPosition is var way && way != Vector3.Zero)
            part.WorldRotation = Quaternion.Slerp(part.WorldRotation, Angles.Looking(way, up), Math.Min(1, speed * GameTime.Delta));
        return part.Euler;
    }

    /// <summary>Clamps an angle to a range. Returns false when it was outside.</summary>
    private static bool Limit(ref float angle, Vector2 range)
    {
        var wanted = Angles.Difference(0, angle);
        angle = Math.Clamp(wanted, -range.Y, -range.X);
        return angle == wanted;
    }
}
