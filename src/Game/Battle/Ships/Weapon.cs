/*
 * Runs a ship's guns as a machine of two states. TriggerOn enters Firing, which fills the
 * magazine; OnLateUpdate then counts the time in the state and calls its update hook each frame,
 * until the last shot leads back to Ready. The base class fires only while m_ready2Fire is set and
 * leaves the setting to its subclasses: Launcher waits for its doors, Turret for its aim. Both
 * must do so before they call the base update, which reads it.
 */
using OVMod.Engine.Templates;

namespace OVMod.Entity.ShipComponent;

/// <summary>A gun that stands by itself and empties its magazine each time it is triggered. It works while it has something to aim at.</summary>
public class Weapon : Component
{
    public enum Status { Ready, Firing }

    public int m_magazine = 1;

    /// <summary>Shots a second.</summary>
    public float m_frequency = 1;

    public Node[] m_spawnPoints = [];
    public NodeTemplate? m_projectilePrefab;
    public AudioClip? m_fireSfxClip;
    public Ship? m_ownerShip;
    public Node? m_targetTransform;

    protected bool m_ready2Fire;

    private Status m_status;
    private float m_statusTime;
    private int m_spawnPointIndex, m_remainedBullets;
    private Cadence m_cadence;
    private AudioSource? m_audioSource;

    public bool IsAvailable => m_status == Status.Ready;

    public Ship? TargetShip { get; private set; }

    protected override void OnCreate() => m_audioSource = ShipAudio.SourceOf(Node);

    public void TriggerOn() => SetStatus(Status.Firing);

    public void TriggerOff() => SetStatus(Status.Ready);

    public void SetTarget(Ship? ship) => TargetShip = ship;

    public void SetStatus(Status status)
    {
        // Triggering a weapon that is already firing neither refills its magazine nor restarts the
        // status time.
        if (status == m_status)
            return;
        (m_status, m_statusTime) = (status, 0);
        if (status == Status.Ready)
            OnEnterReadyStatus();
        else
            OnEnterFiringStatus();
    }

    protected override void OnLateUpdate()
    {
        // Without a target the status time stands still too, so a launcher's delay or a
        // half-emptied magazine carries on from there once a target is back.
        if (!m_targetTransform.Alive())
            return;
        m_statusTime += GameTime.Delta;
        if (m_status == Status.Ready)
            OnUpdateReadyStatus(m_statusTime);
        else
            OnUpdateFiringStatus(m_statusTime);
    }

    protected virtual void OnEnterReadyStatus() => m_ready2Fire = false;

    protected virtual void OnUpdateReadyStatus(float elapsed) { }

    protected virtual void OnEnterFiringStatus() => m_remainedBullets = m_magazine;

    protected virtual void OnUpdateFiringStatus(float elapsed)
    {
        if (!m_ready2Fire || !m_cadence.IsDue(m_frequency))
            return;
        Fire(m_targetTransform);
        m_cadence.Beat(m_frequency);
        // The count drops even when Fire returns false, so a failed spawn uses up a bullet.
        // Because the test follows the shot, a magazine of 0 still gives one.
        if (--m_remainedBullets <= 0)
            TriggerOff();
    }

    protected virtual bool Fire(Node? target)
    {
        var muzzle = m_spawnPoints.Length > 0 ? m_spawnPoints[m_spawnPointIndex] : Node;
        if (OVPoolManager.Spawn(m_projectilePrefab, muzzle.WorldPosition, muzzle.WorldRotation) is not { } shot)
            return false;
        shot.Get<Projectile>()?.Activate(m_ownerShip, target, muzzle, 1);
        ShipAudio.Play(m_audioSource, m_fireSfxClip);
        // Shots take the spawn points in turn, with three points 0, 1, 2, 0, and the next salvo
        // goes on where this one stopped. Math.Max prevents a division by zero when there are
        // none.
        m_spawnPointIndex = (m_spawnPointIndex + 1) % Math.Max(1, m_spawnPoints.Length);
        return true;
    }
}

/// <summary>Opens its doors before it fires, and closes them afterwards.</summary>
[NamedInFull]
public sealed class Launcher : Weapon
{
    private const string Curve = "easeInOutQuart";

    public Node? m_leftDoorTransform, m_rightDoorTransform;
    public Vector3 m_leftDoorAngles, m_rightDoorAngles;
    public float m_doorOpenTime;

    private float m_capStatusTime;

