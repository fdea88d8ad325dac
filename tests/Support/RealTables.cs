/*
 * Turns the table rows of the repository's content into one database image, on first demand and
 * once per process. Load passes that image to TableManager, and Errors lists what the row reader
 * reported. Both read the same lazy value, so whichever is used first pays for the build.
 */
using OVMod.ContentBuilder;
using OVMod.ContentBuilder.Tables;
using OVMod.Data;

namespace OVMod.Tests.Support;

/// <summary>The game's own tables from the content folder, built once for all tests.</summary>
public static class RealTables
{
    public const string Key = "secret";

    public static readonly Sources Repository = FindRepository();

    private static readonly Lazy<(byte[] Image, List<string> Errors)> s_built = new(Build);

    public static IReadOnlyList<string> Errors => s_built.Value.Errors;

    public static byte[] Image => s_built.Value.Image;

    public static void Load() => TableManager.LoadAll(Image, Key);

    public static byte[] Write(IEnumerable<TableRow> rows, string key)
    {
        var folder = Directory.CreateTempSubdirectory("ovmod-tables").FullName;
        try
        {
            DatabaseWriter.Write(Path.Combine(folder, "db"), key, rows);
            return File.ReadAllBytes(Path.Combine(folder, "db"));
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    private static Sources FindRepository()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        // Climbs from the folder of the test binaries, so the tests must run from within the
        // folder tree of OVMod.slnx.
        while (!File.Exists(Path.Combine(folder.FullName, "OVMod.slnx")))
            folder = folder.Parent!;
        return new Sources(folder.FullName);
    }

    private static (byte[], List<string>) Build()
    {
        var errors = new List<string>();
        var (rows, _) = TableBuilder.ReadRows(Repository, (file, line, message) => errors.Add($"{file}:{line}: {message}"));
        // A single error yields an empty image and not a partial one; Errors then says why.
        return (errors.Count == 0 ? Write(rows, Key) : [], errors);
    }
}
