using OVMod.Helper;

namespace OVMod.Cam;

/// <summary>Swings round behind its target and looks at it.</summary>
public class Space : Controller
{
    public float m_distance = 9;
    /// <summary>Offsets of the point that the camera looks at, and of the camera itself.</summary>
    public Vector3 m_targetOffset, m_positionOffset;

    private Quaternion m_quaternion = Quaternion.Identity;

    public override Vector3 CalcPosition() => Vector3.Zero;

    public override float CalcAngle() => 0;

    /// <summary>Jumps to its place behind the target.</summary>
    public override void Reset() => UpdateCameraTransform(float.MaxValue, 0);

    protected override void UpdateCameraTransform(float movingSpeed, float rotationSpeed) =>
        Orbit(m_distance, movingSpeed, rotationSpeed, m_targetOffset, m_positionOffset);

    protected void Orbit(float distance, float movingSpeed, float rotationSpeed, Vector3 targetOffset, Vector3 positionOffset)
    {
        if (Target is not { } target || Eye is not { } eye)
            return;
        var behind = Angles.Looking(-target.Forward, Vector3.UnitY);
        m_quaternion = rotationSpeed > 0 ? Quaternion.Slerp(m_quaternion, behind, Share(rotationSpeed)) : behind;
        var goal = target.WorldPosition + positionOffset + Vector3.Transform(Vector3.UnitZ, m_quaternion) * distance;
        eye.WorldPosition = movingSpeed == float.MaxValue ? goal : Vector3.Lerp(eye.WorldPosition, goal, Share(movingSpeed));
        TurnTo(eye, target.WorldPosition + targetOffset, 1);
    }
}

/// <summary>Follows a group, far enough back to show all of it. While one unit has the focus, it follows that unit.</summary>
public sealed class Watch : Space
{
    public Follower? m_groupPivot;
    public float m_groupDistance = 20;
    public Vector3 m_groupTargetOffset, m_groupPositionOffset;

    protected override void UpdateCameraTransform(float movingSpeed, float rotationSpeed)
    {
        if (m_groupPivot.OrNull() is { IsFocused: false } group)
            Orbit(m_groupDistance + group.MaxDistance, movingSpeed, rotationSpeed, m_groupTargetOffset, m_groupPositionOffset);
        else
            base.UpdateCameraTransform(movingSpeed, rotationSpeed);
    }
}

/// <summary>Stays where the scene put the camera. With a target it goes to the origin.</summary>
public sealed class Anchored : Controller
{
    public override Vector3 CalcPosition() => Vector3.Zero;

    public override float CalcAngle() => 0;
}
