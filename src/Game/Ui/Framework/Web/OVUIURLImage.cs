/*
 * Loads a picture by address in a coroutine that tries three sources in order: the textures shared
 * by all instances, the cache file, then the web. SetUrl stores the address and UpdateImage starts
 * the load, but only on an active node; otherwise OnEnable starts it later. On success Show marks
 * the address as done, so enabling again does not reload. After a failure the mark stays unset and
 * the next enabling tries again.
 */
using System.Collections.Concurrent;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>
/// Shows a picture from the web in its widget, and saves it on the device as PNG when asked to. Addresses that end in the same
/// file name share one cache file.
/// </summary>
public sealed class OVUIURLImage : Component
{
    private static readonly ConcurrentDictionary<string, Texture> s_shown = new(StringComparer.Ordinal);

    private Node? m_befDownloadObject;
    private string m_url = "";
    private bool m_usingCache, m_download;

    /// <summary>Gives the widget the height that the picture has at its width.</summary>
    private bool m_fitHeight;
    private Picture? m_uiTexture;

    public void SetUrl(string url, bool usingCache = false)
    {
        (m_url, m_usingCache, m_download) = (url, usingCache, false);
        UpdateImage();
    }

    public void UpdateImage()
    {
        if (!m_download && Node.IsActive && m_url.Length > 0)
            Run(Download(m_url));
    }

    protected override void OnCreate()
    {
        m_uiTexture = Get<Picture>();
        m_befDownloadObject.Reveal(true);
    }

    protected override void OnEnable() => UpdateImage();

    private IEnumerator<Wait> Download(string url)
    {
        if (!m_uiTexture.Alive())
            yield break;
        var file = CacheFile(url);
        // Both caches are read even if m_usingCache is false; that flag only decides whether a
        // download is kept.
        if (file is not null && s_shown.TryGetValue(file, out var known))
        {
            Show(known);
            yield break;
        }
        if (file is not null && File.Exists(file))
        {
            if (Read(file) is { } cached)
            {
                Show(s_shown[file] = cached);
                yield break;
            }
            // The file could not be read as a picture, so it makes way for a fresh download.
            Delete(file);
        }
        if (!WebRequest.IsWebAddress(url))
            yield break;
        using var request = new WebRequest(url);
        yield return Wait.Until(() => request.IsDone);
        // The address may have changed during the wait; the answer to an old one is dropped so
        // that it cannot replace the newer picture.
        if (url != m_url || request.IsNetworkError || request.Error.Length > 0 || Texture.FromFile(url, request.Data) is not { } picture)
            yield break;
        if (m_usingCache && file is not null && PngFile.From(request.Data) is { } png)
        {
            Write(file, png);
            // Shared even if the file could not be written, because Write only logs such errors.
            s_shown[file] = picture;
        }
        Show(picture);
    }

    private void Show(Texture picture)
    {
        if (!m_uiTexture.Alive())
            return;
        m_uiTexture.Texture = picture;
        // A picture of 400 by 100 in a widget 200 wide gives a height of 50; the check avoids a
        // division by zero.
        if (m_fitHeight && picture.Width > 0)
            m_uiTexture.Height = m_uiTexture.Width * picture.Height / picture.Width;
        m_download = true;
        m_befDownloadObject.Reveal(false);
    }

    /// <summary>The path of the cache file, named after the end of the address; null if that is not a plain file name.</summary>
    private static string? CacheFile(string url)
    {
        if (!Uri.TryCreate(url, UriKind.Absolute, out var address))
            return null;
        // AbsolutePath has no query, so /img/a.png?v=2 yields a.png, and a path that ends in a
        // slash yields an empty name, which is refused below.
        var name = address.AbsolutePath[(address.AbsolutePath.LastIndexOf('/') + 1)..];
        return name.Length is > 0 and < 120 && name[0] != '.' && name.All(c => char.IsAsciiLetterOrDigit(c) || c is '.' or '-' or '_') ? $"{App.CachePath}/{name}" : null;
    }

    private static Texture? Read(string file)
    {
        try
        {
            return Texture.FromFile(file, File.ReadAllBytes(file));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    private static void Write(string file, byte[] picture)
    {
        try
        {
            WholeFile.Write(file, picture);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.Warning("Picture not kept: " + e.Message);
        }
    }

    private static void Delete(string file)
    {
        try
        {
            File.Delete(file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.Warning("Damaged picture stays: " + e.Message);
        }
    }
}
