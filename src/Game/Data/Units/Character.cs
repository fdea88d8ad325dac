/*
 * Holds the master data of a unit kind, read from one table row, and answers questions about it
 * from its own fields and from other tables. Load fills the fields, builds the text id and then
 * caches the gear set. Level and experience questions go to CharacterLevelTable with the unit's
 * Grade, while stats are looked up by Id. CharacterTable selects units by filter and follows
 * PromoteTarget to the next rank.
 */
namespace OVMod.Data;

/// <summary>A kind of unit: what every owned unit of that kind has in common.</summary>
public sealed class Character : Row
{
    public const uint CHARACTER_ATTRIB_NO_LEV = 1;
    public const uint CHARACTER_ATTRIB_PRIVATE_WEAPON = 2;

    private Set? m_setInfo;

    public override string? Key => Id;

    public string Id { get; private set; } = "";
    public string Group { get; private set; } = "";
    public string Category { get; private set; } = "NORMAL";
    public string SubCategory { get; private set; } = "";
    /// <summary>Place in the displayed order.</summary>
    public int AlignmentIndex { get; private set; }
    public string Vocation { get; private set; } = "";
    public uint Grade { get; private set; }
    /// <summary>The unit that this one is promoted into.</summary>
    public string PromoteTarget { get; private set; } = "";
    /// <summary>The name of the model and the icon; the text ids contain it too.</summary>
    public string Implement { get; private set; } = "";
    public string BaseStats { get; private set; } = "";
    public string AttrStats { get; private set; } = "";
    public string Tendency { get; private set; } = "";
    public IReadOnlyList<string>? DisassembleResults { get; private set; }
    public int DisassembleCost { get; private set; }
    public int SellPrice { get; private set; }
    public string PromotionRef { get; private set; } = "";
    public string UpgradeRef { get; private set; } = "";
    public uint Attribute { get; private set; }
    /// <summary>The id of the built-in weapon, if the unit has one.</summary>
    public string WeaponRef { get; private set; } = "";
    public bool IsPublic { get; private set; }

    public string NameTag { get; private set; } = "";
    public string Name => TextTable.Localization(NameTag);
    public string Desc => TextTable.Localization(NameTag + "_DESC");
    public string Icon => Implement;

    public bool IsInvader => Vocation == "INVADER";
    public bool IsNoLevel => (Attribute & CHARACTER_ATTRIB_NO_LEV) != 0;
    public bool IsPrivateWeapon => (Attribute & CHARACTER_ATTRIB_PRIVATE_WEAPON) != 0;
    public bool IsPromotable => PromoteTarget.Length > 0;
    /// <summary>
    /// Grade 1 gives one slot and grades 2 to 6 give two; grade 0 and anything above 6 give none.
    /// </summary>
    public int MaxTechSlots => Grade switch { 1 => 1, >= 2 and <= 6 => 2, _ => 0 };
    public bool HasUltimateTech => Grade > 2;

    public bool HasGear => Grade > 3;

    /// <summary>The gear set of this unit, if it has one.</summary>
    public Set? SetInfo => m_setInfo;

    public uint MaxLevel => CharacterLevelTable.Instance.MaxLevel(Grade);
    /// <summary>
    /// One more than the Exp of the level below the highest. With a highest level of 30 and level
    /// 29 complete at 5000, this is 5001, the first amount that no longer counts as level 29.
    /// </summary>
    public uint MaxExp => CharacterLevelTable.Instance.MaxExp(Grade);

    /// <summary>
    /// Searches all five parts of the set, not just core, weapon and backpack; false for a unit
    /// without a set.
    /// </summary>
    public bool IsSetItem(string itemRefId) => m_setInfo?.HasElement(itemRefId) ?? false;

    public CharacterLevel? LevelInfo(uint level) => CharacterLevelTable.Instance.GetLevelInfo(level, Grade);

    /// <summary>
    /// An amount equal to a level's Exp still belongs to that level. A grade without level rows
    /// gives 0 and logs an error.
    /// </summary>
    public uint CalculateLevel(uint exp) => CharacterLevelTable.Instance.CalculateLevel(Grade, exp);

