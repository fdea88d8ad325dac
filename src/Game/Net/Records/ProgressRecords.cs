using static PacketDataDef.Constant;

namespace PacketDataDef;

/// <summary>How far one achievement has got.</summary>
public struct ACHIEVE_INFO
{
    [Text(REF_ID_SIZE)] public string RefId;
    public uint Point;
    // EACHIEVEMENT_STATUS and EACHIEVEMENT_TYPE
    public byte Status, Type;
}

/// <summary>One line of research.</summary>
public struct RESEARCH_INFO
{
    [Text(REF_ID_SIZE)] public string RefId;
    public uint Level, TargetLevel;
    // seconds until TargetLevel is reached
    public uint LeftTime;
}

/// <summary>One finished tutorial.</summary>
public struct TUTORIAL_INFO
{
    [Text(REF_ID_SIZE)] public string RefId;
}

/// <summary>The player's best on one stage.</summary>
public struct PVERECORD_INFO
{
    [Text(REF_ID_SIZE)] public string RefId;
    public uint PlayTime;
    public byte Grade;
}

/// <summary>Today's runs in one daily mode.</summary>
public struct DAILYMODE_INFO
{
    // EDAILY_MODES
    public byte Mode;
    public uint Count;
    // break-through only: the bay reached today and the furthest ever
    public uint DailyBay, FinalBay;
}
