/// <summary>Runs after the target until one of the unit's actions reaches it.</summary>
public class OVAIStateChase : OVAIState
{
    private const string Expression = "DETECTION";

    public OVAIState? m_stateCatchTarget;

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
        if (way.LengthSquared() > 1e-8f)
            m_actor.FacingDirection = Vector3.Normalize(way);
        // A target behind a wall is no reason to fight: the attack state would return to this one at once.
        if (m_actionTable.OrNull()?.HasValidAction() == true && !m_controller.IsBlockedForward(target))
        {
            m_controller.SetState(m_stateCatchTarget);
            return false;
        }
        m_actor.MoveToPosition(target.Node.WorldPosition);
        return true;
    }
}
