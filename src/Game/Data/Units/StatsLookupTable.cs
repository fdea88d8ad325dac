namespace OVMod.Data;

/// <summary>How many stat variants a kind of unit or item has.</summary>
public sealed class StatsLookup : Row
{
    public override string? Key => Id;

    public string Id { get; private set; } = "";
    public uint Variation { get; private set; }

    /// <summary>The variant that belongs to a base-stat key from the server.</summary>
    public uint GetVariant(uint baseStatKey) => Variation > 0 ? baseStatKey % Variation : baseStatKey;

    public override bool Load(Query row)
    {
        Id = row.String("ID");
        Variation = row.UInt("VARIATION");
        return true;
    }
}

public sealed class StatsLookupTable : GenericTable<StatsLookupTable, StatsLookup>
{
    public override string KeyField => "ID";
}
