/// <summary>
/// The keys of the message bus. A key's text is its name, with one exception.
/// </summary>
public static class Message
{
    /// <summary>
    /// Being constants, these texts are copied into the calling code at compile time, so after a
    /// changed text each assembly that uses it has to be rebuilt. They can also serve as case
    /// labels, which holds only while no two keys in one switch share a text.
    /// </summary>
    public const string DEVICE_INITIALIZED = "DEVICE_INITIALIZED";
    public const string SYSTEM_PLAY_PAUSE = "SYSTEM_PLAY_PAUSE";
    public const string SYSTEM_LOAD_SCENE = "SYSTEM_LOAD_SCENE";
    public const string SYSTEM_UPDATE_FUNCTIONS = "SYSTEM_UPDATE_FUNCTIONS";
    public const string SYSTEM_UPDATE_NOTICE = "SYSTEM_UPDATE_NOTICE";

    /// <summary>Midnight has passed on the game's clock. Daily limits start again.</summary>
    public const string SYSTEM_NEW_DAY = "SYSTEM_NEW_DAY";
    public const string UPDATE_GRAPHIC_LEVEL = "UPDATE_GRAPHIC_LEVEL";
    public const string EXIT_FROM_CURRENT_SCENE = "EXIT_FROM_CURRENT_SCENE";
    public const string UI_DIALOG_OPENED = "UI_DIALOG_OPENED";
    /// <summary>
    /// The OV_MESSAGE_ prefix belongs to the text and stands on only some of the keys, so a key
    /// written as a plain string needs it exactly where the name has it.
    /// </summary>
    public const string OV_MESSAGE_OPEN_OPTION_DIALOG = "OV_MESSAGE_OPEN_OPTION_DIALOG";
    public const string UPDATE_PLAYER_LEVEL = "UPDATE_PLAYER_LEVEL";
    public const string RESEARCH_START = "RESEARCH_START";
    public const string RESEARCH_LEVEL_UPDATE = "RESEARCH_LEVEL_UPDATE";
    /// <summary>
    /// LOCALPLAYER is one word here and in OV_MESSAGE_UPDATE_LOCALPLAYER_EQUIPMENTS, but
    /// LOCAL_PLAYER_CHARACTER_DIE splits it; a text search for one form misses the other.
    /// </summary>
    public const string UPDATE_LOCALPLAYER_CAPACITY = "UPDATE_LOCALPLAYER_CAPACITY";
    public const string UPDATE_ASSETS = "UPDATE_ASSETS";
    public const string UPDATE_ITEM_LIST = "UPDATE_ITEM_LIST";
    public const string UPDATE_ITEM_STATUS = "UPDATE_ITEM_STATUS";
    /// <summary>
    /// A different key from UPDATE_CHARACTER_EQUIPMENTS: the two texts are not equal, so code that
    /// means both has to name both.
    /// </summary>
    public const string OV_MESSAGE_UPDATE_LOCALPLAYER_EQUIPMENTS = "OV_MESSAGE_UPDATE_LOCALPLAYER_EQUIPMENTS";
    public const string UPDATE_CHARACTER_LIST = "UPDATE_CHARACTER_LIST";
    public const string UPDATE_SLOT_CAPACITY = "UPDATE_SLOT_CAPACITY";
    public const string UPDATE_EVENT_LIST = "UPDATE_EVENT_LIST";
    public const string UPDATE_CHARACTER_EQUIPMENTS = "UPDATE_CHARACTER_EQUIPMENTS";
    public const string OV_MESSAGE_UPDATE_CHARACTER_LEVEL = "OV_MESSAGE_UPDATE_CHARACTER_LEVEL";
    public const string CHARACTER_CHANGE_NOTICE = "CHARACTER_CHANGE_NOTICE";
    public const string CHARACTER_UPDATE_GEAR_SLOTS = "CHARACTER_UPDATE_GEAR_SLOTS";
    public const string UPDATE_CHARACTER_STATUS = "UPDATE_CHARACTER_STATUS";
    /// <summary>
    /// Name and text share the spelling REFERECNE. Code that uses the constant follows any change
    /// by itself, while a literal copy of the text would have to change with it.
    /// </summary>
    public const string UPDATE_CHARACTER_REFERECNE = "UPDATE_CHARACTER_REFERECNE";
    public const string UPDATE_CHARACTER_COLLECTION = "UPDATE_CHARACTER_COLLECTION";
    public const string UPDATE_CHARACTER_SKIN = "UPDATE_CHARACTER_SKIN";
    public const string RVR_UPDATE_RANK = "RVR_UPDATE_RANK";
    public const string UPDATE_REALM_TECHNOLOGY = "UPDATE_REALM_TECHNOLOGY";
    public const string FOCUS_TO_BATTLE_POINT = "FOCUS_TO_BATTLE_POINT";
    /// <summary>
    /// Not equal to RVR_UPDATE_BATTLE_POINT_STATUS, although that text ends with this one. Compare
    /// whole keys, since a test on the ending would take one for the other.
    /// </summary>
    public const string UPDATE_BATTLE_POINT_STATUS = "UPDATE_BATTLE_POINT_STATUS";
    public const string RVR_UPDATE_SPOT_LIST = "RVR_UPDATE_SPOT_LIST";
    public const string RVR_SHIP_INVOKED_BUFF_MODULE = "RVR_SHIP_INVOKED_BUFF_MODULE";
    /// <summary>
    /// The text ends in SKIL, with one L, just as the name does; a literal has to match that.
    /// </summary>
    public const string PREVIEW_SKIL = "PREVIEW_SKIL";
    public const string VIEW_SPECIFY_PLAYER = "VIEW_SPECIFY_PLAYER";
    public const string OV_MESSAGE_UPDATE_CHARACTER_INSTANCE = "OV_MESSAGE_UPDATE_CHARACTER_INSTANCE";
    public const string UPDATE_CHARACTER_FORMATION = "UPDATE_CHARACTER_FORMATION";
    public const string UPDATE_REPRESENT_IMAGE = "UPDATE_REPRESENT_IMAGE";
    public const string UPDATE_PREPARED_CHARACTER = "UPDATE_PREPARED_CHARACTER";
    public const string CLEAR_PREPARED_CHARACTER = "CLEAR_PREPARED_CHARACTER";
    public const string STORE_UPDATE_PRODUCT_INFO = "STORE_UPDATE_PRODUCT_INFO";
    public const string UPDATE_LIMIT_PRODUCT = "UPDATE_LIMIT_PRODUCT";
    public const string UPDATE_ITEM_DECAL = "UPDATE_ITEM_DECAL";
    public const string UPDATE_REQUESTED_FRIENDS = "UPDATE_REQUESTED_FRIENDS";
    public const string UPDATE_NEW_INSTANCE_MARK = "UPDATE_NEW_INSTANCE_MARK";
    /// <summary>
    /// Sleeping and waking are two separate keys, so the direction lies in the key itself and
    /// swapping them reverses the meaning.
    /// </summary>
    public const string OV_MESSAGE_SLEEP_ALL_ACTORS = "OV_MESSAGE_SLEEP_ALL_ACTORS";
    public const string OV_MESSAGE_WAKE_UP_ALL_ACTORS = "OV_MESSAGE_WAKE_UP_ALL_ACTORS";
    public const string LEVEL_START = "LEVEL_START";
    public const string LEVEL_CLEAR = "LEVEL_CLEAR";
    public const string LEVEL_FAILED = "LEVEL_FAILED";
    /// <summary>
    /// LEVEL_END and END_LEVEL are two distinct keys with the same words in a different order. Both
    /// compile wherever a key is expected, so check which one the other side uses.
    /// </summary>
    public const string LEVEL_END = "LEVEL_END";
    public const string LEVEL_EXIT = "LEVEL_EXIT";
    public const string ENTER_A_WAR_BY_NEW_TEAM = "ENTER_A_WAR_BY_NEW_TEAM";
    public const string START_ESCORT = "START_ESCORT";
    public const string STOP_ESCORT = "STOP_ESCORT";
    public const string RETRY_LEVEL = "RETRY_LEVEL";
    public const string NEXT_LEVEL = "NEXT_LEVEL";
    public const string END_LEVEL = "END_LEVEL";
    /// <summary>
    /// Its text differs from RTB_LOCAL_DIE, so neither key stands in for the other.
    /// </summary>
    public const string LOCAL_PLAYER_CHARACTER_DIE = "LOCAL_PLAYER_CHARACTER_DIE";
    public const string NPC_DESTROYED = "NPC_DESTROYED";
    public const string EXPLORATION_UPDATED = "EXPLORATION_UPDATED";
    public const string OV_MESSAGE_UPDATE_CHAT_MESSAGES = "OV_MESSAGE_UPDATE_CHAT_MESSAGES";
    /// <summary>
    /// Here the text equals the name, unlike ENTER_TO_FIELD, whose text is START_PLAY. A log or a
    /// literal therefore shows this key under its own name but that one under another.
    /// </summary>
    public const string ENTER_TO_BATTLESHIP_FIELD = "ENTER_TO_BATTLESHIP_FIELD";
    public const string INVOKE_TECHNIQUE = "INVOKE_TECHNIQUE";
    public const string END_TECHNIQUE = "END_TECHNIQUE";
    /// <summary>
    /// The verb comes last here, while many other keys begin with UPDATE_; a search by that prefix
    /// does not find this one.
    /// </summary>
    public const string ACHIEVEMENTS_UPDATED = "ACHIEVEMENTS_UPDATED";
    public const string OV_MESSAGE_DAILY_ACHIEVEMENTS_RESET = "OV_MESSAGE_DAILY_ACHIEVEMENTS_RESET";
    public const string RESERVED_DIALOG = "RESERVED_DIALOG";
    public const string DRAG_CHARACTER_START = "DRAG_CHARACTER_START";
    public const string DRAG_CHARACTER_STOP = "DRAG_CHARACTER_STOP";
    public const string RVR_UPDATE_ATTR_BONUS = "RVR_UPDATE_ATTR_BONUS";
    public const string RVR_UPDATE_BATTLE_POINT_STATUS = "RVR_UPDATE_BATTLE_POINT_STATUS";
    public const string BATTLESHIP_BUILD_START = "BATTLESHIP_BUILD_START";
    public const string BATTLESHIP_BUILD_END = "BATTLESHIP_BUILD_END";
    public const string BATTLESHIP_ACTIVATED = "BATTLESHIP_ACTIVATED";
    public const string BATTLESHIP_UPGRADE_START = "BATTLESHIP_UPGRADE_START";
    /// <summary>
    /// The closing word varies: building a ship and upgrading a module close with _END, but
    /// upgrading a ship closes with _COMPLETED. A key put together from a stem and _END would match
    /// nothing here.
    /// </summary>
    public const string BATTLESHIP_UPGRADE_COMPLETED = "BATTLESHIP_UPGRADE_COMPLETED";
    public const string SHIP_MODULE_UPGRADE_START = "SHIP_MODULE_UPGRADE_START";
    public const string SHIP_MODULE_UPGRADE_END = "SHIP_MODULE_UPGRADE_END";
    public const string BATTLESHIP_ARRIVE_AT_DESTINATION = "BATTLESHIP_ARRIVE_AT_DESTINATION";
    public const string TUTORIAL_TRIGGER = "TUTORIAL_TRIGGER";
    public const string NEWS_STATUS_UPDATED = "NEWS_STATUS_UPDATED";
    public const string MAIL_UPDATED_LIST = "MAIL_UPDATED_LIST";
    public const string SERVICE_NOTI_UPDATED = "SERVICE_NOTI_UPDATED";
    public const string WHISPER_NOTI_UPDATED = "WHISPER_NOTI_UPDATED";
    public const string RTB_LOCAL_DIE = "RTB_LOCAL_DIE";
    public const string RTB_LOCAL_REVIVAL = "RTB_LOCAL_REVIVAL";
    public const string SGW_BATTLE_LOCAL_SHIP_UPDATE = "SGW_BATTLE_LOCAL_SHIP_UPDATE";
    public const string SGW_BATTLE_OTHER_SHIP_UPDATE = "SGW_BATTLE_OTHER_SHIP_UPDATE";
    /// <summary>
    /// A third key about battle points, beside UPDATE_BATTLE_POINT_STATUS and
    /// RVR_UPDATE_BATTLE_POINT_STATUS; its word order differs as well, so pick it by the full name.
    /// </summary>
    public const string SGW_BATTLE_POINT_UPDATE = "SGW_BATTLE_POINT_UPDATE";
    public const string SGW_SHIP_ARRIVE = "SGW_SHIP_ARRIVE";
    public const string SGW_BATTLE_START = "SGW_BATTLE_START";
    public const string SGW_BATTLE_END = "SGW_BATTLE_END";
    public const string AD_WATCH_LIST = "AD_WATCH_LIST";

    /// <summary>Enters a battle. Its argument is a callback without arguments, or null.</summary>
    public const string ENTER_TO_FIELD = "START_PLAY";
}
