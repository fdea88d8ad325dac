/*
 * Describes the modules that fit into ship slots. ShipModule.Load translates the category text
 * into the enum that Ship uses to choose a slot array, and fetches the base stats by module id.
 * Display texts are not read from the row but looked up in TextTable when asked for.
 */
namespace OVMod.Data;

/// <summary>
/// The member names are part of text keys: BEAM leads to SHIP_MODULE_TYPE_BEAM, so renaming a
/// member changes the key that TypeText looks up.
/// </summary>
public enum ShipModuleType
{
    KINETIC,
    BEAM,
    MISSILE,
    REPAIR,
    BUFF,
    DEBUFF,
    _UNKNOWN,
}

/// <summary>A part for a slot of a battleship: a weapon, a defence or a support module.</summary>
public sealed class ShipModule : Row
{
    /// <summary>
    /// A text key and not the name itself; with _COMMENT appended it is the key of the description.
    /// </summary>
    private string m_nameTag = "";
    private string? m_storedName;
    private string? m_storedComment;

    public override string? Key => Id;

    public string Id { get; private set; } = "";
    public int Grade { get; private set; }
    public string Icon { get; private set; } = "";
    public ESHIP_MODULE_CATEGORY Category { get; private set; }
    /// <summary>
    /// Set explicitly because the default value of the enum is its first member, KINETIC.
    /// </summary>
    public ShipModuleType Type { get; private set; } = ShipModuleType._UNKNOWN;
    /// <summary>Into how many hits a weapon divides its power.</summary>
    public int Hit { get; private set; }
    public string Prefab { get; private set; } = "";
    public Stats.Collection? StatCollection { get; private set; }

    public string Name => m_storedName ??= TextTable.Localization(m_nameTag);
    public string Comment => m_storedComment ??= TextTable.Localization(m_nameTag + "_COMMENT");
    /// <summary>
    /// Looked up at each access, unlike Name and Comment, which keep their first result.
    /// </summary>
    public string CategoryText => TextTable.Localization(Category.ToString());
    public string TypeText => TextTable.Localization("SHIP_MODULE_TYPE_" + Type);

    public override bool Load(Query row)
    {
        // Read first, since the exception below names the module and the stats are looked up by
        // this id.
        Id = row.String("_ID");
        m_nameTag = row.String("_NAME");
        Grade = row.Int("_GRADE");
        Icon = row.String("_ICON");
        // The match is exact, including case. Any other text, even an empty one, throws, while an
        // unknown _TYPE falls back to _UNKNOWN.
        Category = row.String("_CATEGORY") switch
        {
            "WEAPON" => ESHIP_MODULE_CATEGORY.SHIP_MODULE_WEAPON,
            "DEFENCE" => ESHIP_MODULE_CATEGORY.SHIP_MODULE_DEFENCE,
            "SUPPORT" => ESHIP_MODULE_CATEGORY.SHIP_MODULE_SUPPORT,
            var category => throw new InvalidDataException($"Module {Id}: there is no category {category}"),
        };
        Type = row.Enum("_TYPE", ShipModuleType._UNKNOWN);
        Hit = row.Int("_HIT");
        Prefab = row.String("_PREFAB");
        StatCollection = ShipModuleBaseStatsTable.Instance.Find(Id);
        return true;
    }
}

public sealed class ShipModuleTable : GenericTable<ShipModuleTable, ShipModule>
{
    public override string KeyField => "_ID";
}

/// <summary>
/// Holds the base stats under the module's id, which ShipModule.Load uses to look them up.
/// </summary>
public sealed class ShipModuleBaseStatsTable : GenericTable<ShipModuleBaseStatsTable, Stats.Collection>
{
    public override string KeyField => "ID";
}