    /// <summary>The part of the current level that is done, 0 to 1.</summary>
    public float GetExpRate(uint level, uint exp)
    {
        if (level >= MaxLevel)
            return 0;
        // Exp is a running total, so the level below marks the start, or 0 if it has no row.
        // Passing grade 0 lifts the grade limit from the lookup.
        var previous = CharacterLevelTable.Instance.GetLevelInfo(level - 1, 0)?.Exp ?? 0;
        // Has to precede the subtraction, which is unsigned and would wrap if exp were below the
        // start.
        if (exp <= previous || CharacterLevelTable.Instance.GetLevelInfo(level, 0) is not { } current)
            return 0;
        // With 100 for the level below, 300 for this one and exp 150, the rate is 50 / 200 = 0.25.
        return (float)(exp - previous) / (current.Exp - previous);
    }

    /// <summary>The base stats of a variant.</summary>
    public Stats.Collection? BaseStatList(uint key) => CharBaseStatsTable.Instance.Find(Id, key);

    /// <summary>The base stats of all variants in which units of this kind exist.</summary>
    public IEnumerable<Stats.Collection> Variants
    {
        get
        {
            // Without a lookup row, or with a Variation of 0, key 0 is still tried; a Variation of
            // 3 tries 0, 1 and 2. Keys without base stats are skipped.
            for (var key = 0u; key < Math.Max(1, StatsLookupTable.Instance.Find(Id)?.Variation ?? 1); key++)
                if (CharBaseStatsTable.Instance.Find(Id, key) is { } stats)
                    yield return stats;
        }
    }

    public override bool Load(Query row)
    {
        Id = row.String("_ID");
        Group = row.String("_GROUP");
        Category = row.String("_CATEGORY") is { Length: > 0 } category ? category : "NORMAL";
        SubCategory = row.String("_SUB_CATEGORY");
        AlignmentIndex = row.Int("_ALIGNMENT_INDEX");
        Vocation = row.String("_VOCATION");
        Grade = row.UInt("_GRADE");
        PromoteTarget = row.String("_E_TARGET");
        Implement = row.String("_IMPLEMENT");
        NameTag = "CHAR_" + Implement;
        BaseStats = row.String("_BASE_STAT_REF");
        AttrStats = row.String("_ATTRIB_STAT_REF");
        Tendency = row.String("_TENDENCY");
        DisassembleResults = Disassemble.ReadResults(row);
        DisassembleCost = row.Int("_DP");
        SellPrice = row.Int("_SELL_PRICE");
        PromotionRef = row.String("_P_REF");
        UpgradeRef = row.String("_U_REF");
        Attribute = row.UInt("_ATTRIBUTE");
        WeaponRef = row.String("_W_REF");
        IsPublic = row.Int("_CHAR_INDEX") > 0;
        // Reads Id and Attribute, so it must run after both are set.
        UpdateSetInfo();
        return true;
    }

    /// <summary>
    /// A unit with the private weapon bit gets no set, even if SetTable has a row under its Id.
    /// </summary>
    private void UpdateSetInfo() => m_setInfo = IsPrivateWeapon ? null : SetTable.Instance.Find(Id);
}

public sealed partial class CharacterTable : GenericTable<CharacterTable, Character>
{
    /// <summary>The bundle of the units' models.</summary>
    public const string IMPLEMENTS_PATH = "mech";

    public override string KeyField => "_ID";

    /// <summary>
    /// The category must always match; an empty vocation or tendency, or grade 0, switches off its
    /// own condition.
    /// </summary>
    public static List<Character> GetList(string category, string vocation, string tendency, uint grade) => Instance.All(
        "_CATEGORY = ?1 AND _CHAR_INDEX = 1 AND (?2 = '' OR _VOCATION = ?2) AND (?3 = '' OR _TENDENCY = ?3) AND (?4 = 0 OR _GRADE = ?4)",
        category, vocation, tendency, grade);

    public static List<Character> GetList(string category, string vocation, uint grade) => GetList(category, vocation, "", grade);

    public static List<Character> GetList() => Instance.All(null);

    /// <summary>The unit that a unit is promoted into, or none.</summary>
    public Character? NextRank(Character? row) => Find(row?.PromoteTarget);
}
