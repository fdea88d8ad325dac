namespace ERROR;

/// <summary>What the servers answer in <c>Rtn</c>: 0 and 1 are successes.</summary>
public static class DEF
{
    public const ushort SUCCESS = 0;
    public const ushort SUCCESS_WITHINFO = 1;
    public const ushort DB_ERROR = 100;
    public const ushort DB_NODATA = 101;

    /// <summary>The server itself has failed, so the request was not refused for any reason of the game.</summary>
    public const ushort SERVER_FAULT = 102;
    public const ushort MISMATCH_PWD = 1100;
    public const ushort INVALID_TOKEN = 1101;
    public const ushort EXPIRE_TOKEN = 1102;
    public const ushort INVALID_USER = 1103;
    public const ushort OVERFLOW_INVEN = 1200;
    public const ushort ALREADY_EXISTS_NAME = 1201;
    public const ushort INVALID_PLAYER = 1202;
    public const ushort NOTENOUGH_UNIT_DURBILITY = 1203;
    public const ushort OVERFLOW_ACHIEVE_REWARD = 1204;

    /// <summary>The player has too little of a currency: this code, plus the number of the <see cref="EPOINT_TYPE"/>.</summary>
    public const ushort NOTENOUGH_POINTS = 1210;
    public const ushort NOTENOUGH_TICKETS = 1230;
    public const ushort NOTENOUGH_ITEMS = 1231;
    public const ushort INVALID_CHATTINGROOM = 1300;
    public const ushort INVALID_CHATTINGUSER = 1301;
}
