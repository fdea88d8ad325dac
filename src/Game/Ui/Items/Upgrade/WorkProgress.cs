using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The progress bar that replaces a screen's buttons after a granted upgrade.</summary>
public sealed class WorkProgress : Component
{
    private const float WorkSeconds = 1, FadeSeconds = 0.5f;

    private Node? m_functionGroup;
    private ProgressBar? m_progressBar;
    private AudioClip? m_progressSfx, m_completedSfx;

    public bool IsProgressing => Node.ActiveSelf;

    public void Play(Action done)
    {
        Node.SetActive(true);
        Run(Work(done));
    }

    private IEnumerator<Wait> Work(Action done)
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
        Node.SetActive(false);
        done();
    }
}
