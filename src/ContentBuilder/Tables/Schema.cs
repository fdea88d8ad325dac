/*
 * Describes the game's tables and the server's content files in two texts, and turns each text
 * into a dictionary of schemas when the class is initialised. Read goes through a text line by
 * line: an unindented line starts a schema, whose words become columns by way of Expand and
 * ReadColumn, and an indented line becomes a rule of the schema started last, by way of ReadRule.
 * No rows are looked at here: the rules only carry expressions for others to evaluate. Tables,
 * ServerFiles and Find hand out the same shared objects on every call.
 */
using System.Text.RegularExpressions;

namespace OVMod.ContentBuilder.Tables;

/// <param name="Type">TEXT, INTEGER or REAL</param>
/// <param name="Source">The column whose value this one repeats, if any</param>
public sealed record Column(string Name, string Type, bool IsKey, bool IsUnique, string? Source);

/// <summary>A condition for every row of a table, as described at <see cref="Schema.Definition"/>.</summary>
public sealed record Rule(string Kind, string Subject, Expression Value, Expression? When);

/// <summary>
/// The name is the first word of the schema's line, so a server file keeps its extension, as in
/// offers.txt. Columns stand in the order of the definition, with ranges and STATS already
/// expanded. Rules is still empty when Read creates the schema, and grows as the indented lines
/// below it are read.
/// </summary>
public sealed record TableSchema(string Name, List<Column> Columns, List<Rule> Rules);

