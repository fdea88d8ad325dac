/// <summary>Walks to the unit's destination, for example the next gate.</summary>
public class OVAIStateAdvance : OVAIStateDetect
{
    private const float DESTINATION_CHECK_INTERVAL = 0.2f;

    private float m_targetCheckTime;

    public override void OnEnterState()
    {
        base.OnEnterState();
        if (m_actor.IsSetDestination)
            m_actor.MoveToPosition(m_actor.Destination);
        m_targetCheckTime = DESTINATION_CHECK_INTERVAL;
    }

    public override bool UpdateState()
    {
        // The detecting base may have switched states, and a walk ordered after that would disturb
        // the new one.
        if (!base.UpdateState())
            return false;
        if (!m_actor.IsSetDestination)
            return true;
        m_targetCheckTime -= GameTime.Delta;
        // A walking unit gets its order again once the 0.2 seconds run out, which picks up a
        // changed destination; a unit that has stopped gets it at once.
        if (m_actor.IsMoving && m_targetCheckTime >= 0)
            return true;
        m_targetCheckTime = DESTINATION_CHECK_INTERVAL;
        m_actor.MoveToPosition(m_actor.Destination);
        return true;
    }
}
