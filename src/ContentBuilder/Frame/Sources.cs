using System.Security.Cryptography;
using System.Text;

namespace OVMod.ContentBuilder;

/// <summary>The source files. Their names begin at the root of the repository and have "/" on every system.</summary>
public sealed class Sources(string root)
{
    public string Root { get; } = Path.GetFullPath(root);

    public string FullPath(string file) => Path.Combine(Root, file);

    public string ReadText(string file) => File.ReadAllText(FullPath(file));

    public bool Exists(string file) => File.Exists(FullPath(file));

    /// <summary>All files below a folder, in a fixed order. Empty when the folder does not exist.</summary>
    public IReadOnlyList<string> Files(string folder, string pattern = "*")
    {
        var path = FullPath(folder);
        if (!Directory.Exists(path))
            return [];
        return [.. Directory.EnumerateFiles(path, pattern, SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(Root, file).Replace('\\', '/'))
            .Where(file => !file.Contains("/bin/") && !file.Contains("/obj/"))
            .Order(StringComparer.Ordinal)];
    }

    /// <summary>A checksum of the names and contents of files and folders.</summary>
    public string Hash(IEnumerable<string> inputs)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (var input in inputs)
        {
            hash.AppendData(Encoding.UTF8.GetBytes(input + "\n"));
            foreach (var file in File.Exists(FullPath(input)) ? [input] : Files(input))
            {
                hash.AppendData(Encoding.UTF8.GetBytes(file + "\n"));
                hash.AppendData(m_hashes.GetOrAdd(file, name => SHA256.HashData(File.ReadAllBytes(FullPath(name)))));
            }
        }
        return Convert.ToHexString(hash.GetHashAndReset(), 0, 16);
    }

    private readonly System.Collections.Concurrent.ConcurrentDictionary<string, byte[]> m_hashes = new(StringComparer.Ordinal);
}
