namespace OVMod.Data;

/// <summary>The gear set of a unit, and the bonus for wearing all of it.</summary>
public sealed class Set : Row
{
    public const int MAX_PARTS = 5;

    private readonly string[] m_partsList = new string[MAX_PARTS];

    public override string? Key => Id;

    /// <summary>The id of the unit that the set belongs to.</summary>
    public string Id { get; private set; } = "";
    public Stats.Collection StatList { get; } = new();

    public string Backpack => m_partsList[0];
    public string Weapon => m_partsList[1];
    public string Core => m_partsList[2];

    public string? GetElement(string? slot) => slot switch
    {
        "CORE" => Core,
        "WEAPON" => Weapon,
        "BACKPACK" => Backpack,
        _ => null,
    };

    public bool HasElement(string itemRefId) => Array.IndexOf(m_partsList, itemRefId) >= 0;

    /// <summary>Whether the unit wears core, weapon and backpack of the set.</summary>
    public bool IsFill(Instance.Character unit) => IsFill(unit.GetEquippedItem);

    /// <param name="wornIn">Gives the item that is worn in a slot</param>
    public bool IsFill(Func<string, Instance.Item?> wornIn) =>
        wornIn("CORE")?.RefId == Core && wornIn("WEAPON")?.RefId == Weapon && wornIn("BACKPACK")?.RefId == Backpack;

    public override bool Load(Query row)
    {
        Id = row.String("ID");
        for (var i = 0; i < MAX_PARTS; i++)
            m_partsList[i] = row.String($"PARTS_{i + 1:00}");
        StatList.Load(row);
        return Id.Length > 0;
    }
}

public sealed class SetTable : GenericTable<SetTable, Set>
{
    public override string KeyField => "ID";
}
