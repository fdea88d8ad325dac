/*
 * Describes battleship models: their cost, their build materials and the modules in their slots.
 * Ship.Load resolves module ids through ShipModuleTable and base stats through ShipBaseStatsTable,
 * so loading a ship also draws on those two tables. Access by category and slot goes through
 * Modules, which picks one of three fixed arrays. ShipTable selects models by grade and sub-grade
 * with query conditions.
 */
using System.Globalization;

namespace OVMod.Data;

/// <summary>
/// The order matters, because Ship.Grade casts the _GRADE number to this type: 1 is FRIGATE and 4
/// is DREADNOUGHT, which equals Ship.MAX_GRADE.
/// </summary>
public enum ShipGrade
{
    _UNKNOWN,
    FRIGATE,
    DESTROYER,
    CRUISER,
    DREADNOUGHT,
    _MAX,
}

/// <summary>A battleship model.</summary>
public sealed class Ship : Row
{
    public const int MAX_GRADE = 4;
    public const int MAX_WEAPON_MODULES = 3;
    public const int MAX_DEFENCE_MODULES = 3;
    public const int MAX_SUPPORT_MODULES = 3;
    public const int MAX_BUILD_MATERIALS = 3;

    /// <summary>
    /// The arrays keep their full length whatever the model has. A null entry is a slot without a
    /// module or with an id that ShipModuleTable did not find.
    /// </summary>
    private readonly ShipModule?[] m_weaponModules = new ShipModule?[MAX_WEAPON_MODULES];
    private readonly ShipModule?[] m_defenceModules = new ShipModule?[MAX_DEFENCE_MODULES];
    private readonly ShipModule?[] m_supportModules = new ShipModule?[MAX_SUPPORT_MODULES];
    private readonly List<CPack> m_buildMaterials = [];
    /// <summary>
    /// Null until Name is first read; the text found then is kept, so a later change in TextTable
    /// does not show on this row.
    /// </summary>
    private string? m_storedName;
    private string? m_storedGrade;

    public override string? Key => Id;

    public string Id { get; private set; } = "";
    /// <summary>
    /// A number without a member in the enum passes the cast unchanged and raises no exception.
    /// </summary>
    public ShipGrade Grade => (ShipGrade)GradeIndex;
    public int GradeIndex { get; private set; }
    public int SubGrade { get; private set; }
    public string Prefab { get; private set; } = "";
    public uint Distance { get; private set; }
    /// <summary>Seconds per tile in the siege war.</summary>
    public uint Speed { get; private set; }
    /// <summary>The fuel for each minute of a voyage in the siege war.</summary>
    public uint Fuel { get; private set; }
    /// <summary>How many units fit aboard.</summary>
    public uint LoadageChar { get; private set; }
    public int BuildLevel { get; private set; }
    /// <summary>The building time in minutes; with 0 or less the ship is ready at once.</summary>
    public int BuildTime { get; private set; }
    public EPOINT_TYPE BuildCostTye { get; private set; } = EPOINT_TYPE.UNKNOWN;
    public int BuildCostValue { get; private set; }
    public IReadOnlyList<CPack> BuildMaterials => m_buildMaterials;
    /// <summary>How many slots of each category are filled.</summary>
    public int MaxWeaponModules { get; private set; }
    /// <summary>
    /// Counted by ReadModules in the same way as the weapons, so it can exceed the number of
    /// modules that were found.
    /// </summary>
    public int MaxDefenceModules { get; private set; }
    public int MaxSupportModules { get; private set; }
    public Stats.Collection? StatCollection { get; private set; }

    public string Name => m_storedName ??= TextTable.Localization("BATTLESHIP_NAME_" + Id);
    public string GradeText => m_storedGrade ??=
        TextTable.Localization("BATTLESHIP_G" + GradeIndex.ToString(CultureInfo.InvariantCulture));

    /// <summary>
    /// Slots count from 0 but columns from 1: the first weapon is slot 0 and comes from _BS_WPS_01.
    /// </summary>
    public ShipModule? Weapon1st => m_weaponModules[0];
    public ShipModule? Weapon2nd => m_weaponModules[1];
    public ShipModule? Weapon3rd => m_weaponModules[2];
    public ShipModule? Defence1st => m_defenceModules[0];
    public ShipModule? Defence2nd => m_defenceModules[1];
    public ShipModule? Defence3rd => m_defenceModules[2];
    public ShipModule? Support1st => m_supportModules[0];
    public ShipModule? Support2nd => m_supportModules[1];
    public ShipModule? Support3rd => m_supportModules[2];

    public ShipModule? GetWeaponModule(uint slot) => GetModule(ESHIP_MODULE_CATEGORY.SHIP_MODULE_WEAPON, slot);

    public ShipModule? GetDefenceModule(uint slot) => GetModule(ESHIP_MODULE_CATEGORY.SHIP_MODULE_DEFENCE, slot);

