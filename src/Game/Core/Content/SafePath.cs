namespace OVMod;

/// <summary>Names of files that come from a server.</summary>
public static class SafePath
{
    /// <summary>The file in the folder that a name means; none when it would lie elsewhere or is no plain name.</summary>
    public static string? Inside(string folder, string? name)
    {
        if (string.IsNullOrEmpty(name) || name.AsSpan().IndexOfAny('\\', ':', '\0') >= 0)
            return null;
        foreach (var part in name.Split('/'))
            if (part.Length == 0 || part.Trim(' ', '.').Length == 0)
                return null;
        var root = Path.GetFullPath(folder);
        var path = Path.GetFullPath(Path.Combine(root, name));
        return path.StartsWith(root + Path.DirectorySeparatorChar, StringComparison.Ordinal) ? path : null;
    }
}
