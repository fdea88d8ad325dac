/*
 * Describes decals by their pictures and price; the table's key column is the same _ID that Load
 * copies into Id and Key.
 */
namespace OVMod.Data;

/// <summary>A picture that a unit can carry.</summary>
public sealed class Decal : Row
{
    public override string? Key => Id;

    public string Id { get; private set; } = "";
    /// <summary>
    /// Uses a fixed text id and nothing from the row, so every decal has the same name; tell them
    /// apart by Id.
    /// </summary>
    public string Name => TextTable.Localization("DECAL_NAME");
    /// <summary>The icon shown in lists.</summary>
    public string Icon { get; private set; } = "";
    /// <summary>The picture on the unit.</summary>
    public string Image { get; private set; } = "";
    public EPOINT_TYPE CostType { get; private set; } = EPOINT_TYPE.FREE;
    public int Cost { get; private set; }

    public override bool Load(Query row)
    {
        Id = row.String("_ID");
        Icon = row.String("_ICON");
        Image = row.String("_IMAGE");
        CostType = row.Enum("_COST_TYPE", EPOINT_TYPE.FREE);
        Cost = row.Int("_COST_VALUE");
        return true;
    }
}

public sealed class DecalTable : GenericTable<DecalTable, Decal>
{
    public override string KeyField => "_ID";
}
