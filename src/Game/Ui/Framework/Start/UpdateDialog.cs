namespace OVMod.UI;

/// <summary>Downloads new files and shows the progress.</summary>
public class UpdateDialog : Dialog
{
    private DownloadPanel? m_downloadPanel;
    private string? m_group;
    private Action? m_completedCallback;

    /// <summary>
    /// Sets the group of files that the dialog downloads once it is open; null stands for the files without a group. The
    /// callback runs after the download.
    /// </summary>
    public void Download(string? group, Action? callback) => (m_group, m_completedCallback) = (group, callback);

    public void OnDownloading(string file, float fileProgress) => m_downloadPanel.OrNull()?.SetProgress(fileProgress);

    public void OnUpdateDownloadFileCount(int current, int total) => m_downloadPanel.OrNull()?.SetCount(current, total);

    /// <summary>Called when the download ends. After a failure nothing happens here, because the downloader asks the player to try again or to quit.</summary>
    public void OnDownloadingResult(bool finished)
    {
        if (!finished)
            return;
        var callback = m_completedCallback;
        m_completedCallback = null;
        Close();
        callback?.Invoke();
    }

    /// <summary>Ignores the back key, which would otherwise close the screen that waits for the files.</summary>
    public override bool TryBackKey() => true;

    protected override void OnOpened()
    {
        base.OnOpened();
        AssetDownloader.Instance?.Download(m_group, OnDownloading, OnUpdateDownloadFileCount, OnDownloadingResult);
    }
}
