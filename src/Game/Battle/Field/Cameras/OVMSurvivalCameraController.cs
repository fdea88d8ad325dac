/*
 * Keeps the camera behind Target, against its forward direction, and turned to a point at
 * m_rotationOffset from it. Reset and the regular update both go through Follow: Reset passes 1,
 * which makes the Lerp arrive at once, and the update passes shares taken from its speeds. Without
 * a target or an eye nothing moves.
 */
using OVMod.Cam;
using OVMod.Helper;

/// <summary>Follows a group from behind, and moves back as the group spreads.</summary>
public sealed class OVMSurvivalCameraController : Controller
{
    public Follower? m_groupPivot;
    public float m_distance = 9, m_distanceFocused = 9;
    public Vector3 m_positionOffset, m_positionFocusedOffset, m_rotationOffset = Vector3.UnitY;

    public override Vector3 CalcPosition() => Vector3.Zero;

    public override float CalcAngle() => 0;

    public override void Reset() => Follow(1, 1);

    protected override void UpdateCameraTransform(float movingSpeed, float rotationSpeed) => Follow(Share(movingSpeed), Share(rotationSpeed));

    private void Follow(float move, float turn)
    {
        if (Target is not { } target || Eye is not { } eye)
            return;
        var group = m_groupPivot.OrNull();
        // A group with a MaxDistance of 4 puts the camera 9 + 4 = 13 back; while it is focused,
        // its spread does not count.
        var (distance, offset) = group is { IsFocused: true } ? (m_distanceFocused, m_positionFocusedOffset) : (m_distance + (group?.MaxDistance ?? 0), m_positionOffset);
        eye.WorldPosition = Vector3.Lerp(eye.WorldPosition, target.WorldPosition - target.Forward * distance + offset, move);
        TurnTo(eye, target.WorldPosition + m_rotationOffset, turn);
    }
}
