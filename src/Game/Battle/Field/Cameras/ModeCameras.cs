/*
 * Each controller here decides in its own way where the eye stands in relation to Target, through
 * the methods it overrides from Controller or ThirdPerson. The static one only restores a stored
 * pose, and the mounted one holds the eye at its parent's origin. The survival one moves the eye
 * itself in Follow, while the targeted one only changes the result of CalcPosition.
 */
using OVMod.Cam;
using OVMod.Engine.Rendering;
using OVMod.Entity;
using OVMod.Helper;

/// <summary>Never follows; a reset puts it back where it stood.</summary>
public sealed class OVMStaticCameraController : Controller
{
    private const float FocusDistance = 3.5f;

    public float m_angle = 38, m_distance = 9;

    private float m_befDistance;
    private Vector3 m_initPosition;
    private Quaternion m_initRotation = Quaternion.Identity;

    public override Vector3 CalcPosition() => m_initPosition;

    public override float CalcAngle() => m_angle;

    public override void SetAngle(float angle) => m_angle = angle;

    public override void SetDistance(float distance) => m_distance = distance;

    public override void SetCamera(Camera? camera)
    {
        base.SetCamera(camera);
        // The pose is taken in world space whenever a camera with an eye is set; without an eye
        // the earlier pose stays.
        if (Eye is { } eye)
            (m_initPosition, m_initRotation) = (eye.WorldPosition, eye.WorldRotation);
    }

    public override void Reset()
    {
        if (Eye is { } eye)
            (eye.WorldPosition, eye.WorldRotation) = (m_initPosition, m_initRotation);
    }

    protected override void UpdateCameraTransform(float movingSpeed, float rotationSpeed) { }

    /// <summary>
    /// The right side is read before anything is assigned, so the old distance is kept: 9 becomes
    /// 3.5 here, and 9 again in OnEndFocusing.
    /// </summary>
    protected override void OnStartFocusing() => (m_befDistance, m_distance) = (m_distance, FocusDistance);

    protected override void OnEndFocusing() => m_distance = m_befDistance;
}

/// <summary>Follows a group from behind, farther back the more it spreads.</summary>
public sealed class OVMSurvivalCameraController : Controller
{
    public Follower? m_groupPivot;
    public float m_distance = 9, m_distanceFocused = 9;
    public Vector3 m_positionOffset, m_positionFocusedOffset, m_rotationOffset = Vector3.UnitY;

    /// <summary>
    /// Follow works out the place itself, so this and CalcAngle return only neutral values.
    /// </summary>
    public override Vector3 CalcPosition() => Vector3.Zero;

    public override float CalcAngle() => 0;

    public override void Reset()
    {
        // Shares of 1 cover the whole way in one call, so nothing of the old pose is blended in.
        Follow(1, 1);
        Eye?.Jump();
    }

    protected override void UpdateCameraTransform(float movingSpeed, float rotationSpeed) => Follow(Share(movingSpeed), Share(rotationSpeed));

    private void Follow(float move, float turn)
    {
        if (Target is not { } target || Eye is not { } eye)
            return;
        var group = m_groupPivot.OrNull();
        // A focused group uses a fixed distance. Otherwise the group's MaxDistance is added: 9 and
        // a spread of 5 give 14, and without a group it stays 9.
        var (distance, offset) = group is { IsFocused: true } ? (m_distanceFocused, m_positionFocusedOffset) : (m_distance + (group?.MaxDistance ?? 0), m_positionOffset);
        // The offset is added in world axes and does not turn with the target.
        eye.WorldPosition = Vector3.Lerp(eye.WorldPosition, target.WorldPosition - target.Forward * distance + offset, move);
        TurnTo(eye, target.WorldPosition + m_rotationOffset, turn);
    }
}

/// <summary>A chase camera that pulls back as the opponent moves away.</summary>
public sealed class OVTargetedCameraController : ThirdPerson
{
    public Actor? m_opponentTarget;
    public float m_minDistanceFromOpponent = 5, m_maxDistanceFromOpponent = 10;

    public override Vector3 CalcPosition()
    {
        // Without a living opponent or a target, the plain chase position applies.
        if (!m_opponentTarget.Alive() || !m_opponentTarget.IsLive() || Target is not { } target)
            return base.CalcPosition();
        var apart = Vector3.Distance(target.WorldPosition, m_opponentTarget.Node.WorldPosition);
        // The upper limit counts added metres, not the distance apart. With 5 and 10, opponents 12
        // m apart add 7, those nearer than 5 m add nothing, and from 15 m on it stays at 10.
        var back = m_distanceFromTargte + Math.Clamp(apart - m_minDistanceFromOpponent, 0, m_maxDistanceFromOpponent);
        // Only the pitch enters the direction, so the camera keeps to the same side in the world
        // however the target turns.
        return target.WorldPosition + m_offset - Vector3.Transform(Vector3.UnitZ, Angles.FromEuler(m_angle, 0, 0)) * back;
    }
}

/// <summary>Rides on its target, which somebody else moves; only the shaking is its own.</summary>
public sealed class Mounted : Controller
{
    public override Vector3 CalcPosition() => Target?.WorldPosition ?? Vector3.Zero;

    public override float CalcAngle() => 0;

    /// <summary>
    /// This sets the local position, so the eye sits on its parent whatever the speeds are; its
    /// rotation is left alone.
    /// </summary>
    protected override void UpdateCameraTransform(float movingSpeed, float rotationSpeed) => Eye?.Position = Vector3.Zero;
}
