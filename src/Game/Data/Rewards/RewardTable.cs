/*
 * Sorts reward rows into groups and loads a group when it is first asked for. FindGroup looks in
 * m_table, then queries the rows of the id and files them through AddData. The GetRewardList
 * overloads build on it to merge several groups into lists without duplicates, as articles or as
 * items and units.
 */
namespace OVMod.Data;

/// <summary>Reward groups: every row is one reward of the group it names.</summary>
public abstract class RewardTable<T> : GenericTable<T, Reward> where T : RewardTable<T>, new()
{
    private readonly Dictionary<string, RewardGroup> m_table = new(StringComparer.Ordinal);

    public override string KeyField => "_id";

    /// <summary>
    /// Files the row under its group, because many rows share one key. The result is true even when
    /// the group drops the reward for a repeated pattern number.
    /// </summary>
    public override bool AddData(Reward reward)
    {
        if (!m_table.TryGetValue(reward.GroupId, out var group))
            m_table.Add(reward.GroupId, group = new RewardGroup(reward.GroupId));
        group.Add(reward);
        return true;
    }

    public override void Clear()
    {
        base.Clear();
        m_table.Clear();
    }

    /// <summary>The group of an id, which is empty if it has no rewards; null without an id or a database.</summary>
    public RewardGroup? FindGroup(string? id)
    {
        if (string.IsNullOrEmpty(id) || !DBMS.IsOpen)
            return null;
        if (m_table.TryGetValue(id, out var group))
            return group;
        foreach (var reward in All("_id = ?1", id))
            AddData(reward);
        // An id without rows gets an empty group too, so it is not queried again until Clear.
        if (!m_table.TryGetValue(id, out group))
            m_table.Add(id, group = new RewardGroup(id));
        return group;
    }

    /// <summary>All articles of some groups, each once, units first: what a screen shows as possible rewards.</summary>
    public List<Article> GetRewardList(IEnumerable<string> groupArray)
    {
        var articles = new List<Article>();
        foreach (var id in groupArray)
            AddNew(articles, FindGroup(id)?.GetArticleList());
        // True sorts after false, hence the descending order to put units first. Ids follow as
        // text, so 10 comes before 9.
        return [.. articles.OrderByDescending(article => article.IsCharacter)
            .ThenBy(article => article.Id, Comparer<string>.Create(Row.CompareText))];
    }

    public void GetRewardList(out List<Item> items, out List<Character> units, IEnumerable<string> groupArray)
    {
        items = [];
        units = [];
        // Item ids that differ only in case count as one item here, whereas unit ids must match
        // exactly.
        var itemIds = new HashSet<string>(StringComparer.OrdinalIgnoreCase);
        var unitIds = new HashSet<string>(StringComparer.Ordinal);
        foreach (var id in groupArray)
        {
            if (FindGroup(id) is not { } group)
                continue;
            // The id is marked as seen before the lookup, so an id that ItemTable does not find is
            // not tried again in later groups.
            foreach (var itemId in group.GetItemList())
                if (itemIds.Add(itemId) && ItemTable.Instance.Find(itemId) is { } item)
                    items.Add(item);
            foreach (var unitId in group.GetCharacterList())
                if (unitIds.Add(unitId) && CharacterTable.Instance.Find(unitId) is { } unit)
                    units.Add(unit);
        }
    }

    /// <summary>
    /// Keeps the order in which the groups supply the articles, without the sorting of the
    /// single-list overload.
    /// </summary>
    public void GetRewardList(out List<Article> itemArticles, out List<Article> unitArticles, IEnumerable<string> groupArray)
    {
        itemArticles = [];
        unitArticles = [];
        foreach (var id in groupArray)
        {
            // FindGroup returns null for an empty id or a closed database; AddNew takes the
            // resulting null list as empty.
            AddNew(itemArticles, FindGroup(id)?.GetItemArticleList());
            AddNew(unitArticles, FindGroup(id)?.GetCharacterArticleList());
        }
    }

    /// <summary>
    /// Compares with the whole target list, which also removes repeats within the added list
    /// itself.
    /// </summary>
    internal static void AddNew(List<Article> articles, List<Article>? more)
    {
        foreach (var article in more ?? [])
            if (!articles.Exists(known => known.Id == article.Id))
                articles.Add(article);
    }
}

public sealed class StageRewardTable : RewardTable<StageRewardTable>;

public sealed class ExploreRewardTable : RewardTable<ExploreRewardTable>;

public sealed class RvRBattleRewardTable : RewardTable<RvRBattleRewardTable>;
