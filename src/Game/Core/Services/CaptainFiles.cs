using System.Globalization;
using System.Text.RegularExpressions;

namespace OVMod;

/// <summary>
/// The files of the data folder that lead to this device's captains: "server.db", the keys and the settings. Each day they are copied into
/// a folder of that day, such as "copies/2026-12-28". The server copies its own file.
/// </summary>
public static class CaptainFiles
{
    public const string GuestKey = "guid_config.txt", NamedKey = "account_config.txt", Settings = "settings.json";

    /// <summary>The copies of a file, the latest first.</summary>
    public static IEnumerable<string> CopiesOf(string path) => Directory.Exists(CopiesBeside(path))
        ? Directory.GetDirectories(CopiesBeside(path), "*", new EnumerationOptions { IgnoreInaccessible = true }).Where(IsOfGame)
            .OrderDescending(StringComparer.Ordinal).Select(day => Path.Combine(day, Path.GetFileName(path))).Where(File.Exists)
        : [];

    /// <summary>Where to copy a file to. What lies there already makes way only if it is needless.</summary>
    public static string NewCopyOf(string path, Predicate<string> isNeedless)
    {
        for (var number = 1; ; number++)
        {
            var day = Path.Combine(CopiesBeside(path), $"{DateTime.Now:yyyy-MM-dd}{(number > 1 ? $"-{number}" : "")}");
            var copy = Path.Combine(Directory.CreateDirectory(day).FullName, Path.GetFileName(path));
            if (!File.Exists(copy) || isNeedless(copy))
                return copy;
        }
    }

    /// <summary>Copies the keys and the settings. Called when the captain was found with them.</summary>
    public static void Keep(string folder)
    {
        try
        {
            foreach (var path in new[] { GuestKey, NamedKey, Settings }.Select(name => Path.Combine(folder, name)).Where(File.Exists))
            {
                var content = File.ReadAllText(path);
                WholeFile.Write(NewCopyOf(path, copy => path.EndsWith(Settings, StringComparison.Ordinal) || File.ReadAllText(copy) == content), content);
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.Error("No copies in the data folder: " + e.Message);
        }
    }

    /// <summary>Renames a file, so that it is out of the way and yet not gone: "server.db" becomes "server.old.db", or "server.old-2.db".</summary>
    /// <param name="name">The file whose name it gets, if not its own</param>
    public static void SetAside(string file, string? name = null)
    {
        var target = Path.ChangeExtension(name ?? file, ".old" + Path.GetExtension(file));
        for (var number = 2; Path.Exists(target); number++)
            target = Path.ChangeExtension(name ?? file, $".old-{number}{Path.GetExtension(file)}");
        if (Path.Exists(file))
            Directory.Move(file, target); // moves files, too
    }

    /// <summary>Whether a folder in "copies" has a name that the game gives. Any other is the player's own.</summary>
    private static bool IsOfGame(string folder) => Path.GetFileName(folder) is { Length: >= 10 } name
        && DateOnly.TryParseExact(name[..10], "yyyy-MM-dd", CultureInfo.InvariantCulture, DateTimeStyles.None, out _)
        && Regex.IsMatch(name[10..], "^(-([2-9]|[1-9][0-9]+))?$");

    private static string CopiesBeside(string path) => Path.Combine(Path.GetDirectoryName(Path.GetFullPath(path))!, "copies");
}
