using OVMod.Entity;

/// <summary>Walks to one place near the unit's starting position.</summary>
public class OVAIStateSimplePatrol : OVAIStateDetect
{
    public OVAIState? m_stateAfterPatrol;
    public float m_minPatrolRange = 1;
    public float m_maxPatrolRange = 3;

    private Vector3 m_dstPosition;
    private System.Action? m_arriveHandler;

    public override void Initialize(ActorController controller)
    {
        base.Initialize(controller);
        if (m_stateAfterPatrol is null)
            OVMod.Logger.Error("m_stateAfterPatrol is null!!");
    }

    public override void OnEnterState()
    {
        base.OnEnterState();
        var here = m_transform.WorldPosition;
        if (Vector3.Distance(here, m_actor.StartPosition) >= m_maxPatrolRange * 2)
            m_dstPosition = m_actor.StartPosition;
        else
            m_dstPosition = Pick(m_actor.GetValidSurroundPosition(GameRandom.Range(m_minPatrolRange, m_maxPatrolRange)), out var place) ? place : here;
        m_actor.MoveToPosition(m_dstPosition, m_arriveHandler ??= OnArrivePatrolPoint);
    }

    /// <summary>The motor also calls this when another state stops the unit. In that case the new state stays.</summary>
    public void OnArrivePatrolPoint()
    {
        if (m_controller.CurState == this)
            m_controller.SetState(m_stateAfterPatrol);
    }
}
