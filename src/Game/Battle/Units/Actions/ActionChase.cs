using OVMod.Engine.Motion;

namespace OVMod.Entity;

/// <summary>Runs after the target and strikes at regular intervals.</summary>
public class ActionChase : ActionMelee
{
    /// <summary>The shortest duration in seconds. A longer clip is played to its end.</summary>
    public float m_duration = 1;

    /// <summary>Seconds between two updates of the target's position.</summary>
    public float m_interval = 0.5f;

    /// <summary>Strikes a second; 0 for a single one.</summary>
    public float m_frequency = 1;

    private double m_latestCheckTime, m_latestTriggerTime;

    /// <summary>Seconds between two strikes.</summary>
    private float Pause => m_frequency > 0 ? 1 / m_frequency : float.PositiveInfinity;

    public override void SetAnimationClip(Actor actor, Clip clip, int layer, WrapMode wrapMode) =>
        base.SetAnimationClip(actor, clip, layer, clip.Name == m_animationClip?.Name ? WrapMode.Loop : wrapMode);

    public override void OnStartAction(Actor? target)
    {
        m_latestCheckTime = double.NegativeInfinity;
        base.OnStartAction(target);
    }

    protected override void OnEnterSequenceToExecute(Clip? clip)
    {
        if (clip is not null)
            m_duration = Math.Max(m_duration, LengthOf(clip));
        m_curSequenceDuration = m_duration;
        m_actor.PlayAnimation(clip);
        m_latestTriggerTime = double.NegativeInfinity;
    }

    protected override void OnUpdateSequenceToExecute(Actor? target)
    {
        base.OnUpdateSequenceToExecute(target);
        if (GameTime.Now - m_latestCheckTime >= m_interval)
        {
            if (m_actor.Target is { } prey)
                m_actor.MoveToPosition(prey.Node.WorldPosition);
            m_latestCheckTime = GameTime.Now;
        }
        if (GameTime.Now - m_latestTriggerTime >= Pause)
        {
            OnTriggeredAction(target);
            m_latestTriggerTime = GameTime.Now;
        }
    }
}
