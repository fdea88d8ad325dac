/*
 * Holds a table of keys and texts read from the database and hands the values out as texts,
 * numbers or colours. The typed getters look the row up through GetValue and parse its text at
 * each call, falling back to the caller's default. The durability values are the exception: they
 * are parsed once and kept until Clear. The scrolling notices do not come from the table but are
 * set through RegisterScrollNotice, which tells listeners over the bus.
 */
using System.Globalization;
using OVMod.Data;

namespace OVMod;

/// <summary>
/// Both columns stay text. Nothing is checked while loading, so a malformed number shows only when
/// a getter of Configure tries to parse it and returns the default.
/// </summary>
public sealed class Element : Row
{
    private string m_key = "";

    public override string? Key => m_key;

    public string Value { get; private set; } = "";

    public override bool Load(Query row)
    {
        m_key = row.String("_ID");
        Value = row.String("_VALUE");
        return true;
    }
}

/// <summary>The game's tunable numbers by key, its fixed names, the last played mode and the scrolling notices.</summary>
public sealed class Configure : GenericTable<Configure, Element>
{
    public const int MIN_ID_LENGTH = 3;
    public const int MAX_ID_LENGTH = 64;
    public const int MIN_PASSWORD_LENGTH = 4;
    public const int MAX_PASSWORD_LENGTH = 10;
    public const int MIN_NAME_LENGTH = 4;
    public const int MAX_NAME_LENGTH = 16;

    public const int MAX_MAIL_CLAIM = 20;
    public const int SOCIAL_GIFT_COOL_TIME = 86400;
    public const int MAX_CHARACTER = 50;
    public const int MAX_MAIN_WEAPON = 20;
    public const int MAX_ITEMS = 20;
    public const int MAX_PILOT = 10;
    public const int PVP_RESET_TIME_COST = 50;

    public const string SLOT_WEAPON = "WEAPON";
    public const string SLOT_BACKPACK = "BACKPACK";
    public const string SLOT_CORE = "CORE";
    public const string SLOT_TECHNIQUE_1 = "SKILL0";
    public const string SLOT_TECHNIQUE_2 = "SKILL1";
    public const string SLOT_ULTIMATE = "ULTIMATE";

    public const string GAME_POINTS = "GAME_POINTS";
    public const string CASH_POINTS = "CASH_POINTS";
    public const string EVENT_POINTS = "EVENT_POINTS";
    public const string FRIENDSHIP_POINTS = "FRIENDSHIP_POINTS";
    public const string ENERGY_POINTS = "ENERGY_POINTS";
    public const string PVP_POINTS = "PVP_POINTS";
    public const string SUR_POINTS = "SUR_POINTS";
    public const string EXP_POINTS = "EXP_POINTS";
    public const string RVR_POINRS = "RVR_POINTS";

    public const string CONSUMABLE_TICKET = "TICKET";
    public const string CONSUMABLE_ASSET = "ASST";

    /// <summary>
    /// The item kinds for weapon, backpack and core have the same text as their slots, but
    /// techniques do not: the kind is TECHNIQUE while the slots are SKILL0 and SKILL1. A slot can
    /// therefore not be taken from the kind alone.
    /// </summary>
    public const string ITEM_WEAPON = "WEAPON";
    public const string ITEM_BACKPACK = "BACKPACK";
    public const string ITEM_TECHNIQUE = "TECHNIQUE";
    public const string ITEM_CORE = "CORE";
    public const string ITEM_GEAR = "GEAR";
    public const string ITEM_PROMOTE = "PROMOTE";
    public const string ITEM_COMPONENT = "COMPONENT";
    public const string ITEM_CONSUMABLE = "CONSUMABLE";

    public const string ITEM_GEAR_KRYPT = "KRYPT";
    public const string ITEM_GEAR_PRODIA = "PRODIA";
    public const string ITEM_GEAR_KAIRON = "KAIRON";
    public const string ITEM_GEAR_TASTEN = "TASTEN";
    public const string ITEM_GEAR_PADANIUM = "PADANIUM";

    private readonly List<string> m_scrollNoticeList = [];
    /// <summary>
    /// Durability values already parsed, by key. A missing or unreadable key is stored as 0 too, so
    /// its lookup, and the warning for a missing key, does not repeat until Clear.
    /// </summary>
    private readonly Dictionary<string, float> m_durability = [];

    /// <summary>The category of the stage entered last; the lobby reopens that mode's page.</summary>
    public static string? LastPlayMode { get; set; }

    public override string KeyField => "_ID";

    public IReadOnlyList<string> ScrollNotices => m_scrollNoticeList;

    public float DurChargingPerSecond => GetDurability("DURABILITY_CHARGING_PER_SECOND");
    public float DurDecArmorFactor => GetDurability("DURABILITY_DECREASE_ARMOR_FACTOR");
    public float DurDecArmorValue => GetDurability("DURABILITY_DECREASE_ARMOR_VALUE");
    public float DurDecAttackFactor => GetDurability("DURABILITY_DECREASE_ATTACK_FACTOR");
    public float DurDecAttackValue => GetDurability("DURABILITY_DECREASE_ATTACK_VALUE");
    public float DurDecLifeFactor => GetDurability("DURABILITY_DECREASE_LIFE_FACTOR");
    public float DurDecLifeValue => GetDurability("DURABILITY_DECREASE_LIFE_VALUE");

