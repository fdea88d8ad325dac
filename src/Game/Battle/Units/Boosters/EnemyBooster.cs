/*
 * Adds to the stats from NpcBooster what marks an enemy: label color, target indicator, layer
 * masks and the pause between actions. Init hooks it up, and the unit's callbacks do the rest.
 */
using OVMod.Field;

namespace OVMod.Entity;

/// <summary>Makes a unit an enemy of the player.</summary>
public class EnemyBooster : NpcBooster
{
    private static readonly Color s_damageColor = new(1, 235 / 255f, 4 / 255f);

    /// <summary>Seconds that the unit waits between two actions.</summary>
    public int m_actionDefInterval = 1;

    public override void Init(Actor actor)
    {
        base.Init(actor);
        actor.m_useTargetIndicator = true;
        actor.m_damageLabelColor = s_damageColor;
        // Subscribed after base.Init, so NpcBooster.OnStart has its turn at the stats before the
        // boss is announced.
        if (m_type == Type.StageBoss)
            actor.OnStartCallback += OnStartBossActor;
        // A mask of 0 counts as not set; a value given on the unit itself wins.
        if (actor.m_hostileLayerMask == 0)
            actor.m_hostileLayerMask = Layers.Mask("Player");
        if (actor.m_amicableLayerMask == 0)
            actor.m_amicableLayerMask = Layers.Mask("Enemy");
        if (actor.m_primaryHostileLayerMask == 0)
            actor.m_primaryHostileLayerMask = Layers.Mask("NPC");
        if (actor.ActionTable is { } table)
            table.m_defActionInterval = m_actionDefInterval;
    }

    public void OnStartBossActor(Actor actor) => Bus.Send(Scene.Play.MSG_WAKEUP_BOSS_ACTOR, actor);

    public override void OnDeath(Actor actor)
    {
        base.OnDeath(actor);
        KillingLogger.KILL_ENEMY(m_type);
    }

    public override void OnInvalidate()
    {
        // Units still living when the battle is decided die here.
        if (m_actor.Alive() && m_actor.IsLive())
            m_actor.OnDeath();
    }
}
