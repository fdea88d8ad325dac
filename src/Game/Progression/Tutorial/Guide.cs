using OVMod.Network;
using OVMod.UI;
using Step = OVMod.Data.TutorialGuideTable.Guide;

namespace OVMod.SubSystem.Tutorial;

/// <summary>Plays the steps of one kind, one at a time.</summary>
public abstract class Guide
{
    /// <summary>Seconds between two looks whether a step still has something to wait for, and after how many idle ones it gives up.</summary>
    private const float Glance = 0.5f;
    private const int MostIdleGlances = 6;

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

    /// <summary>
    /// Covers the page while the step waits for the effect of a press, which opens above the cover. Calls back when there is nothing
    /// left to wait for, as after a refusal.
    /// </summary>
    protected static Dialog? Cover(Action givesUp)
    {
        var cover = DialogManager.Open(IndicatorGuide.DialogName);
        var idle = 0;
        cover?.Delay(Glance, Look);
        return cover;

        void Look()
        {
            if (!cover.Alive() || cover.IsClosing)
                return;
            idle = HttpNetworkManager.IsWaiting || DialogManager.Instance?.IsOnTop(cover) != true ? 0 : idle + 1;
            if (idle < MostIdleGlances)
                cover.Delay(Glance, Look);
            else
                givesUp();
        }
    }
}