/// <summary>The game's tables, and the references between them.</summary>
public static partial class Schema
{
    /// <summary>
    /// The columns of each table. A plain name is a text, :i a whole number, and :r a real one. ! marks the key, and * a key
    /// that several rows share. NEW=OLD is a column that repeats another, and STATS stands for a column for each kind of
    /// stat. Rules follow the columns: if a value is not empty, the text, icon, table row, file or asset that it names must exist,
    /// or it must be one of the given words.
    /// </summary>
    private const string Definition = """
        tb_configure _ID! _VALUE
        tb_text _ID! EN KR
        tb_forbidden_name _NAME!
        tb_forbidden_word _WORD!
        tb_article _ID! _TYPE _ICON _NAMETAG
            text {_NAMETAG}
            text ARTICLEDESC_{_ID}
            text {_ID} if _TYPE == 'ASST' or _TYPE == 'TICK'
            row tb_item {_ID} if _TYPE == 'ITEM'
            row tb_character {_ID} if _TYPE == 'CHAR'
            row tb_decal {_ID} if _TYPE == 'DECAL'
            icon COMMON {_ICON} if _TYPE == 'ASST' or _TYPE == 'TICK'
            icon ITEM {_ICON} if _TYPE == 'GACH' or _TYPE == 'PACK'
        tb_buff ID! CATEGORY TYPE ICON FX DURATION:r ABNORMAL_TYPE ABNORMAL_INTENSITY:r NAME_TAG COMMENT_TAG STATS
            icon BUFF {ICON}
            text {NAME_TAG}
            text {COMMENT_TAG}
            asset system {FX}
            text {FX}
        tb_technique IID! ID ICON UPGRADE:i GRADE:i IMPLEMENT COOLTIME:r DIC:r UPGRADE_VALUE:r HIT_NUM:i BUFF TARGET DESC
            icon TECHNIQUE {ICON}
            text SKILL_{ICON}
            text SKILL_{ICON}_DESC
            row tb_buff {BUFF == 'NONE' ? '' : BUFF}
            asset technique {IMPLEMENT}
        tb_stat_lookup ID! VARIATION:i
        tb_character_base_stat ID! STATS UPGRADE_STAT UPGRADE_VALUE:r
        tb_character_upgrade_stat ID! STATS UPGRADE_STAT UPGRADE_VALUE:r
        tb_item_base_stat ID! STATS UPGRADE_STAT UPGRADE_VALUE:r
        tb_upgrade _IID! _ID _STEP:i _PAYMENT_TYPE _PAYMENT:i _PROBABILITY:r _INCENTIVE:r _REFERENCE _MID[1..10] _MA[1..10]:i
            row tb_item {_MID1}
            row tb_item {_MID2}
            row tb_item {_MID3}
            row tb_article {_PAYMENT_TYPE}
        tb_item _ID! _GRADE:i _NAME _SET _ICON _CATEGORY _TYPE _TARGET _PARTS _VOCATION _TENDENCY _TECHNIQUE _IMPLEMENT _DURATION:i _SINGLETON:i _CHARM:i _U_REF _STACKABLE:i _RARITY:i _C_REF _P_REF _DR[1..10] _DP:i _SELL_PRICE:i _OPTIONAL_VALUE_01:r _OPTIONAL_VALUE_02:r
            text {_NAME} if _CATEGORY != 'TECHNIQUE'
            text PROMOTE_DESC_{_TARGET} if _CATEGORY == 'PROMOTE'
            icon {_CATEGORY == 'PROMOTE' and _TYPE != '' ? _TYPE : _CATEGORY} {_ICON}
            row tb_technique.ID {_TECHNIQUE}
            row tb_promotion {_P_REF}
            row tb_disassemble {_DR1}
            row tb_disassemble {_DR2}
            row tb_upgrade {_U_REF == '' ? '' : _U_REF + 0}
            row tb_item_base_stat {_PARTS == '' or _CATEGORY == 'TECHNIQUE' ? '' : _ID + '00'}
            asset {_CATEGORY} {_CATEGORY == 'WEAPON' or _CATEGORY == 'BACKPACK' ? _IMPLEMENT : ''}
        tb_decal _ID! _ICON _IMAGE _COST_TYPE _COST_VALUE:i
            icon DECAL {_ICON}
            row tb_article {_COST_TYPE}
        tb_character _ID! _GROUP _CATEGORY _SUB_CATEGORY _ALIGNMENT_INDEX:i _VOCATION _GRADE:i _E_TARGET _IMPLEMENT _BASE_STAT_REF _ATTRIB_STAT_REF _TENDENCY _DR[1..10] _DP:i _SELL_PRICE:i _P_REF _U_REF _ATTRIBUTE:i _W_REF _CHAR_INDEX:i
            text CHAR_{_IMPLEMENT}
            text CHAR_{_IMPLEMENT}_DESC
            text {_VOCATION}
            icon CHARACTER {_IMPLEMENT}
            row tb_character {_E_TARGET}
            row tb_promotion {_P_REF}
            row tb_item {_W_REF}
            row tb_disassemble {_DR1}
            row tb_disassemble {_DR2}
            row tb_upgrade {_U_REF == '' ? '' : _U_REF + 0}
            row tb_stat_lookup {_ID}
            row tb_character_base_stat {_ID}00
            asset mech {_IMPLEMENT}
        tb_set_stats ID! PARTS_[01..05] STATS
            row tb_character {ID}
            row tb_item {PARTS_01}
            row tb_item {PARTS_02}
            row tb_item {PARTS_03}
        tb_character_skin _ID! _GROUP _INDEX:i _PAYMENT_TYPE _PAYMENT_VALUE:i _COLOR
            text SKIN_{_ID}
            row tb_article {_PAYMENT_TYPE}
        tb_character_skin_stat _ID! STATS
            row tb_character_skin {_ID}
        tb_char_levinfo _LEVEL:i! _GRADE:i _EXP:i _DURABILITY:i
        tb_disassemble _id* _reference _min:i _max:i
            row tb_item {_reference}
        tb_promotion _ID! _PAYMENT_TYPE _PAYMENT:i _PROBABILITY:r _MID[1..10] _MA[1..10]:i _GRADE:i _REQUIRE_LEVEL:i _RUL:i _P_RESULT
            row tb_item {_MID1}
            row tb_item {_MID2}
            row tb_item {_MID3}
            row tb_article {_PAYMENT_TYPE}
        tb_combination _ID! _PAYMENT_TYPE _PAYMENT:i _PROBABILITY:r _MID[1..10] _MA[1..10]:i
            row tb_character {_ID}
            row tb_item {_MID1}
            row tb_item {_MID2}
            row tb_item {_MID3}
            row tb_article {_PAYMENT_TYPE}
        tb_team_buff BUFF* GRADE:i GRADE_COUNT:i VOCATION VOCATION_COUNT:i CHAR_[1..3]
            row tb_buff {BUFF}
            row tb_character {CHAR_1}
            row tb_character {CHAR_2}
            row tb_character {CHAR_3}
        tb_rvr_battlepoints _ID:i! _TYPE _NAME _REALM:i _GRADE:i _CAPTURE_POINT:i _PREFAB _EXPLORE_TIME:r _EXPLORE_EXP:i _EXPLORE_COST:i _EXPLORE_REWARD _WIN_REWARD _LOSE_REWARD _SHIP_WIN_REWARD _SHIP_LOSE_REWARD _BUFF_REFERENCE[1..4] _SLOT_[1..3]_BUFF _SLOT_[1..3]_TYPE _SLOT_[1..3]_MAX:i
            text {_NAME == '' ? 'BATTLEPOINT_' + pad(_ID, 2) : _NAME}
            text {_TYPE == 'PLANET' ? 'BATTLEPOINT_' + pad(_ID, 2) + '_DESC' : ''}
            row tb_rvr_explore_reward {_EXPLORE_REWARD}
            row tb_rvr_battle_reward {_WIN_REWARD}
            row tb_rvr_battle_reward {_LOSE_REWARD}
            row tb_rvr_battle_reward {_SHIP_WIN_REWARD}
            row tb_rvr_battle_reward {_SHIP_LOSE_REWARD}
            row tb_buff {_BUFF_REFERENCE1}
            row tb_buff {_BUFF_REFERENCE2}
            row tb_buff {_SLOT_1_BUFF}
            row tb_buff {_SLOT_2_BUFF}
            row tb_buff {_SLOT_3_BUFF}
            row tb_item {_SLOT_1_TYPE}
            row tb_item {_SLOT_2_TYPE}
            row tb_item {_SLOT_3_TYPE}
            asset planets {_PREFAB}
        tb_rvr_spot _ID! _TITLE _COMMENT
            text {_TITLE}
            text {_COMMENT}
        tb_rvr_map ID:i! col[1..19]:i
        tb_pve_reward _id* _pattern:i _probability:i _article _min:i _max:i
            row tb_article {_article}
        tb_episode ID! CATEGORY
            text {ID}
            text {ID}_DESC
        tb_stage _ID! _ENERGY:i _CATEGORY _EPISODE _SCENE _DIFF:i _ENTER_MSG _END_MSG _START_MSG _DURABILITY:i _NPC_LEVEL:i _NPC_HP:r _NPC_ATK:r _PB_HP:r _PB_ATK:r _SB_HP:r _SB_ATK:r _REQUIRE_LEVEL:i _REQUIRE_STAGE _REWARD_[1..3] _REWARD_EXP:i _REWARD_GOLD:i _EMPHASIS _MIN_GAME_POINTS:i _MAX_GAME_POINTS:i _LIMIT_TIME:i _H_TIME:i _L_TIME:i _MISSION_TITLE _MISSION_DESC
            row tb_episode {_EPISODE}
            row tb_stage {_REQUIRE_STAGE}
            row tb_pve_reward {_REWARD_1}
            row tb_pve_reward {_REWARD_2}
            row tb_pve_reward {_REWARD_3}
            text {_CATEGORY}
            text {_START_MSG}
            text {_MISSION_TITLE}
            text {_MISSION_DESC}
            asset {_EPISODE == '' ? _SCENE : _EPISODE + '/scenes'} {_SCENE}
            asset stages {_CATEGORY == 'PVE' ? _SCENE : ''}
        tb_bthrough _ID! _PLAYER_LEVEL:i _STAGE _CLEAR_COST:i _FCLEAR_REWARD_TYPE _FCLEAR_REWARD_VALUE:i _CLEAR_REWARD_TYPE _CLEAR_REWARD_VALUE:i
            row tb_stage {_STAGE}
            row tb_article {_FCLEAR_REWARD_TYPE}
            row tb_article {_CLEAR_REWARD_TYPE}
        tb_npc ID* DIFF:i LEVEL:i NAME STATS
            text {NAME}
        tb_achievements _ID! _ICON _GAME_CENTER _GOOGLE_PLAY _NOTI _TAG_NAME _TAG_COMMENT _ALIGN:i _REQURIED_STAGE _REQUIRED_[1..2] _CATEGORY _CONDITION _PARAM_[1..5] _POINT:i _REWARD_TYPE _REWARD_VALUE:i _FUNCTION _EXP:i _LEVEL_MIN:i _LEVEL_MAX:i _STEP:i
            text {_TAG_NAME == '' ? 'ACH_NAME_' + _ID : _TAG_NAME}
            text {_TAG_COMMENT == '' ? 'ACH_DESC_' + _ID : _TAG_COMMENT}
            icon ACHIEVEMENTS {_ICON}
            row tb_stage {_REQURIED_STAGE}
            row tb_achievements {_REQUIRED_1}
            row tb_achievements {_REQUIRED_2}
            row tb_article {_REWARD_TYPE}
            one PVE|CHALLENGE|PVP|RVR|HANGAR|INVENTORY|COLLECTION|STORE|FRIENDS|EXPLORER {_FUNCTION}
            one DAILY|WEEKLY|GROWTH|BATTLE|COLLECTION|RVR|PVE|DIARY|PLATFORM {_CATEGORY}
        tb_sur_rank ID! RANK_MIN:i RANK_MAX:i MIN:r MAX:r LEAGUE:i TIER:i ICON SEASON_[1..2]_TYPE SEASON_[1..2]_VALUE:i WEEKLY_[1..2]_TYPE WEEKLY_[1..2]_VALUE:i ACHIEVE_TYPE ACHIEVE_VALUE:i REWARD_1_VALUE:i PCLEAR_TYPE PCLEAR_VALUE:i
            text RANK_TITLE_{ICON}
            icon RANK {ICON}
            row tb_article {SEASON_1_TYPE}
            row tb_article {WEEKLY_1_TYPE}
            row tb_article {SEASON_2_TYPE}
            row tb_article {WEEKLY_2_TYPE}
            row tb_article {ACHIEVE_TYPE}
            row tb_article {PCLEAR_TYPE}
        tb_sur_participation ID! RANK_MIN:i RANK_MAX:i MIN:r MAX:r LEAGUE:i ICON SEASON_[1..2]_TYPE SEASON_[1..2]_VALUE:i WEEKLY_[1..2]_TYPE WEEKLY_[1..2]_VALUE:i
            row tb_article {WEEKLY_1_TYPE}
            row tb_article {SEASON_1_TYPE}
            row tb_article {SEASON_2_TYPE}
            row tb_article {WEEKLY_2_TYPE}
        tb_sur_round ID! SCORE_M:i SCORE_R:i SCORE_B:i TIME_PENALTY_[00..02]:r CONTI_PENALTY_[00..02]:r BONUS_SCORE:r REWARD_[1..3]
            row tb_article {REWARD_1}
            row tb_article {REWARD_2}
            row tb_article {REWARD_3}
        tb_pvp_teamplay_rank ID! RANK_MIN:i RANK_MAX:i MIN:r MAX:r LEAGUE:i TIER:i ICON SEASON_[1..2]_TYPE SEASON_[1..2]_VALUE:i WEEKLY_[1..2]_TYPE WEEKLY_[1..2]_VALUE:i ACHIEVE_TYPE ACHIEVE_VALUE:i WIN_SCORE:i LOSE_SCORE:i DRAW_SCORE:i DEMOTION_PART:i DEMOTION_RATE:r
            text RANK_TITLE_{ICON}
            icon RANK {ICON}
            row tb_article {SEASON_1_TYPE}
            row tb_article {WEEKLY_1_TYPE}
            row tb_article {ACHIEVE_TYPE}
            row tb_article {SEASON_2_TYPE}
            row tb_article {WEEKLY_2_TYPE}
        tb_pvp_teamplay_participation LIKE tb_sur_participation
        tb_pvp_tagmatch_rank LIKE tb_pvp_teamplay_rank
        tb_pvp_tagmatch_participation LIKE tb_sur_participation
        tb_rvr_technology _ID* _ICON _LEVEL:i _DONATION_TYPE _DONATION_COUNT:i _EFFECT _EFFECT_VALUE:r
            text REALMTECH_{_ID}
            text REALMTECH_{_ID}_DESC
            icon RVR {_ICON}
            row tb_item {_DONATION_TYPE}
        tb_daily_reward _ID:i! _TYPE _VALUE:i
            row tb_article {_TYPE}
        tb_rookie_reward LIKE tb_daily_reward
        tb_player_level _LEV:i! _EXP:i _TECH_POINTS:i
        tb_research _ID! _ICON _NAME _STATS _GRADE:i _PLAYER_LEVEL:i _BATTLESHIP_LEVEL:i _MAX_LEVEL:i _COST_TYPE _COST_VALUE_P_LV:r _IMM_COST_TYPE _TIME_P_LV:i _INCREASE_P_LV:r ID=_ID GRADE=_GRADE
            icon RESEARCH {_ICON}
            text {_NAME}
            text {_NAME}_DESC
            text SINGLE_STAT_{_STATS}
            row tb_article {_COST_TYPE}
            row tb_article {_IMM_COST_TYPE}
        tb_battleship_stats ID! STATS UPGRADE_STAT UPGRADE_VALUE:r
            row tb_battleship {ID}
        tb_battleship _ID! _GRADE:i _SUB_GRADE:i _PREFAB _DISTANCE:i _SPEED:i _FUEL:i _LOADAGE_CHAR:i _REQUIRE_LEVEL:i _BUILD_TIME:i _BUILD_COST_TYPE _BUILD_COST_VALUE:i _BS_WPS_[01..03] _BS_DPS_[01..03] _BS_EXS_[01..03] _BUILD_MAT_[01..03]_TYPE _BUILD_MAT_[01..03]_COUNT:i
            text BATTLESHIP_NAME_{_ID}
            text BATTLESHIP_DESC_{_ID}
            text BATTLESHIP_G{_GRADE}
            icon SHIP {_PREFAB}
            row tb_battleship_stats {_ID}
            row tb_battleship_upgrade {_ID}0
            row tb_battleship_modules {_BS_WPS_01}
            row tb_battleship_modules {_BS_WPS_02}
            row tb_battleship_modules {_BS_WPS_03}
            row tb_battleship_modules {_BS_DPS_01}
            row tb_battleship_modules {_BS_DPS_02}
            row tb_battleship_modules {_BS_DPS_03}
            row tb_battleship_modules {_BS_EXS_01}
            row tb_battleship_modules {_BS_EXS_02}
            row tb_battleship_modules {_BS_EXS_03}
            row tb_item {_BUILD_MAT_01_TYPE}
            row tb_item {_BUILD_MAT_02_TYPE}
            row tb_item {_BUILD_MAT_03_TYPE}
            asset battleship {_PREFAB}
            row tb_article {_BUILD_COST_TYPE}
        tb_battleship_modules _ID! _NAME _GRADE:i _ICON _CATEGORY _TYPE _HIT:i _PREFAB
            text {_NAME}
            text {_NAME}_COMMENT
            icon SHIP {_ICON}
            row tb_battleship_module_stats {_ID}
            row tb_battleship_module_upgrade {_ID}1
            asset battleship {_PREFAB}
        tb_battleship_module_stats ID! STATS UPGRADE_STAT UPGRADE_VALUE:r
        tb_battleship_upgrade _IID! _ID _STEP:i _PAYMENT_TYPE _PAYMENT:i _PROBABILITY:r _INCENTIVE:r _REFERENCE _MID[1..10] _MA[1..10]:i _GRADE:i _TIME:i
            row tb_item {_MID1}
            row tb_item {_MID2}
            row tb_article {_PAYMENT_TYPE}
        tb_battleship_upgrade_stat ID! STATS UPGRADE_STAT UPGRADE_VALUE:r
        tb_battleship_module_upgrade LIKE tb_battleship_upgrade
        tb_battleship_module_upgrade_stat ID! STATS UPGRADE_STAT UPGRADE_VALUE:r
        tb_rvr_rank_info ID! RANK_MIN:i RANK_MAX:i MIN:r MAX:r LEAGUE:i TIER:i ICON SEASON_[1..2]_TYPE SEASON_[1..2]_VALUE:i WEEKLY_[1..2]_TYPE WEEKLY_[1..2]_VALUE:i ACHIEVE_TYPE ACHIEVE_VALUE:i _ID=ID _RANK_MIN=RANK_MIN _RANK_MAX=RANK_MAX _EXP_MIN=MIN _EXP_MAX=MAX _LEAGUE=LEAGUE _TIER=TIER
            text RANK_TITLE_{LEAGUE}_T{TIER}
            icon RANK {ICON}
            row tb_article {SEASON_1_TYPE}
            row tb_article {WEEKLY_1_TYPE}
            row tb_article {SEASON_2_TYPE}
            row tb_article {WEEKLY_2_TYPE}
            row tb_article {ACHIEVE_TYPE}
        tb_rvr_participation_reward LIKE tb_sur_participation
        tb_rvr_explore_reward LIKE tb_pve_reward
        tb_rvr_battle_reward LIKE tb_pve_reward
        tb_tutorial _ID! _AUTO _SKIP _SAVE_POSITION _REQUIRED _SCENE _CONDITION _PARAM_1 _PARAM_2 _NEXT
            row tb_tutorial {_REQUIRED}
            row tb_tutorial {_NEXT}
            row tb_stage {_CONDITION == 'STAGE' ? _PARAM_1 : ''}
        tb_tutorial_guide _ID! _SEQUENCE:i _TEXT _ACTION _INDICATOR_TYPE _INDICATOR _PARAM_1 _PARAM_2 _ANCHOR _ENABLE_COVER _MANUAL
            text {_TEXT} if _ACTION == 'GENERAL' or _ACTION == 'EXPLAIN' or _ACTION == 'INDICATOR' or _ACTION == 'TIP_INDICATOR'
            asset uipack {_PARAM_2 == 'MessageBox' ? '' : _PARAM_2}
            asset uipack {_ACTION == 'OPEN_DIALOG' or _ACTION == 'CLOSE_DIALOG' ? _TEXT : ''}
            row tb_battleship {_INDICATOR_TYPE == 'SGW_SHIP' ? _INDICATOR : ''}
        tb_selection _id* _article _count:i
            row tb_article {_article}
        tb_rvr_voyage_result _ID! _TITLE _COMMENT _BUFF _POSITIVE _NEGATIVE
            text {_TITLE}
            text {_COMMENT}
            row tb_buff {_BUFF}
        tb_tile_map ID:i* ROW:i COL_[0..15]:i
        tb_tile_map_info TILE_MAP_ID:i TILE_ID:i PREFAB
            row tb_tile_map.ID {TILE_MAP_ID}
            asset planets {PREFAB}
        tb_siegewar ID:i! NAME SHIP_COUNT:i TILE_MAP_ID:i
            text {NAME}
            row tb_tile_map {TILE_MAP_ID}
        tb_siegewar_point ID:i! SIEGEWAR_ID:i TILE_ID:i GRADE:i TYPE Name REWARD_WIN REWARD_LOSE
            text {Name}
            row tb_siegewar {SIEGEWAR_ID}
            row tb_siegewar_reward {REWARD_WIN}
            row tb_siegewar_reward {REWARD_LOSE}
        tb_siegewar_reward ID* ARTICLE
            row tb_article {ARTICLE}
        tb_siegewar_ranking_reward MIN:i MAX:i TYPE:i AMOUNT:i ARTICLE
            row tb_article {ARTICLE}
        tb_battleship_upgrade_ex ID* UPGRADE:i BUFF
            row tb_battleship {ID}
            row tb_buff {BUFF}
        tb_roulette_event_reward ID:i! TYPE:i MIN_LEVEL:i MAX_LEVEL:i PATTERN:i ARTICLE MIN:i MAX:i
            row tb_article {ARTICLE}
        """;

