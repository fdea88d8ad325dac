/*
 * Holds the realm technologies, one row per level, and finds them by id and level. Each loaded row
 * goes into the base table under a key made of both, and into a group that collects the levels of
 * its id. Lookups read only the groups, so the whole table has to be loaded first.
 */
namespace OVMod.Data;

/// <summary>One level of a realm's technology.</summary>
public sealed class RealmTech : Row
{
    /// <summary>
    /// The id alone is shared by all levels of a technology, so the level is added: level 3 of X
    /// has the key X_03.
    /// </summary>
    public override string? Key => $"{Id}_{Level:00}";

    public string Id { get; private set; } = "";
    public string Icon { get; private set; } = "";
    public uint Level { get; private set; }
    /// <summary>The supply item that raises it.</summary>
    public string Donation { get; private set; } = "";
    /// <summary>The number of supplies that the realm must have donated in all to reach this level.</summary>
    public int DonationMaxCount { get; private set; }
    public ERVR_TECH_TYPE Type { get; private set; } = ERVR_TECH_TYPE.TECH_UNKNOWN;
    public double Value { get; private set; }

    public string Name => TextTable.Localization("REALMTECH_" + Id);
    public string Comment => TextTable.Localization($"REALMTECH_{Id}_DESC");

    public override bool Load(Query row)
    {
        Id = row.String("_ID");
        // A row without an id could not be put in a usable group, so it is refused with a warning.
        if (Id.Length == 0)
        {
            Logger.Warning("Realm technology without id");
            return false;
        }
        Icon = row.String("_ICON");
        Level = row.UInt("_LEVEL");
        Donation = row.String("_DONATION_TYPE");
        DonationMaxCount = row.Int("_DONATION_COUNT");
        Type = row.Enum("_EFFECT", ERVR_TECH_TYPE.TECH_UNKNOWN);
        Value = row.Double("_EFFECT_VALUE");
        return true;
    }
}

/// <summary>The levels of one technology.</summary>
public sealed class RealmTechGroup(string id)
{
    private readonly Dictionary<uint, RealmTech> m_levelTable = [];

    public string Id { get; } = id;

    /// <summary>
    /// The first row of a level stays; a later one is ignored.
    /// </summary>
    public void Add(RealmTech tech) => m_levelTable.TryAdd(tech.Level, tech);

    public RealmTech? GetTech(uint level) => m_levelTable.GetValueOrDefault(level);
}

public sealed class RealmTechTable : GenericTable<RealmTechTable, RealmTech>
{
    private readonly Dictionary<string, RealmTechGroup> m_groupTable = new(StringComparer.Ordinal);

    public override string KeyField => "_ID";

    public override bool LoadFromSQL() => LoadAll();

    public override bool AddData(RealmTech tech)
    {
        // This has to be asked before the base call, which may itself keep the row under this key.
        // A repeated key is left to the base table and does not touch the groups.
        if (TryGetKept(tech.Key!, out _))
            return base.AddData(tech);
        base.AddData(tech);
        if (!m_groupTable.TryGetValue(tech.Id, out var group))
            m_groupTable.Add(tech.Id, group = new RealmTechGroup(tech.Id));
        group.Add(tech);
        return true;
    }

    /// <summary>
    /// Both stores are emptied together, as the groups would otherwise still return rows from
    /// before.
    /// </summary>
    public override void Clear()
    {
        base.Clear();
        m_groupTable.Clear();
    }

    /// <summary>Always null: a technology is found by its id together with a level.</summary>
    public override RealmTech? Find(string? key) => null;

    /// <summary>
    /// Null when the id is unknown or has no such level.
    /// </summary>
    public RealmTech? Find(string id, uint level) => m_groupTable.GetValueOrDefault(id)?.GetTech(level);
}
