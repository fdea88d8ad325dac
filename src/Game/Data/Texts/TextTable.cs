using System.Diagnostics.CodeAnalysis;

namespace OVMod.Data;

/// <summary>A text in the current language, or in English when it has none there.</summary>
public sealed class Text : Row
{
    public override string? Key => Id;

    public string Id { get; private set; } = "";
    public string Value { get; private set; } = "";

    public override bool Load(Query row)
    {
        Id = row.String("_ID").Trim();
        Value = row.String(Language.Code.ToUpperInvariant());
        if (Value.Length == 0 && Language.Code != "en")
            Value = row.String("EN");
        Value = Value.Trim();
        return true;
    }
}

/// <summary>Every visible text, by its id. The texts of the current language are read once and kept.</summary>
public sealed class TextTable : GenericTable<TextTable, Text>
{
    private readonly Dictionary<string, string> m_texts = new(StringComparer.Ordinal);
    private string m_language = "";

    public override string KeyField => "_ID";

    /// <summary>
    /// The text to show for an id, or the id itself if it has no text. Ids that do not begin with a letter, and all ids
    /// before the table is loaded, are looked up in lower case in the language data.
    /// </summary>
    [return: NotNullIfNotNull(nameof(id))]
    public static string? Localization(string? id)
    {
        if (string.IsNullOrEmpty(id))
            return id;
        if (IsRegistered && IsAlphaNumeric(id))
            return Instance.Texts.TryGetValue(id, out var text) ? text : id;
        return App.GetLanguageData(id) is { Length: > 0 } early ? early : id;
    }

    /// <summary>The text of an id, with the values put into its placeholders.</summary>
    public static string Format(string id, params ReadOnlySpan<object?> values) => Utils.SafeFormat(Localization(id), values);

    public static bool IsValid(string? id) => IsRegistered && IsAlphaNumeric(id) && Instance.Texts.ContainsKey(id!);

    /// <summary>Whether a text begins with one of the letters A to Z, in any case.</summary>
    public static bool IsAlphaNumeric(string? text) => text is [var first, ..] && char.IsAsciiLetter(first);

    /// <summary>A duration in its two largest units, such as days and hours.</summary>
    public static string MakeTimeText(TimeSpan span)
    {
        if (span.Days > 0)
            return Format("DATETIME_DAY_HOUR", span.Days, span.Hours);
        if (span.Hours > 0)
            return Format("DATETIME_HOUR_MIN", span.Hours, span.Minutes);
        return span.Minutes > 0
            ? Format("DATETIME_MIN_SEC", span.Minutes, span.Seconds)
            : Format("DATETIME_SEC", span.Seconds);
    }

    public static string MakeTimeText(int totalSeconds) => MakeTimeText(new TimeSpan(0, 0, totalSeconds));

    public static string MakeTimeText(double totalSeconds) => MakeTimeText((int)totalSeconds);

    public override void Clear()
    {
        base.Clear();
        m_texts.Clear();
        m_language = "";
    }

    private Dictionary<string, string> Texts
    {
        get
        {
            if (m_language != Language.Code)
                ReadTexts();
            return m_texts;
        }
    }

    private void ReadTexts()
    {
        m_texts.Clear();
        using var query = TableName.Length > 0 ? DBMS.Query("SELECT * FROM " + TableName) : null;
        if (query is null)
            return;
        m_language = Language.Code;
        var text = new Text();
        while (query.Step() && text.Load(query))
            m_texts.TryAdd(text.Id, text.Value);
    }
}
