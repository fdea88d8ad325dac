namespace OVMod.Network;

public partial class HttpNetworkManager
{
    public const ushort SUCCESS = 0;
    public const ushort SUCCESS_WITHINFO = 1;
    public const ushort EXPIRE_TOKEN = 1102;
    public const ushort OVERFLOW_INVEN = 1200;
    public const ushort ALREADY_EXISTS_NAME = 1201;
    public const ushort INVALID_PLAYER = 1202;
    public const ushort NOTENOUGH_UNIT_DURBILITY = 1203;
    public const ushort OVERFLOW_ACHIEVE_REWARD = 1204;
    public const ushort ERROR = 65535;
}
