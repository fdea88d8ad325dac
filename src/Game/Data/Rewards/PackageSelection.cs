/*
 * Merges the rows that share a package id into one list of articles to choose from, and tells
 * whether a package offers items or units. FindPack loads the first row, appends the others and
 * stores the package in the table's own dictionary, which Clear empties. The type checks go
 * through FindPack, so the first one for an id may run a query.
 */
using System.Xml.Linq;

namespace OVMod.Data;

/// <summary>A package from which the player chooses one article.</summary>
public sealed class PackageSelection : Row
{
    public sealed record Element(string Article, uint Count);

    private readonly List<Element> m_resultList = [];

    public string Id { get; private set; } = "";
    public IReadOnlyList<Element> ResultList => m_resultList;

    public bool IsItemType => HasType(EARTICLE_TYPE.ITEM);
    public bool IsCharacterType => HasType(EARTICLE_TYPE.CHAR);

    public override bool Load(Query row)
    {
        Id = row.String("_id");
        if (Id.Length == 0)
            return false;
        AddResult(row);
        return true;
    }

    public void AddResult(Query row) => m_resultList.Add(new Element(row.String("_article"), row.UInt("_count")));

    public void AddResult(XElement element) =>
        m_resultList.Add(new Element(Util.String(element, "_article", ""), Util.UInteger(element, "_count", 0)));

    /// <summary>
    /// One matching article is enough, so a mixed package can be of both types. Article ids that
    /// ArticleTable does not find match no type.
    /// </summary>
    private bool HasType(EARTICLE_TYPE type) =>
        m_resultList.Exists(element => ArticleTable.Instance.Find(element.Article)?.Type == type);
}

public sealed class PackageSelectionTable : GenericTable<PackageSelectionTable, PackageSelection>
{
    /// <summary>
    /// Filled by FindPack under the requested id; PackageSelection does not override Key, which
    /// therefore stays null.
    /// </summary>
    private readonly Dictionary<string, PackageSelection> m_table = new(StringComparer.Ordinal);

    public override string KeyField => "_id";

    public override void Clear()
    {
        base.Clear();
        m_table.Clear();
    }

    /// <summary>All rows with the id, as one package.</summary>
    public PackageSelection? FindPack(string id)
    {
        // After a failed lookup pack is null, so a table without a name returns null here.
        if (m_table.TryGetValue(id, out var pack) || TableName.Length == 0)
            return pack;
        using var query = DBMS.Query($"SELECT * FROM {TableName} WHERE _id = ?1")?.Bind(1, id);
        if (query is null || !query.Step())
            return null;
        pack = new PackageSelection();
        pack.Load(query);
        while (query.Step())
            pack.AddResult(query);
        // Only found packages are stored; an id without rows is queried again at the next call.
        m_table.Add(id, pack);
        return pack;
    }

    public bool IsCharacterPackage(string id) => FindPack(id)?.IsCharacterType ?? false;

    public bool IsItemPackage(string id) => FindPack(id)?.IsItemType ?? false;
}
