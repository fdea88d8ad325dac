using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>
/// Replaces a screen's buttons after a granted upgrade: first by a progress bar, then by the result, with a flash of light. The
/// buttons come back by themselves, or as soon as the player confirms.
/// </summary>
public sealed class WorkProgress : Component
{
    private const float WorkSeconds = 1, ResultSeconds = 1.5f, FadeSeconds = 0.5f;

    /// <summary>How long the result stays without its button. A press that was meant for that button then buys no further step.</summary>
    private const float LateSeconds = 0.5f;

    private const int Sparks = 26;

    private static WorkProgress? s_current;

    private Node? m_functionGroup, m_workGroup, m_resultGroup, m_confirm;
    private ProgressBar? m_progressBar;
    private Label? m_resultLabel;
    private AudioClip? m_progressSfx, m_completedSfx;

    /// <summary>Tweeners and a burst of sparks where the upgraded thing is shown. Without it the whole screen flashes.</summary>
    private Node? m_flash;

    private Func<string>? m_result;
    private Action? m_done;
    private bool m_isSeen;

    public bool IsProgressing => Node.ActiveSelf;

    /// <summary>True while some screen shows an upgrade's work or its result.</summary>
    public static bool IsShown => s_current.OrNull() is { Node.IsActive: true };

    /// <param name="result">Called when the bar is full: shows the new values and returns a sentence on them</param>
    /// <param name="done">Called when the buttons are back</param>
    public void Play(Func<string> result, Action done)
    {
        (m_result, m_done) = (result, done);
        s_current = this;
        Node.SetActive(true);
    }

    public void OnSeen() => m_isSeen = true;

    protected override void OnCreate() => m_flash.Reveal(false);

    /// <summary>Starts the work, also again after a page has covered the screen meanwhile.</summary>
    protected override void OnEnable()
    {
        if (m_done is not null)
            Run(Work());
    }

    private IEnumerator<Wait> Work()
    {
        m_functionGroup.Reveal(false);
        m_workGroup.Reveal(true);
        m_resultGroup.Reveal(false);
        m_isSeen = false;
        Audio.Manager.Instance?.PlayUISfx(m_progressSfx);
        for (var time = 0f; time < WorkSeconds; time += GameTime.Delta)
        {
            m_progressBar.Fill(time / WorkSeconds);
            yield return Wait.Frame;
        }
        Audio.Manager.Instance?.PlayUISfx(m_completedSfx);
        Flash();
        m_workGroup.Reveal(false);
        m_resultGroup.Reveal(true);
        m_confirm.Reveal(true);
        m_resultLabel.Print(m_result?.Invoke());
        for (var time = 0f; time < ResultSeconds && !m_isSeen; time += GameTime.Delta)
            yield return Wait.Frame;
        m_confirm.Reveal(false);
        for (var time = 0f; time < LateSeconds && !m_isSeen; time += GameTime.Delta)
            yield return Wait.Frame;
        m_flash.Reveal(false);
        m_functionGroup.Reveal(true);
        var done = m_done;
        (m_result, m_done) = (null, null);
        Node.SetActive(false);
        done?.Invoke();
    }

    private void Flash()
    {
        if (!m_flash.Alive())
        {
            OVFadeController.FadeIn(FadeSeconds);
            return;
        }
        m_flash.Reveal(true);
        m_flash.GetBelow<SparkBurst>()?.Emit(Sparks);
        foreach (var tweener in m_flash.GetAllBelow<Tweener>())
        {
            tweener.ResetToBeginning();
            tweener.PlayForward();
        }
    }
}