    /// <summary>
    /// The files of content/server, in the same form. A column of a .json file is a property; where a property lists
    /// names with their amounts, these names are its values.
    /// </summary>
    private const string ServerDefinition = """
        products.txt id! category article count:i price:i currency limit:i period pause:i mark card picture
            one SPECIAL|LIMITED|GOLD|CASH|ENERGY_TICKET|PVP_TICKET|TAG_TICKET|RVR_TICKET|TELEPORT_TICKET|PVP|SURVIVAL|RVR|SIEGEWAR {category}
            row tb_article {article}
            row tb_article {currency == 'FREE' ? '' : currency}
            one day|month|ever {period}
            one large {card}
            text PRODUCT_{id}
            text PRODUCT_{id}_NOTE
            file content/pictures/store/store-{picture}.png
        packages.json id always draws:i from article min:i max:i weight:r
            row tb_article {id}
            row tb_article {article}
        offers.txt article min:i max:i price:i currency level:i chance:i
            row tb_article {article}
            row tb_article {currency}
        coupons.txt code until article amount:i
            row tb_article {article}
        notices.txt text
            text {text}
        chapters.json id exp:i gifts
            row tb_tutorial {id}
            row tb_article {gifts}
        starter.json id like level:i cleared isTaught isNamed teams:i units unit upgrade:i durability:i variant:i exploring:i aboard wears WEAPON CORE BACKPACK SKILL0 SKILL1 ULTIMATE GEAR gear ships items decals points tickets itemInvenSize:i unitInvenSize:i unitCount:i machines itemCount:i mails:i letters text holds missions friends:i requests:i
            row starter.json.id {like}
            row tb_episode {param(cleared, 0)}
            row tb_character {unit}
            row tb_battleship {aboard}
            row tb_item {WEAPON}
            row tb_item {CORE}
            row tb_item {BACKPACK}
            row tb_item {SKILL0}
            row tb_item {SKILL1}
            row tb_item {ULTIMATE}
            row tb_item {gear}
            row tb_battleship {ships}
            row tb_article {items}
            row tb_decal {decals}
            row tb_article {points}
            row tb_article {tickets}
            row tb_character._IMPLEMENT {machines}
            text {text}
            row tb_article {holds}
            row tb_achievements {missions}
        techniques.txt technique! reach:r seconds:r first:r hits:i gap:r speed:r burst:r sure
            row tb_technique.IMPLEMENT {technique}
        voyages.txt event weight:i article min:i max:i toll
            row tb_rvr_voyage_result {event}
            row tb_article {article}
        siege-spoils.txt article! win:i lose:i held:i
            row tb_article {article}
        siege-garrisons.txt grade:i! level:i units:i ship from:i to:i
            row tb_battleship {ship}
        weapons.txt type dash:i speed:r shots:i burst:r strokes
            one M_UNARMED|CLAWS|M_DUAL|M_TWO|M_ONESET|R_ONE|R_DUAL|R_TWO {type}
        clips.txt kind! most:i pause:i
            one ENENGY_TICKET|RESPAWN|ROULETTE0|ROULETTE1|ROULETTE2|RESETACHIEVE|RESETGENERALPRODUCT {kind}
        config.json id
            one service_status|auth_guest|auto|coupon|cheat_code|ad_max_count|ad_id_0|ad_id_1|ad_id_2|ad_id_3|url_google_play_store|url_app_store|url_one_store|url_galaxy_store|web_notice_enable|web_notice_url|web_campaign_enable|web_campaign_url {id}
        neighbours.txt name level:i crew
            row tb_character._IMPLEMENT {crew == '' ? '' : 'unit-' + crew}
        """;

