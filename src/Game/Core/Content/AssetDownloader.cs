/*
 * Keeps the files in the data folder in step with the server's version file. The stored record is
 * read at the start; VerifyAssets or VerifyUpdateFiles then compares it and the folder with the
 * server's version and fills the patch list. Download takes one group from that list, so a
 * comparison has to come first, or there is nothing to fetch. OnLateUpdate drives the running
 * download: it takes finished files, reports progress and ends the run. Each finished file leaves
 * the patch list and enters the stored record.
 */
using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;
using OVMod.Engine.Content;
using OVMod.Template;
using OVMod.UI;

namespace OVMod;

/// <summary>Compares the files on this device with the server's and downloads new ones: the base set at the start, groups on demand.</summary>
[Order(Orders.Managers)]
public sealed class AssetDownloader : SystemSingleton<AssetDownloader>
{
    public delegate void onDownloading(string srcFilePath, float fileProgress);

    public delegate void onStartFileDownload(int current, int total);

    public delegate void onDownloadCompleted(bool result);

    public string m_infoFileName = "asset.info";
    public string m_maintenanceFileName = "maintenance.info";

    private AssetVersion? m_currentVersion;
    private AssetVersion? m_storedVersion;
    private List<AssetVersion.Asset>? m_patchFileList;
    private FileDownload? m_downloader;
    private string? m_curDownloadFile;
    private string? m_targetGroup;
    private onDownloading? m_onDownloading;
    private onStartFileDownload? m_onStartFileDownload;
    private onDownloadCompleted? m_onDownloadCompleted;

    /// <summary>The first four bytes of the file's MD5, the lowest first.</summary>
    public static uint GetCRC(string filePath)
    {
        using var stream = File.OpenRead(filePath);
        // The byte order is fixed, so the result is the same on every processor: a hash that
        // begins with the bytes 78 56 34 12 gives 0x12345678.
        return BinaryPrimitives.ReadUInt32LittleEndian(MD5.HashData(stream));
    }

    /// <summary>
    /// A missing file counts as 0 bytes instead of throwing, so the result does not tell it from an
    /// empty one.
    /// </summary>
    public static long GetFileLength(string filePath) => File.Exists(filePath) ? new FileInfo(filePath).Length : 0;

    public static string DownloadUrl => App.AssetServer;

    /// <summary>True when a file of the base set is missing or outdated.</summary>
    public bool HasUpdateFile => m_patchFileList?.Exists(asset => asset.group.Length == 0) ?? false;

    /// <summary>
    /// Adds up the base set only, whose files have an empty group. Before any comparison the list
    /// is null and the sum 0, which looks the same as being up to date.
    /// </summary>
    public long HasUpdateFileSize => m_patchFileList?.Where(asset => asset.group.Length == 0).Sum(asset => asset.src_length) ?? 0;

    private string InfoPath => $"{AssetManager.DataPath}/{m_infoFileName}";

    public void LoadStoredVersionInfo() => m_storedVersion = AssetVersion.Load(InfoPath);

    /// <summary>
    /// Asks the server for its version file. initCallback gets whether files of the base set must be downloaded, and how many
    /// bytes they have; errorCallback is called when there is no usable answer. appUpdateCallback is not used.
    /// </summary>
    public void VerifyAssets(Action<bool, long>? initCallback, Action? appUpdateCallback, Action? errorCallback) => Run(Verify(initCallback, errorCallback));

    /// <summary>
    /// Compares in the calling thread and returns when the list is ready, whereas Verify leaves the
    /// same work to a task.
    /// </summary>
    public void VerifyUpdateFiles(AssetVersion currentVersion) =>
        m_patchFileList = currentVersion.CollectPatchList(m_storedVersion ??= new AssetVersion(), AssetManager.DataPath);

    public bool IsAvailableUpdate(string? targetGroup) => GetUpdateTargetList(targetGroup, m_patchFileList).Count > 0;

