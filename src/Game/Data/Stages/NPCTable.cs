namespace OVMod.Data;

/// <summary>The stats of a computer-controlled unit at a difficulty and level.</summary>
public sealed class OVDBNPCStats : Row
{
    public override string? Key => Id;

    public string Id { get; private set; } = "";
    public int Diff { get; private set; }
    public int Level { get; private set; }
    /// <summary>The text id of the name to show; if empty, the unit keeps its own name.</summary>
    public string Name { get; private set; } = "";
    public Stats.Collection StatList { get; } = new();

    public override bool Load(Query row)
    {
        Id = row.String("ID");
        Diff = row.Int("DIFF");
        Level = row.Int("LEVEL");
        Name = row.String("NAME");
        return StatList.Load(row);
    }
}

public sealed class NPCTable : GenericTable<NPCTable, OVDBNPCStats>
{
    private readonly Dictionary<(string, int, int), OVDBNPCStats?> m_units = [];

    public override string KeyField => "ID";

    public OVDBNPCStats? Find(string id, int diff, int level)
    {
        if (id.Length == 0 || !DBMS.IsOpen)
            return null;
        if (!m_units.TryGetValue((id, diff, level), out var unit))
            m_units.Add((id, diff, level), unit = First("ID = ?1 AND DIFF = ?2 AND LEVEL = ?3", id, diff, level));
        return unit;
    }

    public override void Clear()
    {
        base.Clear();
        m_units.Clear();
    }
}