    public ShipModule? GetSupportModule(uint slot) => GetModule(ESHIP_MODULE_CATEGORY.SHIP_MODULE_SUPPORT, slot);

    /// <summary>
    /// The slot is unsigned, so one comparison covers the whole range. Slot 3 gives null with three
    /// slots, and an unknown category gives null for every slot because its array is empty.
    /// </summary>
    public ShipModule? GetModule(ESHIP_MODULE_CATEGORY category, uint slot) =>
        Modules(category) is var modules && slot < modules.Length ? modules[slot] : null;

    /// <summary>The slot that holds a module, or -1.</summary>
    public int GetEquippedModuleSlot(ShipModule module) =>
        Array.FindIndex(Modules(module.Category), fitted => fitted?.Id == module.Id);

    /// <summary>
    /// Build materials are appended, so a second Load on the same object would list them twice.
    /// </summary>
    public override bool Load(Query row)
    {
        Id = row.String("_ID");
        GradeIndex = row.Int("_GRADE");
        SubGrade = row.Int("_SUB_GRADE");
        Prefab = row.String("_PREFAB");
        Distance = row.UInt("_DISTANCE");
        Speed = row.UInt("_SPEED");
        Fuel = row.UInt("_FUEL");
        LoadageChar = row.UInt("_LOADAGE_CHAR");
        BuildLevel = row.Int("_REQUIRE_LEVEL");
        BuildTime = row.Int("_BUILD_TIME");
        BuildCostTye = row.Enum("_BUILD_COST_TYPE", EPOINT_TYPE.UNKNOWN);
        BuildCostValue = row.Int("_BUILD_COST_VALUE");
        MaxWeaponModules = ReadModules(row, "_BS_WPS_", m_weaponModules);
        MaxDefenceModules = ReadModules(row, "_BS_DPS_", m_defenceModules);
        MaxSupportModules = ReadModules(row, "_BS_EXS_", m_supportModules);
        // An empty material column is skipped, whereas the first empty module column ends the
        // reading. The number has two digits, as in _BUILD_MAT_01_TYPE.
        for (var i = 1; i <= MAX_BUILD_MATERIALS; i++)
            if (row.String($"_BUILD_MAT_{i:00}_TYPE") is { Length: > 0 } material)
                m_buildMaterials.Add(new CPack(material, (uint)row.Int($"_BUILD_MAT_{i:00}_COUNT")));
        // Uses the Id read above, so it must come after that assignment.
        StatCollection = ShipBaseStatsTable.Instance.Find(Id);
        return true;
    }

    /// <summary>
    /// The empty array for other categories lets callers find no slot instead of having to handle
    /// null.
    /// </summary>
    private ShipModule?[] Modules(ESHIP_MODULE_CATEGORY category) => category switch
    {
        ESHIP_MODULE_CATEGORY.SHIP_MODULE_WEAPON => m_weaponModules,
        ESHIP_MODULE_CATEGORY.SHIP_MODULE_DEFENCE => m_defenceModules,
        ESHIP_MODULE_CATEGORY.SHIP_MODULE_SUPPORT => m_supportModules,
        _ => [],
    };

    /// <summary>Reads the modules up to the first empty column and returns their number. An unknown module counts, but its slot stays empty.</summary>
    private static int ReadModules(Query row, string column, ShipModule?[] modules)
    {
        // With _01 and _03 filled but _02 empty, the result is 1 and the third column is not read.
        for (var i = 0; i < modules.Length; i++)
        {
            if (row.String($"{column}{i + 1:00}") is not { Length: > 0 } id)
                return i;
            // The lookup may give null; the loop still goes on, so later modules keep their own
            // slot numbers.
            modules[i] = ShipModuleTable.Instance.Find(id);
        }
        return modules.Length;
    }
}

public sealed partial class ShipTable : GenericTable<ShipTable, Ship>
{
    public override string KeyField => "_ID";

    /// <summary>The models of a grade; 0 or less stands for all.</summary>
    public List<Ship> GetList(int gradeFilter) =>
        gradeFilter <= 0 ? GetList("_GRADE >= 0") : GetList("_GRADE = ?1", [gradeFilter]);

    /// <summary>The first model of every grade.</summary>
    public List<Ship> GetGradeList() => GetList("_SUB_GRADE = 0");

    /// <summary>
    /// Matches the grade exactly: unlike in GetList, 0 does not stand for all grades.
    /// </summary>
    public List<Ship> GetSubGradeList(int grade) => GetList("_GRADE = ?1", [grade]);

    /// <summary>
    /// Counts through GetList, so 0 or less counts the models of all grades from 0 up. It builds
    /// the list to count it.
    /// </summary>
    public int GetShipCount(int grade) => GetList(grade).Count;
}

/// <summary>
/// Holds the base stats under the ship's id, which Ship.Load uses to look them up.
/// </summary>
public sealed class ShipBaseStatsTable : GenericTable<ShipBaseStatsTable, Stats.Collection>
{
    public override string KeyField => "ID";
}
