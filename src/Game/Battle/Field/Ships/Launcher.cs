/*
 * Ties a weapon's doors to its states: entering the firing state swings them to their open angles
 * and holds fire until that turn is over, while the ready state closes them at half that speed.
 */
using OVMod.Engine.Templates;

namespace OVMod.Entity.ShipComponent;

/// <summary>A weapon that opens its doors before it fires and closes them afterwards.</summary>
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
        // Without any door there is nothing to wait for, so firing may start at once.
        m_capStatusTime = m_leftDoorTransform is null && m_rightDoorTransform is null ? 0 : m_doorOpenTime;
    }

    protected override void OnUpdateFiringStatus(float elapsed)
    {
        // Recomputed on every update: with m_doorOpenTime at 0.5, it is false at 0.4 seconds and
        // true from 0.5.
        m_ready2Fire = elapsed >= m_capStatusTime;
        base.OnUpdateFiringStatus(elapsed);
    }

    private static void Turn(Node? door, Vector3 angles, float seconds)
    {
        if (door.Alive())
            OVTransform.RoationTo(door, angles, seconds, Curve, isLocal: true);
    }
}
