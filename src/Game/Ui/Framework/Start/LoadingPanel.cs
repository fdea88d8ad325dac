using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A message, a progress bar and a percentage.</summary>
public class LoadingPanel : Panel
{
    private Label? m_messageLabel, m_progressLabel;
    private ProgressBar? m_loadingSlider;

    public void SetProgress(float progress)
    {
        if (m_loadingSlider.Alive())
            m_loadingSlider.Value = progress;
        if (m_progressLabel.Alive())
            m_progressLabel.Text = Utils.Format("{0}", (int)(progress * 100));
    }

    public void SetMessage(string message)
    {
        if (m_messageLabel.Alive())
            m_messageLabel.Text = message;
    }
}
