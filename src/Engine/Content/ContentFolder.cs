using System.Collections.Concurrent;

namespace OVMod.Engine.Content;

/// <summary>A folder of bundles as the content builder leaves it, or as the patcher fills it.</summary>
public sealed class ContentFolder(string path)
{
    /// <summary>Bundles in this folder come with the program and are never patched.</summary>
    public const string Program = "program";

    private readonly ConcurrentDictionary<string, Bundle?> _open = new(StringComparer.Ordinal);

    public string FullPath { get; } = Path.GetFullPath(path);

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

    /// <summary>Bundle names come from data too: only plain lower-case names inside the folder are taken.</summary>
    public static bool IsName(string name) => name.Length > 0 && name[0] != '/' && name[^1] != '/'
        && !name.Contains("..") && !name.Contains("//")
        && name.All(c => c is >= 'a' and <= 'z' or >= '0' and <= '9' or '_' or '.' or '-' or '/');

    /// <summary>Opens a bundle once and keeps it; none when there is no such file.</summary>
    public Bundle? Open(string bundle) => _open.GetOrAdd(bundle.ToLowerInvariant(), name =>
    {
        var file = Path.Combine(FullPath, name);
        return IsName(name) && File.Exists(file) ? Bundle.Open(file, name) : null;
    });

    /// <summary>Forgets a bundle, so that its next use reads the file again.</summary>
    public void Close(string bundle) => _open.TryRemove(bundle.ToLowerInvariant(), out _);

    /// <summary>Reads "bundle:asset", if wanted only a file with one of the endings.</summary>
    public bool TryRead(string reference, out ReadOnlyMemory<byte> bytes, params ReadOnlySpan<string> endings)
    {
        bytes = default;
        var colon = reference.IndexOf(':');
        return colon > 0 && Open(reference[..colon]) is { } bundle && bundle.TryRead(reference[(colon + 1)..], out bytes, endings);
    }
}
