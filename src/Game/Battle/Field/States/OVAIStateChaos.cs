/// <summary>Walks to random places nearby, while the unit is confused.</summary>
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
        if (Pick(m_actor.GetValidSurroundPosition(GameRandom.Range(m_minRange, m_maxRange)), out var place))
            m_actor.MoveToPosition(place);
    }
}
