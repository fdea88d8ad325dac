using System.Globalization;
using OVMod.Network;

namespace HttpRecvData;

/// <summary>The friends of the kind that was asked for; an answer may mix several kinds.</summary>
public struct SFriendRecv : IRecv
{
    public EFRIEND_TYPE Type;
    public List<CFriend> FriendInfo;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SFriendRecv Create(ushort Rtn, EFRIEND_TYPE Type, List<FRIEND_INFO>? FriendInfo) => new()
    {
        Type = Type,
        FriendInfo = [.. (FriendInfo ?? []).Where(f => f.Type == (int)Type).Select(f => CFriend.From(f))],
        DataRtn = Rtn,
    };
}

public struct SDeleteFriendRecv : IRecv
{
    public EFRIEND_TYPE Type;
    public string Id;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SDeleteFriendRecv Create(ushort Rtn, EFRIEND_TYPE Type, ulong Idx) =>
        new() { Type = Type, Id = Idx.ToString(CultureInfo.InvariantCulture), DataRtn = Rtn };
}

public struct SFriendGiftRecv : IRecv
{
    public List<CTimePack> TimePack;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SFriendGiftRecv Create(ushort Rtn, List<FRIEND_GIFT_INFO>? GiftInfo) => new()
    {
        TimePack = [.. (GiftInfo ?? []).Select(g => CTimePack.From(g))],
        DataRtn = Rtn,
    };
}

public struct SRvRPointListRecv : IRecv
{
    public List<CRvRTechnology> RedTechList, BlueTechList;
    public List<CRvRBattlePoint> PointList;
    public ushort DataRtn;

    public readonly ushort Code => DataRtn;
    public readonly bool isSuccess => DataRtn < 2;
    public readonly bool isInvalid => DataRtn == HttpNetworkManager.EXPIRE_TOKEN;

    public static SRvRPointListRecv Create(
        ushort Rtn, List<CRvRTechnology>? RedTechList, List<CRvRTechnology>? BlueTechList, List<CRvRBattlePoint>? PointList) =>
        new() { RedTechList = RedTechList ?? [], BlueTechList = BlueTechList ?? [], PointList = PointList ?? [], DataRtn = Rtn };
}
