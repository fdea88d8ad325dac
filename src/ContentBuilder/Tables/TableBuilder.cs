using System.Text.Json;
using OVMod.Data;

namespace OVMod.ContentBuilder.Tables;

/// <summary>
/// Builds the reference database from content/tables and content/texts. Errors are reported with file and line.
/// The database's path and key are in a file that is part of the program.
/// </summary>
public sealed class TableBuilder : IBuilder
{
    private const string Tables = "content/tables", Texts = "content/texts", Settings = "content/tables/database.json";

    public IEnumerable<BuildStep> Steps(Sources sources) =>
        sources.Exists(Settings) ? [new BuildStep("tables", [Tables, Texts, ServerFiles.Folder, "content/stages", "content/pictures/store", "src/ContentBuilder/Stages", "src/Game/Data", "src/Game/Battle/Units/Stats", "src/Game/Progression/Achievements", "src/Game/Net/Common"], Build)] : [];

    private static void Build(BuildOutput output)
    {
        var settings = JsonSerializer.Deserialize<DatabaseSettings>(output.Sources.ReadText(Settings))!;
        var (rows, _) = ReadRows(output.Sources, output.Error);
        if (output.HasErrors)
            return;
        if (output.Sources.Exists(ServerFiles.Folder + "/products.txt"))
            new EconomyCheck(new Economy(output.Sources, rows), output.Error).Check();

        var path = output.PathOf(settings.Bundle, DatabaseSettings.AssetOf(settings.Bundle) + ".db");
        DatabaseWriter.Write(path, settings.Key, rows);
        output.Write(DatabaseSettings.SettingsBundle, DatabaseSettings.SettingsFile, JsonSerializer.Serialize(settings));
        LoadingCheck.Run(File.ReadAllBytes(path), settings.Key, rows, output.Error);
    }

    /// <summary>Returns all rows of the database after checking them, and the checker, which knows the icons and assets that they name.</summary>
    public static (List<TableRow> Rows, TableChecker Checker) ReadRows(Sources sources, Action<string, int, string> report)
    {
        var files = new TableFiles(sources, Tables, report);
        var texts = new Dictionary<string, TextLine>(StringComparer.Ordinal);
        foreach (var text in files.Texts.Concat(TextLine.ReadAll(sources, Texts, report)))
        {
            if (!texts.TryAdd(text.Id, text))
                report(text.File, text.Line, $"There is another text {text.Id} in {texts[text.Id].File}:{texts[text.Id].Line}");
            if (text.Korean.Length == 0)
                report(text.File, text.Line, $"{text.Id} has no Korean text");
        }

        var rows = files.Rows;
        var checker = new TableChecker([.. rows, .. ServerFiles.Read(sources, report)], texts.Keys.ToHashSet(StringComparer.Ordinal), sources, report);
        checker.Check();
        rows.AddRange(texts.Values.Select(text => new TableRow("tb_text",
            new() { ["_ID"] = text.Id, ["EN"] = text.English, ["KR"] = text.Korean }, text.File, text.Line)));
        return (rows, checker);
    }
}
