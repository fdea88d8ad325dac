/*
 * Holds two kinds of realm war texts, the events of battle points and the outcomes of voyages,
 * each in a table keyed by its id column. A spot translates its title and comment itself, whereas
 * a voyage result hands out the bare text ids and leaves the translation to its user.
 */
namespace OVMod.Data;

/// <summary>An event that can appear at a battle point.</summary>
public sealed class Spot : Row
{
    /// <summary>
    /// Kept as a text id and looked up on each read of Title, so no translated text is stored here.
    /// </summary>
    private string m_titleTag = "";
    private string m_commentTag = "";

    public override string? Key => Id;

    public string Id { get; private set; } = "";
    public string Title => TextTable.Localization(m_titleTag);
    public string Comment => TextTable.Localization(m_commentTag);

    public override bool Load(Query row)
    {
        Id = row.String("_ID");
        m_titleTag = row.String("_TITLE");
        m_commentTag = row.String("_COMMENT");
        return true;
    }
}

public sealed class SpotTable : GenericTable<SpotTable, Spot>
{
    public override string KeyField => "_ID";
}

/// <summary>What can happen on a voyage. Title and comment are text ids.</summary>
public sealed class RvRVoyageResult : Row
{
    public override string? Key => Id;

    public string Id { get; private set; } = "";
    public string Title { get; private set; } = "";
    public string Comment { get; private set; } = "";
    public string Buff { get; private set; } = "";
    public string Positive { get; private set; } = "";
    public string Negative { get; private set; } = "";

    /// <summary>
    /// Missing or NULL columns become empty text, and a value stored as anything but text throws.
    /// </summary>
    public override bool Load(Query row)
    {
        Id = row.String("_ID");
        Title = row.String("_TITLE");
        Comment = row.String("_COMMENT");
        Buff = row.String("_BUFF");
        Positive = row.String("_POSITIVE");
        Negative = row.String("_NEGATIVE");
        return true;
    }
}

public sealed class RvRVoyageResultTable : GenericTable<RvRVoyageResultTable, RvRVoyageResult>
{
    public override string KeyField => "_ID";
}
