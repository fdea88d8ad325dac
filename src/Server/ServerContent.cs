using System.Globalization;
using System.Text.Json;

namespace OVMod.Server;

/// <summary>What belongs to the server alone, from "content/server".</summary>
public static class ServerContent
{
    private static readonly JsonSerializerOptions s_form = new()
    {
        PropertyNameCaseInsensitive = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
    };

    /// <summary>Empty when there is no such file.</summary>
    public static string Read(string file)
    {
        using var stream = typeof(ServerContent).Assembly.GetManifestResourceStream(file);
        return stream is null ? "" : new StreamReader(stream).ReadToEnd();
    }

    /// <summary>
    /// The lines of a sheet: the first names the columns, two blanks or more part the cells, "-" is an empty one and "#"
    /// begins a remark.
    /// </summary>
    public static List<Dictionary<string, string>> Sheet(string file)
    {
        var lines = Read(file).Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
            .Where(line => line[0] != '#')
            .Select(line => line.Split("  ", StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
            .ToList();
        if (lines.Find(cells => cells.Length != lines[0].Length) is { } odd)
            throw new InvalidDataException($"{file}: {odd[0]} has {odd.Length} cells");
        return lines.ConvertAll(cells => lines[0].Zip(cells).ToDictionary(c => c.First, c => c.Second == "-" ? "" : c.Second))[1..];
    }

    public static uint Number(this Dictionary<string, string> line, string column) =>
        uint.TryParse(line[column], CultureInfo.InvariantCulture, out var number) ? number : 0;

    public static float Real(this Dictionary<string, string> line, string column) =>
        float.TryParse(line[column], CultureInfo.InvariantCulture, out var number) ? number : 0;

    public static T Json<T>(string file) => JsonSerializer.Deserialize<T>(Read(file), s_form)!;
}
