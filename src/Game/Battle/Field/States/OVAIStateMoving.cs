/// <summary>Walks to the position that was set with the state, and ignores enemies on the way.</summary>
public class OVAIStateMoving : OVAIState
{
    private const float CHECK_INTERVAL = 0.5f, Stuck = 0.1f;

    private float m_latestCheckTime;
    private Vector3 m_latestCheckPos;

    public override void OnEnterState()
    {
        base.OnEnterState();
        m_actor.Target = null;
        m_latestCheckTime = CHECK_INTERVAL;
        m_latestCheckPos = m_transform.WorldPosition;
        // m_paramPosition must be set through SetParam before the state is entered. The callback
        // ends the state on arrival.
        m_actor.MoveToPosition(m_paramPosition, OnArriveAtDestination);
    }

    public override void OnArriveAtDestination()
    {
        m_actor.Stop();
        m_controller.SetDefaultState();
    }

    public override bool UpdateState()
    {
        if (!base.UpdateState())
            return false;
        m_latestCheckTime -= GameTime.Delta;
        if (m_latestCheckTime <= 0)
        {
            if (Vector3.Distance(m_transform.WorldPosition, m_latestCheckPos) <= Stuck)
            {
                // A stuck unit gives up through the same path as an arrival, and false tells that
                // the default state has taken over.
                OnArriveAtDestination();
                return false;
            }
            m_latestCheckTime = CHECK_INTERVAL;
        }
        // A target can be set again after entry. Without one, the zero direction lets the unit
        // look where its object does.
        if (Target is { } target && target.IsAttackable())
            m_actor.SetFacingToTarget(true);
        else
            m_actor.FacingDirection = Vector3.Zero;
        return true;
    }
}
