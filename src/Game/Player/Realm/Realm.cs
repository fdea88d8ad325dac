/*
 * Keeps a realm's technologies by refId. UpdateTechnology merges a server list into the table: a
 * known id is updated in place, so objects handed out earlier stay current, and a new id is added.
 * Update empties the table, after which lookups find nothing until the next list arrives.
 */
namespace OVMod.Instance;

/// <summary>One side of the realm war and its technologies.</summary>
public sealed class Realm(EREALM_TYPE type)
{
    private readonly Dictionary<string, Technology> m_table = [];

    public EREALM_TYPE Type { get; } = type;

    public void Initialize() { }

    public void Update() => m_table.Clear();

    public void UpdateTechnology(List<CRvRTechnology> techList)
    {
        foreach (var record in techList)
        {
            if (m_table.TryGetValue(record.refId, out var technology))
                technology.Update(record);
            else
                m_table.Add(record.refId, new Technology(record));
        }
    }

    public Technology? GetTechnology(string id) => m_table.GetValueOrDefault(id);

    /// <summary>
    /// Refills the caller's list, dropping what it held, and returns that same list.
    /// </summary>
    public List<Technology> GetTechList(List<Technology> list)
    {
        list.Clear();
        list.AddRange(m_table.Values);
        return list;
    }

    /// <summary>The total effect of all technologies of one kind.</summary>
    public double GetTechnologyBuffValue(ERVR_TECH_TYPE type)
    {
        var value = 0.0;
        // A technology without a row for its current level adds nothing.
        foreach (var technology in m_table.Values)
            if (technology.CurReference is { } reference && reference.Type == type)
                value += reference.Value;
        return value;
    }
}
