/*
 * Gives resting and walking states a shared search that runs at the start of each update.
 * UpdateState looks first for an enemy, then for a commander, and switches to the matching state
 * if that one is open. It returns false once it has switched, and a derived state must then return
 * without acting, because another state is in control. The two On methods make the switch for new
 * finds and can be overridden.
 */
using OVMod.Entity;

/// <summary>Base of the states in which a unit looks for enemies, and then for another unit to follow.</summary>
public abstract class OVAIStateDetect : OVAIState
{
    private const float CommanderDistance = 2;

    public OVAIState? m_stateDetectedHostile, m_stateDetectedCommander;

    public override bool UpdateState()
    {
        if (!base.UpdateState())
            return false;
        if (!m_controller.IsAIControl)
            return true;
        if (IsOpen(m_stateDetectedHostile))
        {
            if (Target is { } target && target.IsAttackable())
            {
                m_controller.SetState(m_stateDetectedHostile);
                return false;
            }
            if (m_actor.FindNearestEnemy() is { } enemy)
            {
                // Set before the switch, because a state such as the chase reads Target as it is
                // entered.
                m_actor.Target = enemy;
                OnDetectedHostile(enemy);
                return false;
            }
        }
        if (!IsOpen(m_stateDetectedCommander))
            return true;
        if (m_actor.Commander.OrNull() is { } commander)
        {
            if (Vector3.Distance(commander.Node.WorldPosition, m_transform.WorldPosition) < CommanderDistance)
                return true;
            m_controller.SetState(m_stateDetectedCommander);
            return false;
        }
        if (FindCommander() is not { } found)
            return true;
        OnDetectedCommander(found);
        return false;
    }

    /// <summary>The nearest friend other than the unit itself.</summary>
    private Actor? FindCommander()
    {
        Actor? best = null;
        var nearest = float.MaxValue;
        // Friends that already follow this unit are passed over, or two units would follow each
        // other. Squared distances give the same order without a root, and of equal ones the first
        // wins.
        if (m_actor.FindNearestFriend() is { } friends)
            foreach (var friend in friends)
                if (Vector3.DistanceSquared(friend.Node.WorldPosition, m_transform.WorldPosition) is var distance && distance < nearest && friend.Commander != m_actor)
                    (best, nearest) = (friend, distance);
        return best;
    }

    public virtual void OnDetectedHostile(Actor hostile) => m_controller.SetState(m_stateDetectedHostile);

    public virtual void OnDetectedCommander(Actor commander)
    {
        m_actor.SetCommander(commander);
        m_controller.SetState(m_stateDetectedCommander);
    }
}
