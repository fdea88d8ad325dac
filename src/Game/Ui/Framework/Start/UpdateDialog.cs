namespace OVMod.UI;

/// <summary>Shows a download of new files.</summary>
public class UpdateDialog : Dialog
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
