/*
 * Keeps the episodes as a singly linked list: each one handed to AddData becomes the Next of the
 * one before, so the chain follows the order of adding, not the ids.
 */
namespace OVMod.Data;

/// <summary>A chain of stages with a story.</summary>
public sealed class Episode : Row
{
    public override string? Key => Id;

    /// <summary>Also the text id of the title.</summary>
    public string Id { get; private set; } = "0";
    public string Category { get; private set; } = "";
    public Episode? Next { get; internal set; }

    public string Title => TextTable.Localization(Id);
    public string Desc => TextTable.Localization(Id + "_DESC");

    public override bool Load(Query row)
    {
        Id = row.String("ID");
        Category = row.String("CATEGORY");
        return true;
    }
}

public sealed class EpisodeTable : GenericTable<EpisodeTable, Episode>
{
    private Episode? m_first;
    private Episode? m_last;

    public override string KeyField => "ID";

    public override bool LoadFromSQL() => LoadAll();

    public override void Clear()
    {
        base.Clear();
        // Without this, the first episode added after a clear would be linked behind an old one,
        // and GetFirstEpisode would still return the old head.
        m_first = m_last = null;
    }

    public override bool AddData(Episode episode)
    {
        base.AddData(episode);
        // Adding A, B and C sets A.Next to B and B.Next to C; C.Next stays null.
        if (m_last is not null)
            m_last.Next = episode;
        m_first ??= episode;
        m_last = episode;
        return true;
    }

    /// <summary>The first episode; <see cref="Episode.Next"/> leads to the others.</summary>
    public Episode? GetFirstEpisode() => m_first;
}