    /// <summary>
    /// Matches a range such as [1..10] inside a column word and captures its two bounds as digits.
    /// Expand needs the length of the first bound as well as its value, because leading zeros
    /// count.
    /// </summary>
    [GeneratedRegex(@"\[(\d+)\.\.(\d+)\]")]
    private static partial Regex Numbers();

    /// <summary>
    /// Built once, when the class is initialised. A mistake in the definition, such as LIKE with a
    /// name that has not been read yet, therefore shows up as a TypeInitializationException where
    /// the class is first used. Callers share these schemas and their lists, so they must not
    /// change them.
    /// </summary>
    public static IReadOnlyDictionary<string, TableSchema> Tables { get; } = Read(Definition);

    /// <summary>
    /// Read separately from the tables, so LIKE in the server's text can only refer to another
    /// server file. Rules may still name game tables, because a rule's subject is kept as text and
    /// not looked up while reading.
    /// </summary>
    public static IReadOnlyDictionary<string, TableSchema> ServerFiles { get; } = Read(ServerDefinition);

    /// <summary>
    /// Looks among the game's tables first, then among the server files, and returns null if
    /// neither has the name. The two sets do not overlap: names in the first begin with tb_, and
    /// those in the second end in .txt or .json. Case matters, since both dictionaries compare
    /// ordinally.
    /// </summary>
    public static TableSchema? Find(string name) => Tables.GetValueOrDefault(name) ?? ServerFiles.GetValueOrDefault(name);

