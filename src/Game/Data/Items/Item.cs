namespace OVMod.Data;

/// <summary>A kind of item: gear, a technique, a consumable, a material or a package.</summary>
public sealed class Item : Row
{
    private string? m_storedName;
    private string? m_storedDesc;
    private string[] m_vocations = [];

    public override string? Key => Id;

    public string Id { get; private set; } = "";
    public uint Grade { get; private set; }
    /// <summary>The text id of the name. With "_DESC" it is the id of the description.</summary>
    public string NameTag { get; private set; } = "";
    /// <summary>The group of a technique. A unit can have only one technique of each group.</summary>
    public string SetId { get; private set; } = "";
    public string Icon { get; private set; } = "";
    /// <summary>WEAPON, CORE, BACKPACK, GEAR, TECHNIQUE, CONSUMABLE, PROMOTE and so on; also the bundle of the model.</summary>
    public string Category { get; private set; } = "";
    public string Type { get; private set; } = "";
    public string Target { get; private set; } = "";
    /// <summary>The slot it is worn in; empty when it cannot be worn.</summary>
    public string Parts { get; private set; } = "";
    /// <summary>The vocations that may use it, with | between; empty or COMMON for all.</summary>
    public string Vocation { get; private set; } = "";
    public string Tendency { get; private set; } = "";
    public string Technique { get; private set; } = "";
    public string Implement { get; private set; } = "";
    public int Duration { get; private set; }
    public bool IsSingleton { get; private set; }
    public bool IsCharm { get; private set; }
    public string UpgradeRef { get; private set; } = "";
    public bool IsStackable { get; private set; }
    public int Rarity { get; private set; }
    public string CombinationRef { get; private set; } = "";
    public string PromotionRef { get; private set; } = "";
    public IReadOnlyList<string>? DisassembleResults { get; private set; }
    public uint DisassembleCost { get; private set; }
    public uint SellPrice { get; private set; }
    /// <summary>The points of experience or durability that one such item gives when it is used.</summary>
    public double OptionalValue1 { get; private set; }
    public double OptionalValue2 { get; private set; }

    public string Name => m_storedName ??= Category == Configure.ITEM_TECHNIQUE
        ? TechniqueTable.Instance.Find(Technique, 0)?.Name ?? ""
        : TextTable.Localization(NameTag);

    public string Desc => m_storedDesc ??= Category == Configure.ITEM_PROMOTE
        ? TextTable.Localization("PROMOTE_DESC_" + Target)
        : TextTable.IsValid(NameTag + "_DESC") ? TextTable.Localization(NameTag + "_DESC") : "";

    public bool IsUsable => Category == Configure.ITEM_CONSUMABLE || (Category == Configure.ITEM_PROMOTE && Type == "CHARACTER");
    public bool IsPromotable => PromotionRef.Length > 0;
    public bool IsDisassembleType => DisassembleResults is not null;

    public bool IsWearable() => Parts.Length > 0;

    /// <summary>Whether the item holds other things, which the player gets when he opens it.</summary>
    public bool IsPackage => Type == "TICKET" && Tendency is "PACKAGE" or "SELECTPACKAGE";

    public bool IsCategory(string category) => Category == category;

    public string GetSubTypeString() => "";

    public bool IsType(string type) => false;

    /// <summary>The vocation to mark on the item's card, if any.</summary>
    public string? NeedVocationMark() => Category == Configure.ITEM_PROMOTE ? Vocation : null;

    public bool IsValidVocation(string? vocation) =>
        string.IsNullOrEmpty(vocation) || Vocation is "" or "COMMON" || Array.IndexOf(m_vocations, vocation) >= 0;

    /// <summary>The base stats of a variant.</summary>
    public Stats.Collection? BaseStatList(uint key) => ItemBaseStatsTable.Instance.Find(Id, key);

    public override bool Load(Query row)
    {
        Id = row.String("_ID");
        Grade = row.UInt("_GRADE");
        NameTag = row.String("_NAME");
        SetId = row.String("_SET");
        Icon = row.String("_ICON");
        Category = row.String("_CATEGORY");
        Type = row.String("_TYPE");
        Target = row.String("_TARGET");
        Parts = row.String("_PARTS");
        Vocation = row.String("_VOCATION");
        m_vocations = Vocation.Split('|');
        Tendency = row.String("_TENDENCY");
        Technique = row.String("_TECHNIQUE");
        Implement = row.String("_IMPLEMENT");
        Duration = row.Int("_DURATION");
        IsSingleton = row.Int("_SINGLETON") != 0;
        IsCharm = row.Int("_CHARM") != 0;
        UpgradeRef = row.String("_U_REF");
        IsStackable = row.Int("_STACKABLE") > 0;
        Rarity = row.Int("_RARITY");
        CombinationRef = row.String("_C_REF");
        PromotionRef = row.String("_P_REF");
        DisassembleResults = Disassemble.ReadResults(row);
        DisassembleCost = row.UInt("_DP");
        SellPrice = row.UInt("_SELL_PRICE");
        OptionalValue1 = row.Double("_OPTIONAL_VALUE_01");
        OptionalValue2 = row.Double("_OPTIONAL_VALUE_02");
        return true;
    }
}

public sealed partial class ItemTable : GenericTable<ItemTable, Item>
{
    public override string KeyField => "_ID";

    /// <summary>The items of a category. Empty texts and grade 0 stand for all; items without a vocation are always included.</summary>
    public List<Item> GetItemList(string category, string type, uint grade, string vocation) => All(
        "_CATEGORY = ?1 AND (?2 = '' OR _TYPE = ?2) AND (?3 = 0 OR _GRADE = ?3) AND (?4 = '' OR _VOCATION = ?4 OR IFNULL(_VOCATION, '') = '')",
        category, type, grade, vocation);

    public static bool IsSortable(string category) => category is Configure.ITEM_WEAPON or Configure.ITEM_CORE or Configure.ITEM_BACKPACK or Configure.ITEM_GEAR or Configure.ITEM_TECHNIQUE;
}
