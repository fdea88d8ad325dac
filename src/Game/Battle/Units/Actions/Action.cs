using OVMod.Engine.Motion;

namespace OVMod.Entity;

/// <summary>
/// Something that a unit can do in a battle. An action plays up to three clips: a start, the main one, and an end.
/// Subclasses override the steps to say what happens meanwhile.
/// </summary>
[Order(Orders.ClipAnimation + 10)]
public abstract class Action : Component
{
    public enum Sequence
    {
        START = 0,
        EXECUTE = 1,
        FINISH = 2,
    }

    public string m_name = "";
    public float m_minRange = 1;

    /// <summary>The farthest distance to the target at which the unit may choose the action; 0 for any.</summary>
    public float m_maxRange = 2;

    /// <summary>Seconds added to the time before the next use. Some kinds of action also last this long.</summary>
    public float m_actionDurationTime;

    public Clip? m_animationClip;
    public Clip? m_preAnimationClip;
    public Clip? m_postAnimationClip;

    /// <summary>When true, the action strikes at the clip's trigger event; otherwise continuously.</summary>
    public bool m_useTrigger = true;

    public AudioClip? m_sfxClip;

    /// <summary>The name of the next attack of a combo; empty for none.</summary>
    public string m_nextAction = "";

    public AudioClip?[]? m_aniSequenceSoundFxTable;

    /// <summary>When true, the action starts only by name, as a technique or as the next attack of a combo.</summary>
    public bool m_manualType;

    protected Actor m_actor = null!;
    protected ActionOperator m_controller = null!;
    protected double m_actionStartTime;
    protected Sequence m_curSequence;
    protected float m_curSequenceDuration;
    protected bool m_reservedCancel;

    public bool IsManualType
    {
        get => m_manualType;
        set => m_manualType = value;
    }

    public bool HasNextAction => !m_reservedCancel && m_nextAction.Length > 0;

    public bool IsExecuteSequence => m_curSequence == Sequence.EXECUTE;

    /// <summary>Seconds between two uses.</summary>
    public abstract float CoolTime { get; }

    public virtual bool IsDirectivity => false;

    /// <summary>How much of the cool time has passed, from 0 to 1.</summary>
    public virtual float CollingStatus => 1;

    /// <summary>True when the unit may walk during the action.</summary>
    public virtual bool IsMovable => false;

    public virtual bool IsCancelable => false;

    /// <summary>True when a technique must wait for the end of the action instead of interrupting it.</summary>
    public virtual bool IsExclusive => false;

    public virtual bool IsEndCurSequence => m_curSequenceDuration == 0;

    public virtual bool IsEndAction => m_curSequence == Sequence.FINISH && IsEndCurSequence;

    protected static float Now => (float)GameTime.Now;

    public void OnCancel() => m_reservedCancel = true;

    public virtual void SetAnimationClip(Actor actor, Clip clip, int layer, WrapMode wrapMode) =>
        actor.m_animationController.OrNull()?.SetAnimationClip(clip, layer, 1, wrapMode);

    public virtual void Initialize(Actor actor, ActionOperator controller)
    {
        m_actor = actor;
        m_controller = controller;
        if (m_animationClip is not null && actor.m_animation.Alive())
            SetAnimationClip(actor, m_animationClip, Ani.EntityAnimation.OVANIMATION_ATTACK_LAYER, WrapMode.Once);
        var animation = actor.m_animationController.OrNull();
        if (m_preAnimationClip is not null)
            animation?.SetAnimationClip(m_preAnimationClip, Ani.EntityAnimation.OVANIMATION_ATTACK_LAYER, 1, WrapMode.Default);
        if (m_postAnimationClip is not null)
            animation?.SetAnimationClip(m_postAnimationClip, Ani.EntityAnimation.OVANIMATION_ATTACK_LAYER, 1, WrapMode.Default);
    }

    public void SetSequence(Sequence sequence)
    {
        m_curSequence = VerifySequence(sequence);
        m_curSequenceDuration = 0;
        switch (m_curSequence)
        {
            case Sequence.START:
                OnEnterSequenceToStart(m_preAnimationClip);
                break;
            case Sequence.EXECUTE:
                OnEnterSequenceToExecute(m_animationClip);
                break;
            case Sequence.FINISH:
                OnEnterSequenceToFinish(m_postAnimationClip);
                break;
        }
    }

    protected Sequence VerifySequence(Sequence sequence) =>
        sequence == Sequence.START && m_preAnimationClip is null ? Sequence.EXECUTE : sequence;

    protected virtual void OnEnterSequenceToStart(Clip? clip) => PlayFor(clip);

    protected abstract void OnEnterSequenceToExecute(Clip? clip);

    protected virtual void OnEnterSequenceToFinish(Clip? clip) => PlayFor(clip);

    protected virtual void OnUpdateSequenceToStart()
    {
        if (IsEndCurSequence)
            SetSequence(Sequence.EXECUTE);
    }

    protected virtual void OnUpdateSequenceToExecute(Actor? target)
    {
        if (IsEndCurSequence)
            SetSequence(Sequence.FINISH);
    }

    protected virtual void OnUpdateSequenceToFinish() { }

    /// <summary>Plays the clip and makes the current step last as long.</summary>
    protected void PlayFor(Clip? clip)
    {
        if (clip is null)
            return;
        m_curSequenceDuration = LengthOf(clip);
        m_actor.PlayAnimation(clip);
    }

    /// <summary>The clip's length on this unit's body, because bodies may have their own clip of the same name.</summary>
    protected float LengthOf(Clip clip) => m_actor.m_animation.OrNull()?[clip.Name]?.Length ?? clip.Length;

    public virtual void OnStartAction(Actor? target)
    {
        m_reservedCancel = false;
        m_actionStartTime = GameTime.Now;
        SetSequence(Sequence.START);
        m_actor.PlaySound(m_sfxClip);
    }

    /// <summary>Called once a frame while the action runs.</summary>
    public virtual void OnUpdateAction(Actor? target)
    {
        // At the pace of the unit's clips. Otherwise the blow of a slowed unit would end before it lands.
        if (m_curSequenceDuration > 0)
            m_curSequenceDuration = Math.Max(0, m_curSequenceDuration - GameTime.Delta * m_actor.ActionSpeed);
        switch (m_curSequence)
        {
            case Sequence.START:
                OnUpdateSequenceToStart();
                break;
            case Sequence.EXECUTE:
                OnUpdateSequenceToExecute(target);
                break;
            case Sequence.FINISH:
                OnUpdateSequenceToFinish();
                break;
        }
    }

    /// <summary>Called at the clip's trigger event, when the blow lands or the shot is fired. Returns false when the action ignores it.</summary>
    public virtual bool OnTriggeredAction(Actor? target) => m_useTrigger && IsExecuteSequence;

    public virtual bool OnTriggeredSoundFx(int index)
    {
        if (m_aniSequenceSoundFxTable is { } sounds && (uint)index < (uint)sounds.Length)
            m_actor.PlaySound(sounds[index]);
        return false;
    }

    public virtual void OnEndAction() { }

    /// <summary>
    /// Called instead of <see cref="OnEndAction"/> when a technique interrupts the action. Anything that the action has
    /// switched on must be switched off here.
    /// </summary>
    public virtual void OnInterrupted() { }

    public virtual bool IsAvailable() => GameTime.Now >= m_actionStartTime + m_actionDurationTime + CoolTime;

    public virtual bool IsAvailable(float distance) => IsValidDistance(distance) && IsAvailable();

    public virtual bool IsValidDistance(float distance) => m_manualType || m_maxRange <= 0 || distance <= m_maxRange;
}
