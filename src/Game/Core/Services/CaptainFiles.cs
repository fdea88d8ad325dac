using System.Text.Json;

namespace OVMod;

/// <summary>
/// The small files of the data folder that lead to this device's captain: his keys and the settings. Beside each lies a copy
/// from the last start that has found him.
/// </summary>
public static class CaptainFiles
{
    public const string GuestKey = "guid_config.txt", NamedKey = "account_config.txt", Settings = "settings.json";

    private static readonly string[] s_keys = [GuestKey, NamedKey];

    public static string CopyOf(string path) => Beside(path, "copy");

    /// <summary>The keys by which a server can know this device's captains, from the files, and those with which they were last found, from the copies.</summary>
    public static (string[] Present, string[] Copied) Keys(string folder)
    {
        var paths = s_keys.Select(name => Path.Combine(folder, name)).ToList();
        return ([.. paths.Select(Read).OfType<string>()], [.. paths.Select(CopyOf).Select(Read).OfType<string>()]);
    }

    /// <summary>Finds the files that are missing or damaged and have a copy.</summary>
    public static List<LostFile> FindLost(string folder) => Find(folder, s_keys.Append(Settings), static (file, copy) => file is null);

    /// <summary>Finds the keys that have changed since the captain was found. If they lead to nobody, they are another captain's.</summary>
    public static List<LostFile> FindChanged(string folder) => Find(folder, s_keys, static (file, copy) => file != copy);

    /// <summary>Copies all files that are whole. Called when the captain was found with them. The copy of another key is only set aside.</summary>
    public static void Keep(string folder) => Attempt(() =>
    {
        foreach (var path in s_keys.Append(Settings).Select(name => Path.Combine(folder, name)).Where(path => Read(path) is not null))
        {
            if (s_keys.Contains(Path.GetFileName(path)) && Read(CopyOf(path)) is { } key && key != Read(path))
                SetAside(CopyOf(path), path);
            WholeFile.Write(CopyOf(path), File.ReadAllBytes(path));
        }
    });

    /// <summary>Renames a file, or a folder in its place, so that it is out of the way and yet not gone.</summary>
    public static void SetAside(string file, string path, string mark = "old") => Attempt(() =>
    {
        if (File.Exists(file))
            File.Move(file, Beside(path, mark), overwrite: true);
        else if (Directory.Exists(file))
            Directory.Move(file, Beside(path, mark));
    });

    private static string Beside(string path, string mark) => Path.ChangeExtension(path, $".{mark}{Path.GetExtension(path)}");

    private static void PutBack(string path) => Attempt(() =>
    {
        SetAside(path, path, "damaged");
        WholeFile.Write(path, File.ReadAllBytes(CopyOf(path)));
    });

    private static List<LostFile> Find(string folder, IEnumerable<string> names, Func<string?, string, bool> isLost) =>
        [.. names.Select(name => Path.Combine(folder, name)).Where(path => Read(CopyOf(path)) is { } copy && isLost(Read(path), copy))
            .Select(path => new LostFile(Path.GetFileName(path), File.GetLastWriteTime(CopyOf(path)), () => PutBack(path), () => SetAside(CopyOf(path), path)))];

    /// <summary>The key or the settings in a file; null when it is missing or damaged.</summary>
    private static string? Read(string path)
    {
        try
        {
            if (!File.Exists(path))
                return null;
            if (Path.GetExtension(path) != Path.GetExtension(Settings))
                return File.ReadLines(path).FirstOrDefault() is { } key && Guid.TryParseExact(key, "D", out _) ? key : null;
            var text = File.ReadAllText(path);
            using var document = JsonDocument.Parse(text);
            return document.RootElement.ValueKind == JsonValueKind.Object ? text : null;
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    private static void Attempt(Action work)
    {
        try
        {
            work();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.Error("The copies in the data folder: " + e.Message);
        }
    }
}