    /// <summary>The files of a group by address. Without a group, those of the base set.</summary>
    public static Dictionary<string, AssetVersion.Asset> GetUpdateTargetList(string? targetGroup, IEnumerable<AssetVersion.Asset>? fileList)
    {
        // Only the requested name is lower-cased, so a group matches only if the version file
        // writes it in lower case. Null becomes the empty group, the base set.
        var group = (targetGroup ?? "").ToLowerInvariant();
        var targets = new Dictionary<string, AssetVersion.Asset>(StringComparer.Ordinal);
        // Should two entries share a name, the later one replaces the earlier, so an address is
        // fetched once.
        foreach (var asset in fileList ?? [])
            if (asset.group == group)
                targets[DownloadUrl + asset.name] = asset;
        return targets;
    }

    /// <summary>
    /// Downloads a group. downloadCompleted gets false when files are still missing. The player can then try again, and it is
    /// called once more.
    /// </summary>
    public void Download(string? targetGroup, onDownloading? downloadingCallback, onStartFileDownload? startFileDownload, onDownloadCompleted? downloadCompleted)
    {
        // There is one download at a time: a new call drops the running one, whose completion
        // callback is then not called. Clearing the current file makes the first file of the new
        // run be announced.
        m_downloader?.Dispose();
        (m_targetGroup, m_curDownloadFile) = (targetGroup, null);
        (m_onDownloading, m_onStartFileDownload, m_onDownloadCompleted) = (downloadingCallback, startFileDownload, downloadCompleted);
        m_downloader = new FileDownload(GetUpdateTargetList(targetGroup, m_patchFileList)
            .Select(target => new FileDownload.Item(target.Key, SafePath.Inside(AssetManager.DataPath, target.Value.name)!, target.Value)));
    }

    /// <summary>Records a finished file at once, so that an interrupted download keeps what it has.</summary>
    public void UpdateFileInfo(AssetVersion.Asset fileInfo)
    {
        m_storedVersion ??= new AssetVersion();
        m_storedVersion.Update(fileInfo);
        AssetVersion.Save(m_storedVersion, InfoPath);
    }

    public void VerifyMaintenance(Action<Maintenenace?>? maintenanceCallback, Action? errorCallback) => Run(Maintenance(maintenanceCallback, errorCallback));

    public static void WriteFromStream(Stream stream, string outFolder, string fileName)
    {
        // File.Create empties a file that already exists. A name for which SafePath returns null
        // ends in an IOException before anything is written.
        using var file = File.Create(SafePath.Inside(outFolder, fileName) ?? throw new IOException("Refused file name - " + fileName));
        stream.CopyTo(file, 4096);
    }

    protected override void OnStart() => LoadStoredVersionInfo();

    protected override void OnLateUpdate()
    {
        if (m_downloader is not { } downloader)
            return;
        // Read before the finished files are taken. A file that finishes during the loop still
        // counts as left here, so the run ends in a later tick, after that file has been recorded.
        var left = downloader.Left;
        while (downloader.TryTake(out var item))
            OnDownloadComplete(item);
        if (left > 0)
        {
            var current = downloader.Current.Url;
            if (m_curDownloadFile != current)
            {
                m_curDownloadFile = current;
                // Counts from 1: with 10 files in total and 8 left, this announces number 3. It is
                // called only when the address changes, while the progress callback runs in every
                // tick.
                m_onStartFileDownload?.Invoke(downloader.Total - left + 1, downloader.Total);
            }
            m_onDownloading?.Invoke(current, downloader.Progress);
            return;
        }

        var isWhole = downloader.Failed == 0;
        if (downloader.Total > 0)
            TemplateAssets.Use(Boot.Settings.Content); // what was read from the old files is out of date
        downloader.Dispose();
        // Cleared before the callback runs, so that a Download started from inside it is not wiped
        // out afterwards.
        m_downloader = null;
        m_onDownloadCompleted?.Invoke(isWhole);
        // The retry reads the fields when it is invoked, so it uses the group and callbacks set
        // last. Files that arrived have left the patch list, so only the missing ones are fetched
        // again.
        if (!isWhole)
            App.AskRetry(downloader.HasDiskFault ? "asset_disk_string" : "asset_failed_string", () => Download(m_targetGroup, m_onDownloading, m_onStartFileDownload, m_onDownloadCompleted));
    }