    protected override void OnEnterReadyStatus()
    {
        base.OnEnterReadyStatus();
        Turn(m_leftDoorTransform, Vector3.Zero, 2 * m_doorOpenTime);
        Turn(m_rightDoorTransform, Vector3.Zero, 2 * m_doorOpenTime);
    }

    protected override void OnEnterFiringStatus()
    {
        base.OnEnterFiringStatus();
        Turn(m_leftDoorTransform, m_leftDoorAngles, m_doorOpenTime);
        Turn(m_rightDoorTransform, m_rightDoorAngles, m_doorOpenTime);
        // Without doors there is nothing to wait for. With a door time of 0.5 the first shot must
        // wait 0.5 seconds, while closing takes 1 second.
        m_capStatusTime = m_leftDoorTransform is null && m_rightDoorTransform is null ? 0 : m_doorOpenTime;
    }

    protected override void OnUpdateFiringStatus(float elapsed)
    {
        m_ready2Fire = elapsed >= m_capStatusTime;
        base.OnUpdateFiringStatus(elapsed);
    }

    private static void Turn(Node? door, Vector3 angles, float seconds)
    {
        if (door.Alive())
            OVTransform.RoationTo(door, angles, seconds, Curve, isLocal: true);
    }
}

/// <summary>Follows its target with body and barrel, and fires once the target lies within their reach.</summary>
[NamedInFull]
public sealed class Turret : Weapon
{
    public Node? m_bodyAnchor, m_barrelAnchor;

    /// <summary>Counts as aimed even where it stands at a stop.</summary>
    public bool m_ignoreHeadingRange, m_ignoreElevationRange;

    public float m_barrelTrackingSpeed = 2, m_bodyTrackingSpeed = 2;

    /// <summary>Least and most degrees; up and left count as more.</summary>
    public Vector2 m_headingRange = new(-90, 90), m_elevationRange = new(-90, 90);

    protected override void OnUpdateReadyStatus(float elapsed) => UpdateRotation();

    protected override void OnUpdateFiringStatus(float elapsed)
    {
        // UpdateRotation runs even when the flag is already set, so the turret keeps tracking.
        // Once aimed, it stays ready until the salvo ends, even if the target leaves its reach.
        m_ready2Fire |= UpdateRotation();
        base.OnUpdateFiringStatus(elapsed);
    }

    /// <summary>True when it is aimed.</summary>
    public bool UpdateRotation()
    {
        // A turret without a barrel counts as aimed and fires without turning.
        if (!m_targetTransform.Alive() || !m_barrelAnchor.Alive())
            return true;
        var (body, target) = (m_bodyAnchor.OrNull() ?? Node, m_targetTransform.WorldPosition);
        var pitch = Track(m_barrelAnchor, target, body.Up, m_barrelTrackingSpeed).X;
        var free = Limit(ref pitch, m_elevationRange);
        m_barrelAnchor.Euler = new Vector3(pitch, 0, 0);
        if (!free && !m_ignoreElevationRange)
            return false;

        var yaw = Track(body, target with { Y = body.WorldPosition.Y }, body.Up, m_bodyTrackingSpeed).Y;
        // A range of almost a full turn has no stops, so the yaw is neither clamped nor reported
        // as held.
        free = m_headingRange.Y - m_headingRange.X >= 359.9f || Limit(ref yaw, m_headingRange);
        body.Euler = new Vector3(0, yaw, 0);
        return free || m_ignoreHeadingRange;
    }

    private static Vector3 Track(Node part, Vector3 target, Vector3 up, float speed)
    {
        // At the very spot of the target there is no direction to look in. The speed sets a share
        // of the remaining turn: 2 at 0.1 seconds a frame covers a fifth, and Math.Min keeps long
        // frames from overshooting.
        if (target - part.WorldPosition is var way && way != Vector3.Zero)
            part.WorldRotation = Quaternion.Slerp(part.WorldRotation, Angles.Looking(way, up), Math.Min(1, speed * GameTime.Delta));
        return part.Euler;
    }

    /// <summary>False when the angle had to be held at a stop.</summary>
    private static bool Limit(ref float angle, Vector2 range)
    {
        var wanted = Angles.Difference(0, angle);
        // The range counts up and left as more, the angles as less, so its ends are negated and
        // swapped: (-10, 60) allows -60 to 10, and -70 is held at -60. X must not exceed Y, or
        // Math.Clamp throws.
        angle = Math.Clamp(wanted, -range.Y, -range.X);
        return angle == wanted;
    }
}
