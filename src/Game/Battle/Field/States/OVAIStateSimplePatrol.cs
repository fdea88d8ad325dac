using OVMod.Entity;

/// <summary>One leg of a patrol near the place where the unit started.</summary>
public class OVAIStateSimplePatrol : OVAIStateDetect
{
    public OVAIState? m_stateAfterPatrol;
    public float m_minPatrolRange = 1;
    public float m_maxPatrolRange = 3;

    private Vector3 m_dstPosition, m_startPosition;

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
        {
            m_startPosition = here;
            m_dstPosition = Pick(m_actor.GetValidSurroundPosition(GameRandom.Range(m_minPatrolRange, m_maxPatrolRange)), out var place) ? place : here;
        }
        m_actor.MoveToPosition(m_dstPosition, OnArrivePatrolPoint);
    }

    public void OnArrivePatrolPoint() => m_controller.SetState(m_stateAfterPatrol);
}
