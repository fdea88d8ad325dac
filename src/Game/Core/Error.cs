/*
 * Names refusal codes as plain int constants and turns a code into localized text through one
 * switch. Because names share numbers, a bare code does not identify its cause: the caller has to
 * know which request was refused. The switch compares values, so a code gets the same text
 * whichever of its names was used.
 */
namespace OVMod;

/// <summary>
/// Codes of refusals, several of which share a number, and the messages for those of a login. Answers of the server carry the
/// codes of <see cref="ERROR.DEF"/>.
/// </summary>
public static class Error
{
    public const int NONE = 0;
    public const int COULD_NOT_FOUND_AVAILABLE_GAME_SERVER = 100;
    public const int ACCOUNT_IS_BANNED = 997;
    public const int NAME_IS_ALREADY_USE = 998;
    public const int INVALID_PLAYER = 999;
    public const int INVALID_TARGET_ITEM = 1000;
    public const int INVALID_DISASSEMBLE_INFO = 1001;
    public const int NOT_ENOUGH_ASSET = 1002;
    public const int NOT_ENOUGH_TICKET = 1003;
    public const int REQUIRED_QUANTITY_IS_NOT_CORRECT = 1004;
    public const int INVALID_UPGRADE_INFO = 1005;
    public const int NOT_ENOUGH_MATERIAL = 1006;
    public const int INVALID_PROMOTE_INFO = 1007;
    public const int INVALID_COMBINATION_INFO = 1008;
    public const int INVALID_STAGE = 1009;
    public const int INVALID_TARGET_ACHIEVEMENT = 1010;
    /// <summary>
    /// Equal to INVALID_TARGET_ACHIEVEMENT, so comparing with either name matches both cases.
    /// </summary>
    public const int ACHIEVEMENT_WAS_NOT_COMPLETED = 1010;
    public const int ALREADY_PAID_COMPENSATION = 1020;
    public const int INVALID_SESSION = 9000;
    /// <summary>
    /// 1003 stands for four names: NOT_ENOUGH_TICKET, this one and the two below.
    /// </summary>
    public const int UNCERTAIN_REQUEST = 1003;
    public const int UNKNOWN_ITEM = 1003;
    public const int UNKNOWN_ACHIEVEMENT = 1003;
    /// <summary>
    /// Shares 1006 with NOT_ENOUGH_MATERIAL and LEVEL_IS_ALREADY_THE_MAX.
    /// </summary>
    public const int ALREADY_IN_PROGRESS = 1006;
    /// <summary>
    /// Shares 1005 with INVALID_UPGRADE_INFO.
    /// </summary>
    public const int LEVEL_IS_TOO_LOW_TO_PROCEED = 1005;
    public const int LEVEL_IS_ALREADY_THE_MAX = 1006;
    public const int INVALID_RESEARCH_INFO = 2000;
    public const int TEAM_INVALID_ID = 1500;
    public const int TEAM_ALREADY_FORMED = 1501;
    public const int ITEM_INVALID = 1600;
    public const int ITEM_CAN_NOT_EXPAND_SPACE = 6003;
    public const int CHAR_CAN_NOT_EXPAND_SPACE = 6004;
    public const int ITEM_NOT_ENOUGH_SPACE = 6005;
    public const int CHAR_INVALID = 1700;
    public const int CHAR_INVALID_EQUIP_SLOT = 1701;
    public const int CHAR_NOT_ENOUGH_SPACE = 1702;
    public const int CHAR_INVALID_SKIN = 1703;
    public const int DB_ITEM_CONSUME = 5000;
    public const int FRSYSTEM_ALREADY_A_FRIEND = 7000;
    public const int FRSYSTEM_ALREADY_PROPOSED = 7001;
    public const int YOU_CANNOT_ADD_MORE_FRIENDS = 7002;
    public const int OPPONENT_CANNOT_ADD_MORE_FRIENDS = 7004;
    public const int INVALID_RANK_INFO = 7500;
    public const int CANNOT_SUBMIT_SCORE = 7502;
    public const int SURVIVAL_INVALID_ROUND = 7501;
    public const int RVR_INVALID_REALM = 8000;
    public const int RVR_ALREADY_JOINED_FORCES_TO_REALM = 8001;
    public const int RVR_ALREADY_ON_THE_MOVE = 8002;
    public const int RVR_INVALID_BATTLE_POINT = 8003;
    public const int RVR_INVALID_TECHNOLOGY = 8004;
    public const int RVR_ALREADY_EXPLORING = 8005;
    public const int RVR_NOT_COMPLETED_THE_EXPLORE_YET = 8006;
    public const int RVR_REQUEST_FAILED = 8007;
    public const int BATTLESHIP_INVALID_ID = 6000;
    public const int BATTLESHIP_ALREADY_UNDER_CONSTRUCTION = 6001;
    public const int BATTLESHIP_IS_NOT_DONE = 6002;
    /// <summary>
    /// Same number as ITEM_NOT_ENOUGH_SPACE, although the codes around it belong to battleships.
    /// </summary>
    public const int BATTLESHIP_MODULE_UPGRADE_ALREADY_IN_PROGRESS = 6005;
    /// <summary>
    /// Same number as INVALID_SESSION; a handler for 9000 that ignores the request would treat both
    /// alike.
    /// </summary>
    public const int STORE_NOT_AVAILABLE_FOR_PURCHASE = 9000;
    public const int GENERAL_STORE_OVER_REFRESH = 9100;
    public const int TUTORIAL_INVALID_CHAPTER = 10000;

    /// <summary>
    /// Picks a text key by number and looks it up in TextTable. 997 and 999 have their own keys;
    /// every other code, such as 998 or even NONE, falls to the general error text, so check for
    /// success before calling. Two constants with the same value cannot both be arms here, as the
    /// compiler rejects the second as unreachable.
    /// </summary>
    public static string ErrorMessage(int code) => TextTable.Localization(code switch
    {
        ACCOUNT_IS_BANNED => "ERROR_ACCOUNT_IS_BANNED",
        INVALID_PLAYER => "ERROR_INVALID_ACCOUNT",
        _ => "ERROR_OCCURRED",
    });
}
