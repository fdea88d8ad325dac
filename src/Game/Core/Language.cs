namespace OVMod;

/// <summary>The chosen language, and the texts that are needed before the reference tables are loaded.</summary>
public static class Language
{
    private const string English = "en";

    private static Dictionary<string, Dictionary<string, string>> s_data = [];

    /// <summary>Two lower-case letters: "en", "kr", "zh" and so on. A change takes effect with a restart.</summary>
    public static string Code { get; set; } = English;

    /// <summary>Takes the downloaded texts: language code to lower-case key to text.</summary>
    public static void SetData(Dictionary<string, Dictionary<string, string>> data) => s_data = data;

    /// <summary>The text of a lower-case key: in the chosen language, else in English, else the key itself.</summary>
    public static string GetData(string key) => Find(Code, key) ?? Find(English, key) ?? key;

    /// <summary>
    /// Reads the texts of content/texts/start.txt, which are built into the program. They are used until a server has sent
    /// its own, and have the same form.
    /// </summary>
    public static Dictionary<string, Dictionary<string, string>> ReadBuiltIn()
    {
        Dictionary<string, string> english = [], korean = [];
        using var file = new StreamReader(typeof(Language).Assembly.GetManifestResourceStream("start.txt")!);
        while (file.ReadLine()?.Trim() is { } line)
        {
            var gap = line.IndexOfAny([' ', '\t']);
            if (gap < 0 || line[0] == '#')
                continue;
            var key = line[..gap].ToLowerInvariant();
            var texts = line[gap..].Replace("\\n", "\n").Split("||", StringSplitOptions.TrimEntries);
            (english[key], korean[key]) = (texts[0], texts[^1]);
        }
        return new() { [English] = english, ["kr"] = korean };
    }

    private static string? Find(string language, string key) => s_data.GetValueOrDefault(language)?.GetValueOrDefault(key);
}
