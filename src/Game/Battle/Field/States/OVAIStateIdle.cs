/*
 * Waits out m_idleTime seconds from the moment of entry and then switches to m_stateAfterIdle. The
 * detecting base runs first in each update, so an enemy or a commander can end the wait early, and
 * the countdown then stops.
 */
using OVMod.Entity;

/// <summary>Stands still for a while, then switches to another state.</summary>
public class OVAIStateIdle : OVAIStateDetect
{
    public OVAIState? m_stateAfterIdle;
    public float m_idleTime = 1;

    private float m_idleChecker;

    public override void Initialize(ActorController controller)
    {
        base.Initialize(controller);
        if (m_stateAfterIdle is null)
            OVMod.Logger.Error("m_stateAfterIdle is null!!");
    }

    public override void OnEnterState()
    {
        base.OnEnterState();
        m_idleChecker = m_idleTime;
    }

    public override bool UpdateState()
    {
        if (!base.UpdateState())
            return false;
        m_idleChecker -= GameTime.Delta;
        if (m_idleChecker <= 0)
            m_controller.SetState(m_stateAfterIdle);
        return true;
    }
}
