using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>
/// Replaces a screen's buttons after a granted upgrade by a progress bar, which ends in a flash of light. Then the buttons come
/// back.
/// </summary>
public sealed class WorkProgress : Component
{
    private const float WorkSeconds = 1, ResultSeconds = 0.5f, FadeSeconds = 0.5f;
    private const int Sparks = 26;

    private Node? m_functionGroup, m_workGroup;
    private ProgressBar? m_progressBar;
    private AudioClip? m_progressSfx, m_completedSfx;

    /// <summary>Tweeners and a burst of sparks where the upgraded thing is shown. Without it the whole screen flashes.</summary>
    private Node? m_flash;

    private Action? m_result, m_done;

    public bool IsProgressing => Node.ActiveSelf;

    /// <param name="result">Called when the bar is full, to show the new values</param>
    /// <param name="done">Called after the flash</param>
    public void Play(Action result, Action done)
    {
        (m_result, m_done) = (result, done);
        Node.SetActive(true);
    }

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
        Audio.Manager.Instance?.PlayUISfx(m_progressSfx);
        for (var time = 0f; time < WorkSeconds; time += GameTime.Delta)
        {
            m_progressBar.Fill(time / WorkSeconds);
            yield return Wait.Frame;
        }
        Audio.Manager.Instance?.PlayUISfx(m_completedSfx);
        Flash();
        m_workGroup.Reveal(false);
        m_functionGroup.Reveal(true);
        m_result?.Invoke();
        yield return Wait.Seconds(ResultSeconds);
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
