/*
 * Controls a camera's place and direction. Move only stores a target, and OnLateUpdate then flies
 * the camera there tick by tick; Set, Attach and Reset act at once and end a flight. Attach
 * remembers the camera's own parent so that Set and Reset can bring it back through GoHome. The
 * object to look at is independent of all this and stays in force until it is replaced or reset.
 */
using OVMod.Engine.Rendering;

namespace OVMod;

/// <summary>Flies a camera to a place, keeps it facing an object, or attaches it to another object for a while.</summary>
[Order(Orders.CameraAnchors)]
public sealed class OVCameraAction : Component
{
    private const float Arrived = 0.001f;
    private const float TurnRate = 10;

    public float m_speed = 10;
    public Camera? m_camera;

    /// <summary>
    /// m_befParent alone can't tell whether the camera is attached, since null is also a valid
    /// former parent; m_hasParent records that.
    /// </summary>
    private Node? m_transform, m_targetTransform, m_befParent, m_lookAtTarget;
    private bool m_hasParent;
    private Vector3 m_lookAtOffset;

    /// <summary>True while the camera flies.</summary>
    public bool EnableMoving { get; set; }

    public void SetFov(float fov)
    {
        if (m_camera.Alive())
            m_camera.FieldOfView = fov;
    }

    /// <summary>
    /// The target is read anew each tick, so the camera follows one that moves. If it is null or
    /// destroyed, the camera stays where it is.
    /// </summary>
    public void Move(Node? targetTransform)
    {
        m_targetTransform = targetTransform;
        EnableMoving = true;
    }

    /// <summary>Moves the camera to the target at once. Without a target it returns to its own place.</summary>
    public void Set(Node? targetTransform)
    {
        EnableMoving = false;
        if (m_transform is not { } camera)
            return;
        if (m_hasParent)
        {
            // Has to come before the placing below: without a target, the zero position is local
            // and must refer to the camera's own parent.
            GoHome();
            (m_befParent, m_hasParent) = (null, false);
        }
        if (targetTransform.Alive())
            (camera.WorldRotation, camera.WorldPosition) = (targetTransform.WorldRotation, targetTransform.WorldPosition);
        else
            (camera.Rotation, camera.Position) = (Quaternion.Identity, Vector3.Zero);
        camera.Jump();
    }

    public void Attach(Node targetTransform)
    {
        if (m_transform is not { } camera)
            return;
        if (!m_hasParent)
            (m_befParent, m_hasParent) = (camera.Parent, true); // if it is already attached elsewhere, its own parent is known
        // The parent is changed first, so that the zeroed local values put the camera exactly on
        // the target.
        camera.SetParent(targetTransform);
        (camera.Rotation, camera.Position) = (Quaternion.Identity, Vector3.Zero);
        EnableMoving = false;
    }

    public void Reset()
    {
        EnableMoving = false;
        if (m_transform is not { } camera)
            return;
        if (m_hasParent)
            GoHome();
        (camera.Position, camera.Rotation, camera.Scale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        camera.Jump();
    }

    public void SetLookAtTarget(Node? lookAtTarget, Vector3 offset = default) => (m_lookAtTarget, m_lookAtOffset) = (lookAtTarget, offset);

    public void ResetLookAtTarget() => SetLookAtTarget(null);

    protected override void OnCreate()
    {
        m_camera ??= Get<Camera>();
        // Stays null without a camera; Set, Attach and Reset then return without effect.
        m_transform = m_camera?.Node;
        EnableMoving = false;
    }

    protected override void OnLateUpdate()
    {
        if (!m_transform.Alive())
            return;
        if (EnableMoving && m_targetTransform.Alive())
            Fly(m_transform, m_targetTransform);
        // Runs after the flight, so the object to look at has the last word on rotation in each
        // tick.
        if (!m_lookAtTarget.Alive())
            return;
        var way = m_lookAtTarget.WorldPosition + m_lookAtOffset - m_transform.WorldPosition;
        // A zero way has no direction to face. The share of the turn is capped at 1: a tick of
        // 0.02 s turns by 0.2, and from 0.1 s on the camera faces the object at once.
        if (way.LengthSquared() > 0)
            m_transform.WorldRotation = Quaternion.Lerp(m_transform.WorldRotation, Angles.Looking(way, Vector3.UnitY), Math.Min(GameTime.Delta * TurnRate, 1));
    }

    private void Fly(Node camera, Node target)
    {
        // Each step covers only a share of the remaining way, so the flight needs this threshold
        // to end.
        if (Vector3.Distance(camera.WorldPosition, target.WorldPosition) <= Arrived)
        {
            (camera.WorldRotation, camera.WorldPosition) = (target.WorldRotation, target.WorldPosition);
            EnableMoving = false;
            return;
        }
        // At speed 10 and a tick of 0.02 s the share is 0.2: a distance of 10 shrinks to 8, then
        // 6.4. The cap keeps a long tick from overshooting.
        var share = Math.Min(m_speed * GameTime.Delta, 1);
        camera.WorldRotation = Quaternion.Slerp(camera.WorldRotation, target.WorldRotation, share);
        camera.WorldPosition = Vector3.Lerp(camera.WorldPosition, target.WorldPosition, share);
    }

    /// <summary>Returns the camera to its former parent, if that still exists.</summary>
    private void GoHome()
    {
        // A null parent is restored as such. If the former parent was destroyed, the camera stays
        // attached where it is.
        if (m_befParent is null or { IsDestroyed: false })
            m_transform!.SetParent(m_befParent);
    }
}
