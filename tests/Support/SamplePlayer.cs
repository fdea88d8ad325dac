/*
 * Provides a small, fixed world for tests of player logic: table rows as text, and a login packet
 * that refers to them by id. SignIn loads the rows, resets the play records and feeds the packet
 * to PlayerManager, which then holds the player. The small builders make single records for Info
 * or for a test's own packet. Ids have to agree between the two halves: unit 11 names FIGHTER,
 * which is a row of tb_character.
 */
using Common;
using OVMod.Instance;
using PacketDataDef;

namespace OVMod.Tests.Support;

/// <summary>A few table rows, and a signed-in player with three units, items, a ship and two teams.</summary>
public static class SamplePlayer
{
    /// <summary>
    /// SmallDatabase.Load splits this text at line breaks and spaces, so a cell can't hold a space,
    /// and a row needs as many cells as its header has columns. Quotes decide the type: "100103" is
    /// stored as text, while 100 is an integer and 100.0 a real number. The loader creates the
    /// tables that are missing here without rows.
    /// </summary>
    public const string Tables = """
        tb_configure: _ID _VALUE
        MAX_TEAM "3"
        MAX_TEAM_MEMBER "3"
        TEAM_UNLOCK_LEVEL_0 "0"
        DURABILITY_CHARGING_PER_SECOND "0.5"
        CHARACTER_MAINTENANCE_TIME "30"
        CAHRACTER_RECOVERTY_TIME "10"
        CHARACTER_RECOVERY_HP "0.5"
        BATTLESHIP_IMM_BUILD_COST_PER_MIN "3"
        BATTLESHIP_IMM_UPGRADE_COST_PER_MIN "4"
        BATTLESHIP_MODLUE_UPGRADE_COST_PER_MIN "5"
        SYSTEM_UNLOCK_PVP_TEAM "100103"
        tb_char_levinfo: _GRADE _LEVEL _EXP _DURABILITY
        1 1 100 100
        1 2 200 110
        1 3 400 120
        2 4 800 130
        2 5 1600 140
        tb_character: _ID _VOCATION _GRADE _IMPLEMENT _E_TARGET _U_REF _SELL_PRICE _CHAR_INDEX _ATTRIBUTE _W_REF
        FIGHTER INFIGHTER 2 ROBOT01 KNIGHT UF 100 1 0 -
        KNIGHT INFIGHTER 3 ROBOT02 - UK 200 1 0 -
        SHOOTER SHOOTER 2 GUNNER01 - UF 50 1 0 -
        LONER DEFENDER 1 LONER01 - - 10 1 3 SWORD
        tb_stat_lookup: ID VARIATION
        FIGHTER 3
        SWORD 0
        KNIGHT 0
        tb_character_base_stat: ID MLI ROMLI DMB RODMB AM SCD DUR_SPEED CCD EXI
        FIGHTER01 1000.0 100.0 100.0 10.0 50.0 0.1 0.2 0.25 0.5
        SHOOTER00 500.0 - 80.0 - 20.0 - - - -
        KNIGHT07 2000.0 - - - - - - - -
        tb_character_upgrade_stat: ID DMB
        UFS01 30.0
        tb_item: _ID _CATEGORY _TYPE _PARTS _VOCATION _TECHNIQUE _STACKABLE _U_REF _GRADE _SET
        SWORD WEAPON M_DUAL WEAPON INFIGHTER|DEFENDER - 0 US 1 -
        CORE1 CORE - CORE COMMON - 0 - 1 -
        PACK1 BACKPACK - BACKPACK - - 0 - 1 -
        BLAST TECHNIQUE - TECHNIQUE - TBLAST 0 - 1 BLASTS
        HELM GEAR KRYPT GEAR_0 - - 0 - 1 -
        ORE PROMOTE - - - - 1 - 1 -
        tb_item_base_stat: ID DMB MLI SCD UPGRADE_STAT UPGRADE_VALUE
        SWORD02 200.0 - - DMB 0.1
        CORE100 - 300.0 0.1 - -
        tb_set_stats: ID PARTS_01 PARTS_02 PARTS_03 AM
        FIGHTER PACK1 SWORD CORE1 25.0
        tb_technique: ID IID UPGRADE COOLTIME TARGET
        TBLAST TBLAST0 0 10.0 ENEMY
        tb_upgrade: _ID _IID
        A UF0
        A UF1
        A US0
        tb_team_buff: GRADE GRADE_COUNT VOCATION VOCATION_COUNT CHAR_1 CHAR_2 CHAR_3 BUFF
        2 2 - 0 - - - TWO
        0 0 INFIGHTER 3 - - - THREE
        0 0 - 0 SHOOTER FIGHTER - PAIR
        tb_buff: ID CATEGORY DURATION DIC
        TWO SYSTEM -1.0 0.06
        PAIR SYSTEM -1.0 0.24
        tb_battleship: _ID _GRADE _BS_WPS_01 _BS_DPS_01 _BUILD_COST_TYPE
        BS1 1 M1 M2 GAME_POINTS
        tb_battleship_stats: ID MLI
        BS1 5000.0
        tb_battleship_upgrade_stat: ID MLI
        BS11 500.0
        tb_battleship_modules: _ID _CATEGORY _TYPE
        M1 WEAPON BEAM
        M2 DEFENCE REPAIR
        tb_stage: _ID _CATEGORY _EPISODE _DIFF _REQUIRE_STAGE
        "100101" PVE EP1 0 "0"
        "100102" PVE EP1 0 "100101"
        """;