    /// <summary>
    /// Parses one definition in a single pass. Order matters in two ways: rules belong to the
    /// nearest unindented line above them, and a table named after LIKE must already be in the
    /// dictionary. Words are split at single spaces, so a doubled space in a schema's line would
    /// give an empty word, on which ReadColumn fails.
    /// </summary>
    private static Dictionary<string, TableSchema> Read(string definition)
    {
        var tables = new Dictionary<string, TableSchema>(StringComparer.Ordinal);
        // Stays null until the first unindented line, so a definition must begin with a table and
        // not with a rule.
        TableSchema? table = null;
        // The raw string takes its line ends from the source file, so a carriage return may be
        // left after the split. Without the trim it would stick to the last column or rule of each
        // line.
        foreach (var line in definition.Split('\n').Select(line => line.TrimEnd('\r')))
        {
            // Indentation alone tells a rule from a table. The raw string has already lost the
            // indentation of its closing quotes, so table names start at column 0 and rules keep
            // their extra four spaces. An empty line has no first character and would throw here.
            if (line[0] == ' ')
            {
                table!.Rules.Add(ReadRule(line.Trim()));
                continue;
            }
            var words = line.Split(' ');
            // LIKE copies the record but not its lists: tb_rookie_reward has the very same Columns
            // and Rules objects as tb_daily_reward. The rules of the earlier table are complete by
            // then, because they directly follow its line. A rule written below a LIKE line would
            // be added to both tables, so a table that needs a rule of its own must be spelled out
            // in full.
            table = words[1] == "LIKE"
                ? tables[words[2]] with { Name = words[0] }
                : new TableSchema(words[0], ReadColumns(words.Skip(1)), []);
            // The schema is stored before its rules are read; they still reach it, because the
            // dictionary and the local variable refer to the same object. A name that appears
            // twice throws here instead of replacing the first schema.
            tables.Add(table.Name, table);
        }
        return tables;
    }

