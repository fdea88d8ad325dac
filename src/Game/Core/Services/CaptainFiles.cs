using System.Text.Json;

namespace OVMod;

/// <summary>
/// The files of the data folder that lead to this device's captain, and the copies beside them. This class keeps the copies of the
/// small files, his keys and the settings, from the last start that has found him. The server keeps its own file's copy.
/// </summary>
public static class CaptainFiles
{
    public const string GuestKey = "guid_config.txt", NamedKey = "account_config.txt", Settings = "settings.json";

    private static readonly string[] s_keys = [GuestKey, NamedKey];

    /// <summary>What a file holds.</summary>
    /// <param name="Captains">Whose it is. The settings suit everybody</param>
    /// <param name="Time">How late it is. Only the server's file tells</param>
    public sealed record Content(IReadOnlyCollection<string> Captains, DateTime Time = default);

    public static string CopyOf(string path) => Beside(path, "copy");

    /// <summary>Names the state of a file. All that is ever done with a file and its copy follows from it.</summary>
    /// <param name="read">Returns null for a file that is missing or damaged</param>
    /// <param name="own">Whose captains count; null for everybody's</param>
    public static FileComparison Compare(string path, Func<string, Content?> read, IReadOnlyCollection<string>? own = null)
    {
        var (file, copy) = (read(path), read(CopyOf(path)));
        var wanted = copy?.Captains.Intersect(own ?? copy.Captains).ToList();
        if (own is not null && wanted is [])
            copy = null;
        var state = file is null ? Path.Exists(path) ? FileState.Damaged : FileState.Missing
            : copy is null ? FileState.Ahead
            : wanted!.Except(file.Captains).Any() ? FileState.Strangers
            : file.Time.CompareTo(copy.Time) switch { < 0 => FileState.Behind, 0 => FileState.Same, _ => FileState.Ahead };
        return new FileComparison(state, file?.Time ?? default, copy?.Time);
    }

    /// <summary>The keys by which a server knows this device's captains: those with which they were last found, and else the present ones.</summary>
    public static List<string> Keys(string folder) =>
        [.. s_keys.Select(name => Path.Combine(folder, name)).Select(path => Read(CopyOf(path)) ?? Read(path)).OfType<string>()];

    /// <summary>Every key in a folder, also those that were set aside, and those of versions that kept them in the folder above.</summary>
    public static List<string> AllKeys(string folder) =>
        [.. new[] { folder, Path.Combine(folder, "..") }.SelectMany(static place => Directory.GetFiles(place, "*_config*.txt")).Select(Read).OfType<string>()];

    /// <summary>Finds the files that are missing or damaged and have a copy.</summary>
    public static List<LostFile> FindLost(string folder) => Find(folder, s_keys.Append(Settings), FileState.Missing, FileState.Damaged);

    /// <summary>Finds the keys that are not those with which the captain was last found. If they lead to nobody, they are another captain's.</summary>
    public static List<LostFile> FindChanged(string folder) => Find(folder, s_keys, FileState.Missing, FileState.Damaged, FileState.Strangers);

    /// <summary>Copies all files that are whole. Called when the captain was found with them. The copy of another key is only set aside.</summary>
    public static void Keep(string folder) => Attempt(() =>
    {
        foreach (var path in s_keys.Append(Settings).Select(name => Path.Combine(folder, name)).Where(path => Read(path) is not null))
        {
            if (Compare(path, Describe).State == FileState.Strangers)
                SetAside(CopyOf(path), path, "old");
            WholeFile.Write(CopyOf(path), File.ReadAllBytes(path));
        }
    });

    /// <summary>
    /// Renames a file, or a folder in its place, so that it is out of the way and yet not gone: "server.db" becomes "server.old.db", or
    /// "server.old-2.db" if that exists.
    /// </summary>
    public static void SetAside(string file, string path, string mark)
    {
        var target = Beside(path, mark);
        for (var number = 2; Path.Exists(target); number++)
            target = Beside(path, $"{mark}-{number}");
        if (File.Exists(file))
            File.Move(file, target);
        else if (Directory.Exists(file))
            Directory.Move(file, target);
    }

    private static string Beside(string path, string mark) => Path.ChangeExtension(path, $".{mark}{Path.GetExtension(path)}");

    private static bool PutBack(string path) => Attempt(() =>
    {
        File.WriteAllBytes(path + ".new", File.ReadAllBytes(CopyOf(path)));
        SetAside(path, path, Read(path) is null ? "damaged" : "old");
        File.Move(path + ".new", path);
    });

    private static List<LostFile> Find(string folder, IEnumerable<string> names, params FileState[] states) =>
    [
        .. names.Select(name => Path.Combine(folder, name)).Select(path => (Path: path, Found: Compare(path, Describe)))
            .Where(file => file.Found.CopyTime is not null && states.Contains(file.Found.State))
            .Select(file => new LostFile(Path.GetFileName(file.Path), file.Found, () => PutBack(file.Path), () => Attempt(() => SetAside(CopyOf(file.Path), file.Path, "old")))),
    ];

    private static Content? Describe(string path) => Read(path) is { } text ? new Content(IsSettings(path) ? [] : [text]) : null;

    private static bool IsSettings(string path) => Path.GetExtension(path) == Path.GetExtension(Settings);

    /// <summary>The key or the settings in a file; null when it is missing or damaged.</summary>
    private static string? Read(string path)
    {
        try
        {
            if (!File.Exists(path))
                return null;
            if (!IsSettings(path))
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

    /// <summary>Does some work on these files. Returns false when the disk does not allow it.</summary>
    public static bool Attempt(Action work)
    {
        try
        {
            work();
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.Error("The copies in the data folder: " + e.Message);
            return false;
        }
    }
}
