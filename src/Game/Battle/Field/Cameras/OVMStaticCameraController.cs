/*
 * SetCamera records the eye's world pose, and Reset writes it back; the update methods between
 * them are empty, so this class moves the eye only on a reset. Focusing changes just the stored
 * distance.
 */
using OVMod.Cam;
using OVMod.Engine.Rendering;

/// <summary>Stays where the scene placed it, also on a rig that moves.</summary>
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
        // Without an eye the pose recorded earlier stays in use.
        if (Eye is { } eye)
            (m_initPosition, m_initRotation) = (eye.WorldPosition, eye.WorldRotation);
    }

    public override void Reset()
    {
        if (Eye is { } eye)
            (eye.WorldPosition, eye.WorldRotation) = (m_initPosition, m_initRotation);
    }

    protected override void UpdateCameraTransform(float movingSpeed, float rotationSpeed) { }

    protected override void Frame() { }

    /// <summary>
    /// The tuple reads the old distance before replacing it, so OnEndFocusing can restore it: 9,
    /// then 3.5, then 9 again.
    /// </summary>
    protected override void OnStartFocusing() => (m_befDistance, m_distance) = (m_distance, FocusDistance);

    protected override void OnEndFocusing() => m_distance = m_befDistance;
}
