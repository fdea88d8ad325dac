using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows the progress of a download: the number of the current file, and how much of it has arrived.</summary>
public class DownloadPanel : Panel
{
    private Label? m_messageLabel, m_curCountLabel, m_totalCountLabel;
    private ProgressBar? m_fileSlider;

    public void SetProgress(float fileProgress)
    {
        m_fileSlider.Fill(fileProgress);
    }

    public void SetCount(int current, int total)
    {
        m_curCountLabel.Print(Utils.Format("{0:n0}", current));
        m_totalCountLabel.Print(Utils.Format("/ {0:n0}", total));
    }

    /// <summary>The panel needs no preparation.</summary>
    public void StartDownloading() { }

    public void SetMessage(string message)
    {
        m_messageLabel.Print(message);
    }
}
