using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>
/// Shows a picture from the web in the <see cref="Picture"/> on its object, and a placeholder until it is there. The picture
/// is saved under the last part of its address and read from there the next time.
/// </summary>
public sealed class RemoteImage : Component
{
    private const int LargestFile = 8 << 20;

    /// <summary>Keeps the widget's width and gives it the height that suits the picture's shape.</summary>
    public bool m_autoResizeing;

    /// <summary>The placeholder, shown while there is no picture.</summary>
    public Node? m_befDownloadObject;

    private string m_id = "", m_url = "";
    private bool m_download;
    private Picture? m_uiTexture;
    private float m_defWidth;

    /// <summary>Sets the picture's address. Returns true when loading has begun.</summary>
    public bool SetProfile(string id, string url)
    {
        (m_id, m_url, m_download) = (id, url, false);
        return UpdateImage();
    }

    public void ResetProfile()
    {
        (m_id, m_url, m_download) = ("", "", false);
        if (m_uiTexture.Alive())
            m_uiTexture.Enabled = false;
        ShowPlaceholder(true);
    }

    public bool UpdateImage()
    {
        if (m_download || !Node.IsActive || m_url.Length == 0)
        {
            ShowPlaceholder(true);
            return false;
        }
        Run(Download(m_url));
        return true;
    }

    protected override void OnCreate()
    {
        m_uiTexture = Get<Picture>();
        if (m_uiTexture.Alive())
        {
            m_defWidth = m_uiTexture.Width;
            m_uiTexture.Enabled = false;
        }
        ShowPlaceholder(true);
    }

    protected override void OnEnable() => UpdateImage();

    private IEnumerator<Wait> Download(string url)
    {
        if (!m_uiTexture.Alive() || SafePath.Inside(App.InstantPath, url[(url.LastIndexOf('/') + 1)..].Split('?', '#')[0]) is not { } cachePath)
            yield break;
        byte[]? file = null;
        if (File.Exists(cachePath))
        {
            var reading = PendingWork.Track(Task.Run(() => File.ReadAllBytes(cachePath)));
            yield return Wait.Until(() => reading.IsCompleted);
            file = reading.IsCompletedSuccessfully ? reading.Result : null;
        }
        else
        {
            using var request = new WebRequest(url);
            yield return Wait.Until(() => request.IsDone);
            if (request is { IsNetworkError: false, Status: 200, Data.Length: <= LargestFile })
                file = request.Data;
        }

        // Meanwhile a row of a list may have been given another player.
        if (url != m_url || !m_uiTexture.Alive() || file is null || Texture.FromFile(url, file) is not { } picture)
            yield break;
        m_uiTexture.Texture = picture;
        m_uiTexture.Enabled = true;
        if (m_autoResizeing)
            m_uiTexture.Height = (int)(m_defWidth / picture.Width * picture.Height);
        if (!File.Exists(cachePath))
            _ = PendingWork.Track(Task.Run(() => Keep(cachePath, file)));
        m_download = true;
        ShowPlaceholder(false);
    }

    /// <summary>Saves the picture as JPEG, whatever its format and the ending of its address.</summary>
    private static bool Keep(string cachePath, byte[] file)
    {
        if (JpegFile.From(file) is not { } jpeg)
            return false;
        try
        {
            WholeFile.Write(cachePath, jpeg);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.Warning("Picture not kept: " + e.Message);
            return false;
        }
    }

    private void ShowPlaceholder(bool on)
    {
        if (m_befDownloadObject.Alive())
            m_befDownloadObject.SetActive(on);
    }
}
