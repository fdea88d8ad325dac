/*
 * Turns on the triggers below one root node when the execute sequence begins, and off again when
 * the action ends or is interrupted.
 */
using OVMod.Engine.Motion;

namespace OVMod.Entity;

/// <summary>Switches triggers on for a while. At a duration below 0 they stay on until the action is cancelled.</summary>
public class ActionTrigger : Action
{
    public float m_coolTime;
    public Node? m_triggerRoot;

    public override float CoolTime => m_coolTime;

    public override bool IsMovable => true;

    public override bool IsCancelable => m_actionDurationTime < 0;

    /// <summary>
    /// A reserved cancel alone is enough to end the action, whatever the base class reports.
    /// </summary>
    public override bool IsEndAction => base.IsEndAction || m_reservedCancel;

    protected override void OnEnterSequenceToExecute(Clip? clip)
    {
        if (!m_triggerRoot.Alive())
            return;
        foreach (var trigger in m_triggerRoot.EachBelow<Trigger>())
            trigger.On();
        // Reached only with a live root; a negative duration is passed on unchanged.
        m_curSequenceDuration = m_actionDurationTime;
    }

    public override void OnEndAction()
    {
        if (!m_triggerRoot.Alive())
            return;
        foreach (var trigger in m_triggerRoot.EachBelow<Trigger>())
            trigger.Off();
    }

    /// <summary>
    /// Without this, an interrupted action would leave its triggers on.
    /// </summary>
    public override void OnInterrupted() => OnEndAction();
}