    /// <summary>
    /// Turns one word of a schema's line into the words of the columns it stands for, with the type
    /// suffix still attached, so that ReadColumn can treat them like words written out by hand. A
    /// word without a range comes back unchanged.
    /// </summary>
    private static IEnumerable<string> Expand(string word)
    {
        // Enum.GetNames sorts by value, so cutting at _MAX keeps the kinds below it. This needs
        // the kinds to be numbered from 0 without gaps or second names; otherwise _MAX would not
        // equal their count. Only the exact word is replaced: _STATS in tb_research is an ordinary
        // text column. Every generated column is a real number.
        if (word == "STATS")
            return Enum.GetNames<Stats.Type>()[..(int)Stats.Type._MAX].Select(kind => kind + ":r");
        // Only the first range of a word is found, so a column name can hold one range at most.
        var range = Numbers().Match(word);
        if (!range.Success)
            return [word];
        // The first bound sets the least number of digits. [01..03] gives the format 00 and so 01,
        // 02, 03, while [1..10] gives the format 0 and so 1 to 10 without padding. Rules must use
        // the same spelling: PARTS_01, but _MID1.
        var format = new string('0', range.Groups[1].Length);
        // Both bounds are included, hence the + 1: _SLOT_[1..3]_MAX:i has 3 - 1 + 1 = 3 columns,
        // _SLOT_1_MAX:i to _SLOT_3_MAX:i. Whatever stands around the brackets is kept. Each word
        // is expanded on its own, so all ten _MID columns come before the first _MA column.
        return Enumerable.Range(0, int.Parse(range.Groups[2].Value) - int.Parse(range.Groups[1].Value) + 1)
            .Select(i => word.Replace(range.Value, (int.Parse(range.Groups[1].Value) + i).ToString(format)));
    }

