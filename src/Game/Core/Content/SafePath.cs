namespace OVMod;

/// <summary>Checks file names that come from a server.</summary>
public static class SafePath
{
    /// <summary>The full path of a file in a folder. Null when the name leads out of the folder or is no plain relative path.</summary>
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
