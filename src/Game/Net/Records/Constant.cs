namespace PacketDataDef;

/// <summary>The longest text, in bytes, that each kind of text field holds. The field itself is one byte longer.</summary>
public static class Constant
{
    public const int SESSION_UID_SIZE = 100;
    public const int SESSION_PWD_SIZE = 100;
    public const int SESSION_TOKEN_SIZE = 36;
    public const int SESSION_LIFE_TIME = 3600;
    public const int PLAYER_NAME_SIZE = 50;
    public const int ID_SIZE = 20;
    public const int REF_ID_SIZE = 64;
    public const int TIME_SIZE = 32;
    public const int NOTICE_SIZE = 250;
    public const int SERVER_IP_SIZE = 100;
    public const int PUSH_TOKEN_SIZE = 512;
    public const int COUPON_SERIAL_SIZE = 50;
}

/// <summary>A UTF-8 text field of <paramref name="longest"/> bytes and a closing zero.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class TextAttribute(int longest) : Attribute
{
    public int Size { get; } = longest + 1;
}

/// <summary>A UTF-16 text field of <paramref name="longest"/> units and a closing zero.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class WideTextAttribute(int longest) : Attribute
{
    public int Units { get; } = longest + 1;
}
