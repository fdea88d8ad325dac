/*
 * Builds results whose lists are filled in even when the answer brought none, since Create puts an
 * empty list in place of null. Callers can loop without a null check, but must read isSuccess to
 * tell a refusal from an empty answer. Friend and gift entries are converted one by one, while the
 * point lists are kept as passed.
 */
using System.Globalization;

namespace HttpRecvData;

/// <summary>The friends of the kind that was asked for; an answer may mix several kinds.</summary>
public sealed record SFriendRecv : Recv
{
    public EFRIEND_TYPE Type;
    public List<CFriend> FriendInfo = [];

    /// <summary>
    /// Entries of types 1, 2, 1 asked for with type 1 leave the first and third, in that order.
    /// </summary>
    public static SFriendRecv Create(ushort Rtn, EFRIEND_TYPE Type, List<FRIEND_INFO>? FriendInfo) => new()
    {
        DataRtn = Rtn,
        Type = Type,
        FriendInfo = [.. (FriendInfo ?? []).Where(f => f.Type == (int)Type).Select(f => CFriend.From(f))],
    };
}

public sealed record SDeleteFriendRecv : Recv
{
    public EFRIEND_TYPE Type;
    public string Id = "";

    /// <summary>
    /// The invariant culture keeps the text the same on every machine, so ids can be compared as
    /// strings.
    /// </summary>
    public static SDeleteFriendRecv Create(ushort Rtn, EFRIEND_TYPE Type, ulong Idx) =>
        new() { DataRtn = Rtn, Type = Type, Id = Idx.ToString(CultureInfo.InvariantCulture) };
}

public sealed record SFriendGiftRecv : Recv
{
    public List<CTimePack> TimePack = [];

    public static SFriendGiftRecv Create(ushort Rtn, List<FRIEND_GIFT_INFO>? GiftInfo) => new()
    {
        DataRtn = Rtn,
        TimePack = [.. (GiftInfo ?? []).Select(g => CTimePack.From(g))],
    };
}

public sealed record SRvRPointListRecv : Recv
{
    public List<CRvRTechnology> RedTechList = [], BlueTechList = [];
    public List<CRvRBattlePoint> PointList = [];

    /// <summary>
    /// Red and blue share one type, so swapped arguments would compile unnoticed.
    /// </summary>
    public static SRvRPointListRecv Create(
        ushort Rtn, List<CRvRTechnology>? RedTechList, List<CRvRTechnology>? BlueTechList, List<CRvRBattlePoint>? PointList) =>
        new() { DataRtn = Rtn, RedTechList = RedTechList ?? [], BlueTechList = BlueTechList ?? [], PointList = PointList ?? [] };
}
