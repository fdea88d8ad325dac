/// <summary>Stands in place, turns to the commander now and then, and switches to the idle state at times.</summary>
public class OVAIStateStand : OVAIStateDetect
{
    private const float LOOK_INTERVAL = 5, IDLE_INTERVAL = 3, Calm = 0.65f;

    public OVAIState? m_stateIdle;

    private double m_latestIdleCheckTime, m_latestLookCheckTime, m_latestIdleTime;

    public override void OnEnterState()
    {
        base.OnEnterState();
        m_latestIdleCheckTime = m_latestIdleTime = 0;
    }

    public override bool UpdateState()
    {
        if (!base.UpdateState())
            return false;
        var now = GameTime.Now;
        // m_latestLookCheckTime is not reset on entry, so the five seconds run on across visits to
        // this state.
        if (m_actor.Commander.OrNull() is { } commander && now - m_latestLookCheckTime > LOOK_INTERVAL)
        {
            m_latestLookCheckTime = now;
            // A draw up to 0.65 leaves the unit as it is, and the next one comes over five seconds
            // later.
            if (GameRandom.Value > Calm && !IsFacingTarget(commander))
            {
                // Turning uses up this update, so the idle check waits for the next.
                m_actor.FacingDirection = LevelWay(m_transform.WorldPosition, commander.Node.WorldPosition);
                return true;
            }
        }
        if (m_stateIdle is null || now - m_latestIdleCheckTime <= IDLE_INTERVAL)
            return true;
        // Set before the draw, so a failed one is repeated only after three more seconds.
        m_latestIdleCheckTime = now;
        if (m_latestIdleTime + LOOK_INTERVAL >= now && GameRandom.Value <= Calm)
            return true;
        m_latestIdleTime = now;
        m_controller.SetState(m_stateIdle);
        return false;
    }
}