    protected override void OnDestroy()
    {
        m_downloader?.Dispose();
        base.OnDestroy();
    }

    private void OnDownloadComplete(FileDownload.Item item)
    {
        // From here on HasUpdateFile and IsAvailableUpdate no longer count this file.
        m_patchFileList?.Remove(item.Asset);
        Boot.Settings.Content.Close(item.Asset.name);
        try
        {
            // A failed save is only logged: the record in memory is already updated, and the next
            // file that finishes writes the whole record again.
            UpdateFileInfo(item.Asset);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.Error("Version info not saved: " + e.Message);
        }
    }

    private IEnumerator<Wait> Verify(Action<bool, long>? initCallback, Action? errorCallback)
    {
        DialogManager.ShowProgress();
        DialogManager.OpenWaitingDialog("asset_check_string");
        yield return Wait.Seconds(0.5f);
        var request = new WebRequest(DownloadUrl + m_infoFileName);
        yield return Wait.Until(() => request.IsDone);
        if (request.Status != 200)
            Logger.Error("ERROR: " + request.Error);
        // Any status but 200 leaves null here, which leads to errorCallback below, just as a
        // failed comparison does.
        m_currentVersion = request.Status != 200 ? null : AssetVersion.Parse(Encoding.UTF8.GetString(request.Data));
        request.Dispose();
        yield return Wait.Frame;

        var version = m_currentVersion;
        if (version is not null)
        {
            Logger.Info($"Version - Installed: {ProgramVersion}, Available: {version.version}");
            // Reads every file, which takes a moment.
            var folder = AssetManager.DataPath;
            // The record is created here and passed on as a local, so the task does not touch the
            // field.
            var stored = m_storedVersion ??= new AssetVersion();
            var comparing = PendingWork.Track(Task.Run(() => version.CollectPatchList(stored, folder)));
            yield return Wait.Until(() => comparing.IsCompleted);
            // Checked first because reading Result of a faulted task would throw. After a fault
            // the previous patch list stays as it was, and the null version selects errorCallback.
            if (comparing.IsFaulted)
                Logger.Error("ERROR: " + comparing.Exception.InnerException?.Message);
            else
                m_patchFileList = comparing.Result;
            version = comparing.IsFaulted ? null : version;
        }
        // The dialog and the progress display close before either callback, so that what a
        // callback opens is not closed again.
        DialogManager.CloseWaitingDialog();
        DialogManager.HideProgress();
        if (version is null)
        {
            Logger.Error("Invalid version info");
            errorCallback?.Invoke();
        }
        else
            initCallback?.Invoke(HasUpdateFile, HasUpdateFileSize);
    }

    private IEnumerator<Wait> Maintenance(Action<Maintenenace?>? maintenanceCallback, Action? errorCallback)
    {
        DialogManager.ShowProgress();
        yield return Wait.Seconds(0.5f);
        using var request = new WebRequest(DownloadUrl + m_maintenanceFileName);
        yield return Wait.Until(() => request.IsDone);
        // Only a network error counts as failure here. Unlike in Verify, an answer with another
        // status, such as 404, still goes to Parse, and the callback must be ready for null.
        if (request.IsNetworkError)
        {
            Logger.Error("ERROR: " + request.Error);
            errorCallback?.Invoke();
        }
        else
            maintenanceCallback?.Invoke(Maintenenace.Parse(Encoding.UTF8.GetString(request.Data)));
        // The progress display stays until the frame after the callback, whereas Verify hides it
        // beforehand.
        yield return Wait.Frame;
        DialogManager.HideProgress();
    }

    public static string ProgramVersion { get; } = typeof(App).Assembly.GetName().Version!.ToString(3);
}