    /// <summary>
    /// These tests compare the exact text, with upper and lower case distinct; null matches none of
    /// them.
    /// </summary>
    public static bool IS_GAME_POINTS(string? kind) => kind == GAME_POINTS;
    public static bool IS_CASH_POINTS(string? kind) => kind == CASH_POINTS;
    public static bool IS_EVENT_POINTS(string? kind) => kind == EVENT_POINTS;
    public static bool IS_FRIENDSHIP_POINTS(string? kind) => kind == FRIENDSHIP_POINTS;
    public static bool IS_ENERGY_POINTS(string? kind) => kind == ENERGY_POINTS;
    public static bool IS_PVP_POINTS(string? kind) => kind == PVP_POINTS;
    public static bool IS_SUR_POINTS(string? kind) => kind == SUR_POINTS;
    public static bool IS_EXP_POINTS(string? kind) => kind == EXP_POINTS;
    public static bool IS_RVR_POINRS(string? kind) => kind == RVR_POINRS;

    public override bool LoadFromSQL() => LoadAll();

    public override void Clear()
    {
        LastPlayMode = null;
        // The parsed values must go together with the rows, or the durability properties would
        // keep answering from the old table after a reload.
        m_durability.Clear();
        Stats.Controller.ForgetFactors();
        base.Clear();
    }

    /// <summary>
    /// Asks the table directly, so testing for an absent key logs no warning, unlike the getters.
    /// </summary>
    public bool IsValid(string key) => Find(key) is not null;

    /// <summary>
    /// The default stands in only for a missing key; a row with an empty value gives the empty
    /// text.
    /// </summary>
    public string GetString(string key, string defValue) => GetValue(key) ?? defValue;

    /// <summary>
    /// The default covers a missing key, a text that is no whole number and one outside the range
    /// of int: "12" gives 12, while "12.5" gives defValue.
    /// </summary>
    public int GetInteger(string key, int defValue) =>
        int.TryParse(GetValue(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : defValue;

    /// <summary>
    /// Reads with the invariant culture, so "1.5" means one and a half whatever the device's
    /// language. Separators between thousands are not accepted: "1,000" gives defValue.
    /// </summary>
    public float GetSingle(string key, float defValue) =>
        float.TryParse(GetValue(key), NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : defValue;

    public double GetDouble(string key, double defValue) =>
        double.TryParse(GetValue(key), NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : defValue;

    /// <summary>The number as it is shown, with separators between the thousands.</summary>
    public string GetNumber(string key, string defValue) =>
        int.TryParse(GetValue(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value)
            ? Utils.Format("{0:n0}", value)
            : defValue;

    /// <summary>A colour written as "red,green,blue" or with alpha, 0 to 255; white without one.</summary>
    public Color GetColor(string key)
    {
        // Starts as opaque white, and each part that parses replaces its own channel: "255,51,0"
        // becomes 1, 0.2, 0 with alpha 1. An unreadable part leaves its channel at 1, parts after
        // the fourth are ignored, and values above 255 are capped at 1.
        Span<float> color = [1, 1, 1, 1];
        var parts = GetValue(key)?.Split(',') ?? [];
        for (var i = 0; i < int.Min(parts.Length, 4); i++)
            if (float.TryParse(parts[i], NumberStyles.Float, CultureInfo.InvariantCulture, out var part))
                color[i] = float.Min(1, part / 255);
        return new Color(color[0], color[1], color[2], color[3]);
    }

    /// <summary>
    /// The limit's key is built from the kind: GAME_POINTS is looked up as MAX_GAME_POINTS. A
    /// result of 0 can also mean that the table has no such row.
    /// </summary>
    public int MaxPoints(string kind) => GetInteger("MAX_" + kind, 0);

    /// <summary>
    /// An item without a Reference, or with a grade outside 1 to 5, costs 0.
    /// </summary>
    public static int CostToGearSynthesis(Instance.Item item) => item.Reference?.Grade switch
    {
        1 => 1000,
        2 => 2000,
        3 => 4000,
        4 => 7000,
        5 => 10000,
        _ => 0,
    };

    /// <summary>Returns 0, because repairs are free.</summary>
    public static int CalculateRepairCost(Instance.Character unit) => 0;

    /// <summary>Replaces the scrolling notices and announces the change on the bus.</summary>
    public void RegisterScrollNotice(IEnumerable<string> list)
    {
        // The list is emptied before the argument is read, so the argument must not be
        // ScrollNotices itself or a lazy query over it.
        m_scrollNoticeList.Clear();
        m_scrollNoticeList.AddRange(list);
        // Sent last, so that a receiver reading ScrollNotices finds the new texts.
        Bus.Send(Message.SYSTEM_UPDATE_NOTICE);
    }

    /// <summary>
    /// Returns null for a missing key, which the parsing getters treat like an unreadable number.
    /// The warning comes at every call, even when the caller's default is a normal outcome.
    /// </summary>
    private string? GetValue(string key)
    {
        if (Find(key) is { } element)
            return element.Value;
        Logger.Warning("Invalid configure key - " + key);
        return null;
    }

    private float GetDurability(string key)
    {
        if (!m_durability.TryGetValue(key, out var value))
            m_durability.Add(key, value = GetSingle(key, 0));
        return value;
    }
}
