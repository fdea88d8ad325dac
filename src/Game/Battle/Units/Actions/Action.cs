using OVMod.Engine.Motion;

namespace OVMod.Entity;

/// <summary>
/// Something that a unit can do in a battle. It runs through up to three clips: one to begin, one that counts, one to
/// end. What a kind of action does meanwhile, it says by overriding the steps.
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

    /// <summary>The farthest distance at which it may be chosen; 0 for any.</summary>
    public float m_maxRange = 2;

    /// <summary>Rests so much longer; some kinds also last so long.</summary>
    public float m_actionDurationTime;

    public Clip? m_animationClip;
    public Clip? m_preAnimationClip;
    public Clip? m_postAnimationClip;

    /// <summary>Strikes at the clip's trigger event instead of continuously.</summary>
    public bool m_useTrigger = true;

    public AudioClip? m_sfxClip;

    /// <summary>The next blow of a combo.</summary>
    public string m_nextAction = "";

    public AudioClip?[]? m_aniSequenceSoundFxTable;

    /// <summary>Runs only by name, as a technique or as the next blow.</summary>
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

    /// <summary>How far it has cooled, 0 to 1.</summary>
    public virtual float CollingStatus => 1;

    /// <summary>The unit may walk meanwhile.</summary>
    public virtual bool IsMovable => false;

    public virtual bool IsCancelable => false;

    /// <summary>Everything else waits for its end.</summary>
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

    /// <summary>The sequence lasts as long as the clip.</summary>
    protected void PlayFor(Clip? clip)
    {
        if (clip is null)
            return;
        m_curSequenceDuration = LengthOf(clip);
        m_actor.PlayAnimation(clip);
    }

    /// <summary>The same clip can take another unit longer: each body has its own.</summary>
    protected float LengthOf(Clip clip) => m_actor.m_animation.OrNull()?[clip.Name]?.Length ?? clip.Length;

    public virtual void OnStartAction(Actor? target)
    {
        m_reservedCancel = false;
        m_actionStartTime = GameTime.Now;
        SetSequence(Sequence.START);
        m_actor.PlaySound(m_sfxClip);
    }

    /// <summary>Once a frame while it runs.</summary>
    public virtual void OnUpdateAction(Actor? target)
    {
        if (m_curSequenceDuration > 0)
            m_curSequenceDuration = Math.Max(0, m_curSequenceDuration - GameTime.Delta);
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

    /// <summary>The moment of the clip at which the blow falls or the shot leaves.</summary>
    public virtual bool OnTriggeredAction(Actor? target) => m_useTrigger && IsExecuteSequence;

    public virtual bool OnTriggeredSoundFx(int index)
    {
        if (m_aniSequenceSoundFxTable is { } sounds && (uint)index < (uint)sounds.Length)
            m_actor.PlaySound(sounds[index]);
        return false;
    }

    public virtual void OnEndAction() { }

    /// <summary>Another action took its place without a word. What it has switched on goes off.</summary>
    public virtual void OnInterrupted() { }

    public virtual bool IsAvailable() => GameTime.Now >= m_actionStartTime + m_actionDurationTime + CoolTime;

    public virtual bool IsAvailable(float distance) => IsValidDistance(distance) && IsAvailable();

    public virtual bool IsValidDistance(float distance) => m_manualType || m_maxRange <= 0 || distance <= m_maxRange;
}
