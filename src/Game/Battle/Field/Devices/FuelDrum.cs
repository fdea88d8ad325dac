using OVMod.Entity;
using OVMod.Entity.Helper;

namespace OVMod.Field;

/// <summary>Bursts at the first blow, which then falls many times over on the foes around it. It is a target only while its phase is fought.</summary>
public sealed class FuelDrum : Item
{
    private const float Radius = 3.4f, Power = 3;

    public Phase? m_phase;
    public AudioClip? m_sfxClip;

    public override bool IsAttackable() => base.IsAttackable() && m_phase.OrNull() is { IsFought: true };

    public override bool OnHit(Actor? assailant, float increase, Vector3 position, Vector3 fromDirection, Hit? hitInfo)
    {
        if (!IsAttackable())
            return false;
        var stands = base.OnHit(assailant, increase, position, fromDirection, hitInfo);
        if (IsLive())
            return stands;
        Audio.Manager.Instance?.PlayEffect(m_sfxClip, Node.WorldPosition);
        Cam.Controller.Shake(0.4f, 0.3f, 1);
        foreach (var unit in FindNearestActorListWithLayerMask(1 << Node.Layer, Radius)?.ToArray() ?? [])
            unit.OnHit(assailant, Power, unit.HitPosition, unit.Node.WorldPosition - Node.WorldPosition, null);
        return false;
    }

    protected override void OnLateUpdate()
    {
        if (!IsAttackable())
            ReleaseChasers();
    }
}
