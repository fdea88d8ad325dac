namespace OVMod.ContentBuilder.Tables;

/// <summary>A line of the files in content/texts: "ID  English || Korean". \n starts a new line on the screen.</summary>
public sealed record TextLine(string Id, string English, string Korean, string File, int Line)
{
    public static TextLine Read(string line, string file, int number)
    {
        var blank = line.IndexOf(' ');
        if (blank < 0)
            throw new FormatException($"{line} has no text");
        var parts = line[blank..].Split(" || ", 2);
        return new TextLine(line[..blank], Unescape(parts[0]), parts.Length > 1 ? Unescape(parts[1]) : "", file, number);
    }

    /// <summary>All texts of a folder. Empty lines and lines that begin with # are skipped.</summary>
    public static IEnumerable<TextLine> ReadAll(Sources sources, string folder, Action<string, int, string> report)
    {
        foreach (var file in sources.Files(folder, "*.txt"))
        {
            var number = 0;
            foreach (var line in sources.ReadText(file).Split('\n').Select(line => line.Trim()))
            {
                number++;
                if (line.Length == 0 || line[0] == '#')
                    continue;
                if (line.Contains(' '))
                    yield return Read(line, file, number);
                else
                    report(file, number, $"{line} has no text");
            }
        }
    }

    private static string Unescape(string text) => text.Trim().Replace("\\n", "\n");
}
