using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows the progress of a download: the number of the current file, and how much of it has arrived.</summary>
public class DownloadPanel : Panel
{
    private Label? m_messageLabel, m_curCountLabel, m_totalCountLabel;
    private ProgressBar? m_fileSlider;

    public void SetProgress(float fileProgress)
    {
        if (m_fileSlider.Alive())
            m_fileSlider.Value = fileProgress;
    }

    public void SetCount(int current, int total)
    {
        if (m_curCountLabel.Alive())
            m_curCountLabel.Text = Utils.Format("{0:n0}", current);
        if (m_totalCountLabel.Alive())
            m_totalCountLabel.Text = Utils.Format("/ {0:n0}", total);
    }

    public void SetMessage(string message)
    {
        if (m_messageLabel.Alive())
            m_messageLabel.Text = message;
    }
}
