using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows a download of new files.</summary>
public partial class UpdateDialog : Dialog
{
    private DownloadPanel? m_downloadPanel;
    private string? m_group;
    private Action? m_completedCallback;

    /// <summary>Loads a group of files (none: those that belong to no group) once the dialog stands, then closes and calls back.</summary>
    public void Download(string? group, Action? callback) => (m_group, m_completedCallback) = (group, callback);

    public void OnDownloading(string file, float fileProgress) => m_downloadPanel.OrNull()?.SetProgress(fileProgress);

    public void OnUpdateDownloadFileCount(int current, int total) => m_downloadPanel.OrNull()?.SetCount(current, total);

    /// <summary>After a false the player is asked, and the download goes on or the program ends.</summary>
    public void OnDownloadingResult(bool finished)
    {
        if (!finished)
            return;
        var callback = m_completedCallback;
        m_completedCallback = null;
        Close();
        callback?.Invoke();
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        AssetDownloader.Instance?.Download(m_group, OnDownloading, OnUpdateDownloadFileCount, OnDownloadingResult);
    }
}

/// <summary>Which file of how many, and how far it is.</summary>
public partial class DownloadPanel : Panel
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

    public void StartDownloading() { }
}
