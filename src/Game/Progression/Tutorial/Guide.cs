using Step = OVMod.Data.TutorialGuideTable.Guide;

namespace OVMod.SubSystem.Tutorial;

/// <summary>Plays the steps of one kind, one at a time.</summary>
public abstract class Guide
{
    private Action<Step>? m_endCallback;

    public TutorialManager Manager { get; private set; } = null!;
    public GuideType Action { get; private set; }
    public Step GuideReference { get; private set; } = null!;

    public virtual void Initialize(TutorialManager manager, GuideType action) => (Manager, Action) = (manager, action);

    public void Start(Step step, Action<Step> endCallback)
    {
        (GuideReference, m_endCallback) = (step, endCallback);
        if (!OnStart(step))
            End();
    }

    public virtual void End()
    {
        OnEnd(GuideReference);
        m_endCallback?.Invoke(GuideReference);
    }

    /// <summary>Stops the step without calling back.</summary>
    public virtual void Skip() { }

    /// <summary>Starts a step. Returns false when it ends at once.</summary>
    protected virtual bool OnStart(Step step) => true;

    protected virtual void OnEnd(Step step) { }
}
