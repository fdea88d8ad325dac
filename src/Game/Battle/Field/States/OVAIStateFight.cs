/*
 * Holds the states of a fight and the loop between them. The chase runs at the target until an
 * action is valid and the way is not blocked, then enters m_stateCatchTarget; the attack goes back
 * to m_stateChase when either condition fails. The attack also returns there when the target's
 * life has not changed for a while, after calling CloseIn so that the chase does not hand back at
 * once. The confused walk and the preview state stand apart from this loop.
 */
using OVMod.Entity;

/// <summary>Lets the action table fight and keeps the range.</summary>
public class OVAIStateAttack : OVAIState
{
    private const float DODGE_TIME = 1, Patience = 4;

    public OVAIState? m_stateChase;

    private float m_dodgeTime;
    private double m_latestEffectTime;
    private long m_targetLife;

    public override void OnEnterState()
    {
        base.OnEnterState();
        m_actor.Stop();
        m_dodgeTime = 0;
        m_controller.EnableActionTable(true);
    }

    public override void OnLeaveState()
    {
        m_controller.EnableActionTable(false);
        base.OnLeaveState();
    }

    public override bool UpdateState()
    {
        if (!base.UpdateState())
            return false;
        if (m_actionTable.OrNull() is not { } table)
            return true;
        if (Target is null)
            m_actor.VerifyTarget(-1);
        if (Target is not { } target)
        {
            m_controller.SetDefaultState();
            return true;
        }
        if (!table.HasValidAction() || m_controller.IsBlockedForward(target))
        {
            m_controller.SetState(m_stateChase);
            return false;
        }
        // Any change of life counts, healing or another unit's hits included, and so does a new
        // target with a different life.
        if (target.Life != m_targetLife)
            (m_latestEffectTime, m_targetLife) = (GameTime.Now, target.Life);
        // Its shots end at the edge of some cover: it tries from nearer by.
        if (GameTime.Now - m_latestEffectTime > Patience && m_actor.MovementSpeed > 0 && m_stateChase is OVAIStateChase chase)
        {
            // Restarted here so that the fight gets a new try: after a chase of 0.7 seconds about
            // 3.3 of the 4 are left.
            m_latestEffectTime = GameTime.Now;
            // This works before the switch because the chase's OnEnterState leaves m_closeInLeft
            // alone.
            chase.CloseIn();
            m_controller.SetState(chase);
            return false;
        }
        if (m_actor.IsMoving || table is { IsProgress: true, IsMovable: false })
            return true;
        // Counts whenever the unit is free to move, even with the target far enough off, so the
        // first step away can come at once.
        m_dodgeTime += GameTime.Delta;
        if (m_dodgeTime < DODGE_TIME || m_actor.CalculateDistanceToTarget(target) >= table.MinRange)
            return true;
        m_dodgeTime = 0;
        // The timer is already back at 0, so a failed pick is tried again only after another
        // second.
        if (!Pick(m_actor.GetValidSurroundPosition((table.MaxRange + table.MinRange) * 0.5f), out var place))
            return true;
        m_actor.MoveToPosition(place);
        return false;
    }
}

/// <summary>Shows actions that somebody else starts, as for previews.</summary>
public class OVAIStateAttackSimulator : OVAIState
{
    public override bool OnAETrigger(float time)
    {
        var result = base.OnAETrigger(time);
        // Without an action table the base returns true, so the unit stops then too.
        if (result)
            m_actor.Stop();
        return result;
    }
}

/// <summary>Runs after its target until something reaches it.</summary>
public class OVAIStateChase : OVAIState
{
    private const string Expression = "DETECTION";
    private const float CloseInTime = 0.7f;

    public OVAIState? m_stateCatchTarget;

    private float m_closeInLeft;

    /// <summary>For a moment it runs on although the target is in reach.</summary>
    public void CloseIn() => m_closeInLeft = CloseInTime;

    public override void OnEnterState()
    {
        base.OnEnterState();
        m_actor.ActivateExpression(Expression);
        if (Target is { } target)
            m_actor.MoveToPosition(target.Node.WorldPosition);
    }

    public override void OnLeaveState()
    {
        m_actor.Stop();
        base.OnLeaveState();
    }

    public override bool UpdateState()
    {
        if (!base.UpdateState())
            return false;
        if (Target is not { } target)
        {
            m_controller.SetDefaultState();
            return false;
        }
        var way = target.Node.WorldPosition - m_transform.WorldPosition;
        // Normalizing a zero vector would give NaN when both stand on one spot.
        if (way.LengthSquared() > 1e-8f)
            m_actor.FacingDirection = Vector3.Normalize(way);
        m_closeInLeft -= GameTime.Delta;
        // In reach, but behind a wall: the fight would send it back here at once.
        if (m_closeInLeft <= 0 && m_actionTable.OrNull()?.HasValidAction() == true && !m_controller.IsBlockedForward(target))
        {
            m_controller.SetState(m_stateCatchTarget);
            return false;
        }
        // Ordered anew in each update, because the target may have moved.
        m_actor.MoveToPosition(target.Node.WorldPosition);
        return true;
    }
}

/// <summary>Stumbles about.</summary>
public class OVAIStateChaos : OVAIState
{
    private const float m_minRange = 2, m_maxRange = 5, Interval = 0.5f;

    private float m_movingCheckTime;

    public override void OnEnterState()
    {
        base.OnEnterState();
        m_movingCheckTime = 0;
        MoveAnywhere();
    }

    public override bool UpdateState()
    {
        if (!base.UpdateState())
            return false;
        m_movingCheckTime += GameTime.Delta;
        if (m_movingCheckTime < Interval)
            return true;
        MoveAnywhere();
        m_movingCheckTime = 0;
        return true;
    }

    /// <summary>In a real-time battle only the client that steers the unit decides where it goes.</summary>
    private void MoveAnywhere()
    {
        if (m_actor.IsNetContoroll && !m_actor.IsMyNetContoroll)
            return;
        // The radius is drawn anew for each try, and when no valid place is found the unit keeps
        // its last order.
        if (Pick(m_actor.GetValidSurroundPosition(GameRandom.Range(m_minRange, m_maxRange)), out var place))
            m_actor.MoveToPosition(place);
    }
}
