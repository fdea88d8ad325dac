/*
 * Carries out a melee attack: it plays the clip, shows an effect, and strikes when
 * OnTriggeredAction is called. The strike gathers hostile units with CheckCollision, fills
 * m_hitInfo with the attacker and the damage factor, and calls OnHit for all of them or for the
 * one from Nearest. Initialize must come first, as it sets the actor and prepares m_hitInfo. The
 * list and m_hitInfo are reused from strike to strike.
 */
using OVMod.Engine.Motion;
using OVMod.Engine.Templates;
using OVMod.Entity.Equip;
using OVMod.Entity.Helper;

namespace OVMod.Entity;

/// <summary>Hits the units in a sphere in front of the attacker.</summary>
public class ActionMelee : Action
{
    /// <summary>Index of the attack's damage factor in the settings of the weapon type; below 0 for a factor of 1.</summary>
    public int m_damageRefIndex = -1;

    public float m_coolTime;
    public NodeTemplate? m_effectPrefab;
    public bool m_useLocalSpace = true;
    public string m_effectMount = "GROUND_CENTER";
    public Hit m_hitInfo = new();

    /// <summary>When true, hits all units in the sphere instead of only the nearest one.</summary>
    public bool m_useMultiCheck;

    /// <summary>When true, the sphere is computed from the range.</summary>
    public bool m_withAutoCollider = true;

    public float m_colliderRadius;
    public bool m_isForward = true;

    private readonly List<Actor> m_collisionList = new(4);
    private WeaponConfigure.MeleeInfo? m_meleeInfo;

    public override float CoolTime => m_coolTime;

    /// <summary>
    /// Cooling begins only after m_actionDurationTime: started at 10 with a duration of 1 and a
    /// cool time of 4, the status is 0.25 at 12.
    /// </summary>
    public override float CollingStatus => CoolTime <= 0 ? 1
        : Math.Min(1, (float)(GameTime.Now - (m_actionStartTime + m_actionDurationTime)) / CoolTime);

    public override void Initialize(Actor actor, ActionOperator controller)
    {
        base.Initialize(actor, controller);
        if (Get<MeleeWeapon>() is { } weapon && WeaponConfigure.IsValidInstance)
            m_meleeInfo = WeaponConfigure.Instance!.GetMeleeInfo(weapon.m_type);
        // Overrides the setting, because the base OnTriggeredAction refuses the strike without it.
        m_useTrigger = true;
        m_minRange = 0;
        m_hitInfo.Prepare();
    }

    protected override void OnEnterSequenceToExecute(Clip? clip)
    {
        PlayFor(clip);
        if (m_effectPrefab is null || (m_effectMount.Length == 0 ? m_actor.Node : m_actor.FindMountTransform(m_effectMount)) is not { } mount)
            return;
        if (OVPoolManager.Spawn(m_effectPrefab, mount.WorldPosition, mount.WorldRotation) is { } effect && m_useLocalSpace)
            effect.Attach(mount);
    }

    public virtual void CheckCollision(List<Actor> list)
    {
        list.Clear();
        var center = m_actor.Node.WorldPosition;
        if (m_isForward)
            center += m_actor.Node.Forward * (m_maxRange / 2);
        // With a range of 2 and m_isForward set, the centre lies 1 ahead and the automatic radius
        // is 1.2, so the sphere reaches from 0.2 behind the attacker to 2.2 ahead. A unit with
        // several colliders is listed once.
        foreach (var collider in Entity.Overlap(center, m_withAutoCollider ? m_maxRange * 0.6f : m_colliderRadius,
            m_actor.m_hostileLayerMask | m_actor.m_primaryHostileLayerMask))
            if (collider.Get<Actor>() is { } unit && unit.IsAttackable() && !list.Contains(unit))
                list.Add(unit);
    }

    public override bool OnTriggeredAction(Actor? target)
    {
        if (!base.OnTriggeredAction(target))
            return false;
        CheckCollision(m_collisionList);
        // The trigger counts as accepted even when nobody is hit, but OnStruckCallback is not
        // called.
        if (m_collisionList.Count == 0)
            return true;
        m_hitInfo.Generator = m_actor;
        m_hitInfo.PowerIncrease = m_meleeInfo?.GetDamageIncrease(m_damageRefIndex) ?? 1;
        if (m_useMultiCheck)
            for (var i = 0; i < m_collisionList.Count; i++)
                m_hitInfo.OnHit(m_actor.Node, m_collisionList[i]);
        else
            m_hitInfo.OnHit(m_actor.Node, Nearest());
        m_actor.OnStruckCallback?.Invoke(m_actor);
        return true;
    }

    /// <summary>
    /// Measures from the attacker, not from the sphere's centre; at equal distance the first in the
    /// list wins.
    /// </summary>
    private Actor? Nearest()
    {
        Actor? best = null;
        var nearest = Utils.FloatMaxValue;
        foreach (var unit in m_collisionList)
        {
            var distance = Vector3.Distance(unit.Node.WorldPosition, m_actor.Node.WorldPosition);
            if (distance < nearest)
                (best, nearest) = (unit, distance);
        }
        return best;
    }
}