    /// <summary>
    /// Works in two passes, because a column that repeats another takes its type from it, and that
    /// type is known only once the words have been read. The order of the columns is kept.
    /// </summary>
    private static List<Column> ReadColumns(IEnumerable<string> words)
    {
        List<Column> columns = [.. words.SelectMany(Expand).Select(ReadColumn)];
        // In tb_rvr_rank_info, _EXP_MIN=MIN is first read as TEXT and gets REAL here, since MIN is
        // marked :r. Only the type is taken over: _ID=ID does not become a key, though ID is one.
        // The source must be in the same table, or Find returns null and this throws. It must also
        // be a plain column, as the lookup sees the types of the first pass.
        return columns.ConvertAll(column => column.Source == null
            ? column
            : column with { Type = columns.Find(other => other.Name == column.Source)!.Type });
    }

    /// <summary>
    /// Reads a word of the form name, type suffix, key mark, in that order, or NEW=OLD. The word
    /// must already have passed through Expand.
    /// </summary>
    private static Column ReadColumn(string word)
    {
        // The mark is cut off first, because it follows the type: _LEVEL:i! has to become _LEVEL:i
        // before the suffix can be recognised. For _ID=ID the parts are _ID and ID; without an
        // equals sign there is only one part.
        var parts = word.TrimEnd('!', '*').Split('=');
        // A word without a suffix is a text. That also holds for NEW=OLD, where TEXT is only
        // provisional until ReadColumns puts in the type of the source.
        var type = parts[0].EndsWith(":i") ? "INTEGER" : parts[0].EndsWith(":r") ? "REAL" : "TEXT";
        // Both marks make a key, but only ! makes it unique: _id* in tb_disassemble lets several
        // rows share an id. The marks are taken from the whole word, since the parts have lost
        // them. The last argument is null for a column that repeats no other.
        return new Column(parts[0].Split(':')[0], type, word[^1] is '!' or '*', word[^1] == '!', parts.ElementAtOrDefault(1));
    }

