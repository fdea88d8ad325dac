using System.Collections.Concurrent;

namespace OVMod.Engine.Content;

/// <summary>
/// A folder of bundles: the built content that comes with the program, or the patcher's downloads. The downloads have the
/// former <paramref name="behind"/> them. It serves the program's own bundles always, and all others until
/// <see cref="MarkPatched"/>.
/// </summary>
public sealed class ContentFolder(string path, ContentFolder? behind = null)
{
    /// <summary>Bundles in this folder come with the program and are never patched.</summary>
    public const string Program = "program";

    private readonly ConcurrentDictionary<string, Bundle> m_open = new(StringComparer.Ordinal);

    private volatile bool m_isPatched;

    public string FullPath { get; } = Path.GetFullPath(path);

    /// <summary>Call once the downloads have been checked against the version file. From then on they are the only source of their bundles.</summary>
    /// <returns>False when nothing changes: there is no folder behind, or this was called before</returns>
    public bool MarkPatched()
    {
        if (behind == null || m_isPatched)
            return false;
        m_isPatched = true;
        foreach (var name in m_open.Keys.Where(name => !IsProgramBundle(name)))
            Close(name);
        return true;
    }

    /// <summary>
    /// The built content beside the program, or else that of the source folder the program was built in.
    /// </summary>
    public static ContentFolder? Locate()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
            foreach (var name in (string[])["content", ".build/content"])
                if (Directory.Exists(Path.Combine(folder.FullName, name, Program)))
                    return new ContentFolder(Path.Combine(folder.FullName, name));
        return null;
    }

    /// <summary>Accepts only lower-case paths inside the folder, because bundle names also come from downloaded data.</summary>
    public static bool IsName(string name) => name.Length > 0 && name[0] != '/' && name[^1] != '/'
        && !name.Contains("..") && !name.Contains("//")
        && name.All(c => c is >= 'a' and <= 'z' or >= '0' and <= '9' or '_' or '.' or '-' or '/');

    /// <summary>The path of a bundle's file, or null when there is none.</summary>
    public string? Find(string bundle)
    {
        if (!IsName(bundle.ToLowerInvariant()))
            return null;
        if (behind != null && (!m_isPatched || IsProgramBundle(bundle)))
            return behind.Find(bundle);
        var file = Path.Combine(FullPath, bundle);
        return File.Exists(file) ? file : null;
    }

    /// <summary>Opens a bundle once and keeps it; null when there is no such file.</summary>
    public Bundle? Open(string bundle)
    {
        var name = bundle.ToLowerInvariant();
        if (m_open.TryGetValue(name, out var open))
            return open;
        // A missing bundle is not remembered, since it may be downloaded later.
        return Find(name) is { } file ? m_open.GetOrAdd(name, static (key, path) => Bundle.Open(path, key), file) : null;
    }

    /// <summary>Forgets a bundle, so that its next use reads the file again.</summary>
    public void Close(string bundle) => m_open.TryRemove(bundle.ToLowerInvariant(), out _);

    /// <summary>Whether "bundle:asset" could be read, without unpacking it.</summary>
    public bool Has(string reference, params ReadOnlySpan<string> endings)
    {
        var colon = reference.IndexOf(':');
        return colon > 0 && Open(reference[..colon])?.Find(reference[(colon + 1)..], endings) != null;
    }

    /// <summary>Reads "bundle:asset", if wanted only a file with one of the endings.</summary>
    public bool TryRead(string reference, out ReadOnlyMemory<byte> bytes, params ReadOnlySpan<string> endings)
    {
        bytes = default;
        var colon = reference.IndexOf(':');
        return colon > 0 && Open(reference[..colon]) is { } bundle && bundle.TryRead(reference[(colon + 1)..], out bytes, endings);
    }

    public static bool IsProgramBundle(string bundle) => bundle.StartsWith(Program + "/", StringComparison.Ordinal);
}