    public static LocalPlayer SignIn()
    {
        // The tables come first because the packet holds only reference ids, which mean nothing
        // without their rows. Tables, records and player are reached through static members and
        // outlast a test, so each call sets up all three again.
        SmallDatabase.Load(Tables);
        PlayRecordManager.Reset();
        PlayerManager.Initialize(Info());
        return PlayerManager.LocalPlayer!;
    }

    /// <summary>
    /// Builds a new packet on each call, with times relative to that moment. Some entries do not
    /// fit the tables: LONER has level 9 although the levels of its grade 1 end at 3, and team 9
    /// exceeds the MAX_TEAM of 3. All three units wear item 1, though SWORD lists INFIGHTER and
    /// DEFENDER and unit 12 is a SHOOTER. Check the tests that count units, teams or equipment
    /// before changing these.
    /// </summary>
    public static SPlayerInfo Info() => new()
    {
        PlayerId = "7",
        Name = "Ada",
        Icon = "ROBOT01",
        Lev = 5,
        Exp = 50,
        ItemInvenSize = 20,
        UnitInvenSize = 10,
        ShipRefId = "BS1",
        PveArrival = "100102",
        ShipBuildRefId = "",
        ShipBuildTime = "",
        TutorialChapterRefId = "",
        PointInfo = [Point(EPOINT_TYPE.GAME_POINTS, 300), Point(EPOINT_TYPE.CASH_POINTS, 100), Point(EPOINT_TYPE.EVENT_POINTS, 20)],
        TicketInfo = [new TICKET_INFO { Type = (uint)ETICKET_TYPE.ENERGY_TICKET, Point = 5, MaxPoint = 10, FillingRate = 600, UpdateTime = Ago(0) }],
        ItemInfo =
        [
            Item("1", "SWORD", 1, 3, 2), Item("2", "CORE1"), Item("3", "PACK1"), Item("4", "BLAST"), Item("5", "ORE", 6),
        ],
        UnitInfo =
        [
            Unit("11", "FIGHTER", 3, 400, ("WEAPON", "1"), ("CORE", "2"), ("BACKPACK", "3"), ("SKILL0", "4")),
            Unit("12", "SHOOTER", 1, 0, ("WEAPON", "1")),
            Unit("13", "LONER", 9, 9, ("WEAPON", "1")),
        ],
        BattleShipInfo = [Ship("BS1")],
        TeamInfo = [Team(0, "11", "12", "0"), Team(1, "0", "0", "0"), Team(9, "13", "0", "0")],
    };

    /// <summary>
    /// The sign is turned round, so a positive number lies in the past: Ago(60) asks AfterSeconds
    /// for -60, a minute before now.
    /// </summary>
    public static string Ago(double seconds) => UCTime.ToString(UCTime.AfterSeconds(-seconds));

    public static POINT_INFO Point(EPOINT_TYPE type, uint value) => new() { Type = (uint)type, Value = value };

    /// <summary>
    /// Amount, upgrade and key follow in that order: Item("1", "SWORD", 1, 3, 2) is one sword with
    /// upgrade 3 and base stat key 2.
    /// </summary>
    public static ITEM_INFO Item(string id, string refId, uint amount = 1, uint upgrade = 0, uint key = 0) =>
        new() { Idx = id, ItemRefId = refId, Amount = amount, Upgrade = upgrade, UpgradeRefId = "", BaseStatKey = key };

    /// <summary>
    /// Only FIGHTER gets a base stat key and an upgrade; other reference ids leave both at 0.
    /// EquipInfoNum comes from the same array as EquipInfo, so count and list agree: four for unit
    /// 11, one for unit 12.
    /// </summary>
    public static SUnitInfo Unit(string id, string refId, uint level, uint exp, params (string Slot, string Item)[] worn) => new()
    {
        UnitInfo = new UNIT_INFO
        {
            Idx = id,
            UnitRefId = refId,
            Lev = level,
            Exp = exp,
            BaseStatKey = refId == "FIGHTER" ? 7u : 0,
            Upgrade = refId == "FIGHTER" ? 1u : 0,
            UpgradeRefId = refId == "FIGHTER" ? "UFS" : "",
            DurValue = 50,
            DurUpdatedTime = Ago(60),
            DecalRefId = "",
            SkinRef = "",
            ShipRef = "",
            ExploreCompletionTime = "",
            GearBody = (uint)GearType.Krypt,
            EquipInfoNum = (ushort)worn.Length,
        },
        EquipInfo = [.. worn.Select(equip => new EQUIP_INFO { Slot = equip.Slot, EquipId = equip.Item })],
    };

    public static TEAM_INFO Team(uint id, string first, string second, string third) =>
        new() { TeamId = id, szName = "Team " + id, UnitId_Dock1 = first, UnitId_Dock2 = second, UnitId_Dock3 = third };

    public static BATTLESHIP_INFO Ship(string refId) =>
        new() { RefId = refId, DurUpdatedTime = "", UpgradeCompletionTime = "", UpModCompletionTime = "" };
}
