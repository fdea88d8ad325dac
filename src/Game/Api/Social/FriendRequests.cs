using HttpRecvData;

namespace OVMod.Network;

// A friend's id is the user index, written as a decimal number.
public partial class HttpNetworkManager
{
    public bool ReqFriendList(EFRIEND_TYPE Type, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_Friend,
        (idx, token) => new REQ_FRIENDLIST { UserIdx = idx, szToken = token, Type = (byte)Type }, AnsFriendList, ReceiveCall);

    public bool ReqFriendAccept(string FriendId, ReceiveCallback? ReceiveCall) => TryParseIdx(FriendId, out var friend) && Ask(
        EHttpVer.PUT, Cmd_Friend, (idx, token) => new REQ_FRIENDACCEPT { UserIdx = idx, szToken = token, FriendId = friend },
        AnsFriendAccept, ReceiveCall);

    public bool ReqFriendDelete(EFRIEND_TYPE Type, string FriendId, ReceiveCallback? ReceiveCall) => TryParseIdx(FriendId, out var friend) && Ask(
        EHttpVer.DELETE, Cmd_Friend, (idx, token) => new REQ_FRIENDDELETE { UserIdx = idx, szToken = token, Type = (byte)Type, FriendId = friend },
        AnsFriendDelete, ReceiveCall);

    public bool ReqFriendGift(List<string>? FriendIdList, ReceiveCallback? ReceiveCall)
    {
        var friends = FriendIds(FriendIdList);
        return friends is not null && Ask(EHttpVer.POST, Cmd_FriendGift,
            (idx, token) => new REQ_FRIENDGIFT { UserIdx = idx, szToken = token, FriendIdInfoNum = (ushort)friends.Count },
            writer => writer.WriteList(friends), AnsFriendGift, ReceiveCall);
    }

    public bool ReqFriendClaim(List<string>? FriendIdList, ReceiveCallback? ReceiveCall)
    {
        var friends = FriendIds(FriendIdList);
        return friends is not null && Ask(EHttpVer.POST, Cmd_FriendClaim,
            (idx, token) => new REQ_FRIENDCLAIM { UserIdx = idx, szToken = token, FriendIdInfoNum = (ushort)friends.Count },
            writer => writer.WriteList(friends), AnsFriendClaim, ReceiveCall);
    }

    /// <summary>Converts ids to records. Null for an empty list; a text that is no number is left out.</summary>
    private static List<FRIEND_ID_INFO>? FriendIds(List<string>? texts)
    {
        if (texts is not { Count: > 0 })
            return null;
        var friends = new List<FRIEND_ID_INFO>();
        foreach (var text in texts)
            if (TryParseIdx(text, out var friend))
                friends.Add(new FRIEND_ID_INFO { UserIdx = friend });
        return friends;
    }

    private static IRecv AnsFriendList(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_FRIENDLIST>();
        var friends = reader.ReadList<FRIEND_INFO>(ans.FriendInfoNum);
        return reader.IsShort ? Cut(ans.Rtn) : SFriendRecv.Create(ans.Rtn, (EFRIEND_TYPE)ans.Type, friends);
    }

    private static IRecv AnsFriendAccept(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_FRIENDACCEPT>();
        var friends = reader.ReadList<FRIEND_INFO>(ans.FriendInfoNum);
        return reader.IsShort ? Cut(ans.Rtn) : SFriendRecv.Create(ans.Rtn, (EFRIEND_TYPE)ans.Type, friends);
    }

    private static IRecv AnsFriendDelete(byte[] data) => Read<ANS_FRIENDDELETE>(data, out var ans)
        ? SDeleteFriendRecv.Create(ans.Rtn, (EFRIEND_TYPE)ans.Type, ans.FriendId)
        : Cut(ans.Rtn);

    private static IRecv AnsFriendGift(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_FRIENDGIFT>();
        var gifts = reader.ReadList<FRIEND_GIFT_INFO>(ans.FriendGiftInfoNum);
        return reader.IsShort ? Cut(ans.Rtn) : SFriendGiftRecv.Create(ans.Rtn, gifts);
    }

    private static IRecv AnsFriendClaim(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_FRIENDCLAIM>();
        if (!IsSuccess(ans.Rtn))
            return SFriendGiftRecv.Create(ans.Rtn, null);
        var gifts = reader.ReadList<FRIEND_GIFT_INFO>(ans.FriendGiftInfoNum);
        var points = reader.ReadList<POINT_INFO>(ans.PointInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        Apply(points);
        return SFriendGiftRecv.Create(ans.Rtn, gifts);
    }
}
