using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The progress bar that replaces a screen's buttons after a granted upgrade.</summary>
public sealed class WorkProgress : Component
{
    private const float WorkSeconds = 1, FadeSeconds = 0.5f;

    private Node? m_functionGroup;
    private ProgressBar? m_progressBar;
    private AudioClip? m_progressSfx, m_completedSfx;

    private Action? m_done;

    public bool IsProgressing => Node.ActiveSelf;

    public void Play(Action done)
    {
        m_done = done;
        Node.SetActive(true);
    }

    /// <summary>Starts the work, also again after a page has covered the screen meanwhile.</summary>
    protected override void OnEnable()
    {
        if (m_done is not null)
            Run(Work());
    }

    private IEnumerator<Wait> Work()
    {
        m_functionGroup.Reveal(false);
        Audio.Manager.Instance?.PlayUISfx(m_progressSfx);
        for (var time = 0f; time < WorkSeconds; time += GameTime.Delta)
        {
            m_progressBar.Fill(time / WorkSeconds);
            yield return Wait.Frame;
        }
        Audio.Manager.Instance?.PlayUISfx(m_completedSfx);
        OVFadeController.FadeIn(FadeSeconds);
        m_functionGroup.Reveal(true);
        var done = m_done;
        m_done = null;
        Node.SetActive(false);
        done?.Invoke();
    }
}
