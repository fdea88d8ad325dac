namespace OVMod;

/// <summary>The chosen language, and the texts that are known before the reference data is.</summary>
public static class Language
{
    private static Dictionary<string, Dictionary<string, string>> s_data = [];

    /// <summary>Two lower-case letters: "en", "kr", "zh" and so on. A change takes effect with a restart.</summary>
    public static string Code { get; set; } = "en";

    /// <summary>Takes the downloaded texts: language code to lower-case key to text.</summary>
    public static void SetData(Dictionary<string, Dictionary<string, string>> data) => s_data = data;

    /// <summary>The text of a lower-case key, or the key itself.</summary>
    public static string GetData(string key) =>
        s_data.TryGetValue(Code, out var texts) && texts.TryGetValue(key, out var text) ? text : key;
}
