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

    public bool HasElement(string itemRefId) => Array.Exists(m_partsList, part => IsSameLine(part, itemRefId));

    /// <summary>Whether an item is the set's piece for a slot. Any grade of the piece counts, so that a promotion does not break the set.</summary>
    public bool Accepts(string? slot, string? itemRefId) => IsSameLine(GetElement(slot), itemRefId);

    /// <summary>Whether the unit wears core, weapon and backpack of the set.</summary>
    public bool IsFill(Instance.Character unit) => IsFill(unit.GetEquippedItem);

    /// <param name="wornIn">Gives the item that is worn in a slot</param>
    public bool IsFill(Func<string, Instance.Item?> wornIn)
    {
        return Wears("CORE") && Wears("WEAPON") && Wears("BACKPACK");

        bool Wears(string slot) => Accepts(slot, wornIn(slot)?.RefId);
    }

    public override bool Load(Query row)
    {
        Id = row.String("ID");
        for (var i = 0; i < MAX_PARTS; i++)
            m_partsList[i] = row.String($"PARTS_{i + 1:00}");
        StatList.Load(row);
        return Id.Length > 0;
    }

    /// <summary>Whether two ids are the same item at any grade. The grades of an item share its model.</summary>
    private static bool IsSameLine(string? part, string? itemRefId) => !string.IsNullOrEmpty(part) && (part == itemRefId
        || (ItemTable.Instance.Find(part)?.Implement is { Length: > 0 } model && model == ItemTable.Instance.Find(itemRefId)?.Implement));
}

public sealed class SetTable : GenericTable<SetTable, Set>
{
    public override string KeyField => "ID";
}