    /// <summary>
    /// Splits a rule into its kind, an optional subject, the value and an optional condition. The
    /// line must be trimmed already, as the kind is whatever stands before the first space. Kinds
    /// are not checked here, so a misspelled one gets through as it is.
    /// </summary>
    private static Rule ReadRule(string line)
    {
        var kind = line[..line.IndexOf(' ')];
        var rest = line[(kind.Length + 1)..];
        Expression? when = null;
        // A condition is recognised only right after a closing brace, so a value that has one must
        // end in an expression. With {_ID} if _TYPE == 'ASST' the brace is at 4: the condition
        // starts at 4 + 5 = 9, behind the five characters of the separator, and the value keeps
        // its first 4 + 1 = 5 characters. After a literal ending such as _DESC, the condition
        // would stay part of the value.
        if (rest.LastIndexOf("} if ") is var at and > 0)
        {
            when = ExpressionReader.Read(rest[(at + 5)..]);
            rest = rest[..(at + 1)];
        }
        var subject = "";
        // Text and file rules have nothing but a value, so their subject stays empty. Any other
        // kind must have a subject, followed by one space and the value.
        if (kind is not ("text" or "file"))
        {
            // A plain subject ends at the first space: tb_item {_MID1} gives tb_item. One in
            // braces may contain spaces itself, as in the icon rule of tb_item, which picks _TYPE
            // or _CATEGORY, so it ends at its first closing brace. For this reason a subject's
            // expression cannot contain a closing brace of its own.
            var blank = rest[0] == '{' ? rest.IndexOf('}') + 1 : rest.IndexOf(' ');
            // The subject stays raw text, with its braces if it has them. It may be a table, a
            // table with a column such as tb_technique.ID, or a list of words separated by bars,
            // depending on the kind.
            subject = rest[..blank];
            rest = rest[(blank + 1)..];
        }
        // The value goes to ReadText because it can mix literal text with expressions in braces,
        // as in SKILL_{ICON}_DESC. The condition went to Read, as it is a bare expression without
        // braces. A null condition means that the rule has none.
        return new Rule(kind, subject, ExpressionReader.ReadText(rest), when);
    }
}
