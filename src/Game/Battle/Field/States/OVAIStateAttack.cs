/// <summary>Lets the action table choose attacks, and keeps the unit at the right distance from its target.</summary>
public class OVAIStateAttack : OVAIState
{
    private const float DODGE_TIME = 1;

    public OVAIState? m_stateChase;

    private float m_dodgeTime;

    public override void OnEnterState()
    {
        base.OnEnterState();
        m_actor.Stop();
        m_dodgeTime = 0;
        // OnLeaveState switches the table off again, so the two calls must stay paired.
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
        if (m_actor.IsMoving || table is { IsProgress: true, IsMovable: false })
            return true;
        // The time also grows while the target is far enough away, so after a calm second a target
        // that comes too near makes the unit move at once.
        m_dodgeTime += GameTime.Delta;
        if (m_dodgeTime < DODGE_TIME || m_actor.CalculateDistanceToTarget(target) >= table.MinRange)
            return true;
        m_dodgeTime = 0;
        // The radius is the middle of the table's range: 2 and 6 give 4. The timer has already
        // been reset, so if no place is found the next try comes a second later.
        if (!Pick(m_actor.GetValidSurroundPosition((table.MaxRange + table.MinRange) * 0.5f), out var place))
            return true;
        m_actor.MoveToPosition(place);
        return false;
    }
}
