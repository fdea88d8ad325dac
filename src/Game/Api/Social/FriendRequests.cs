/*
 * Lists, accepts and deletes friends, and sends or claims gifts between them. The game passes
 * friend ids as text, so they are parsed to numbers before Ask is called. If that yields nothing
 * to send, the method returns false and ReceiveCall is not called. The answers become result
 * objects for the callback; claimed points are the one thing applied to the player here.
 */
using HttpRecvData;

namespace OVMod.Network;

// A friend's id is the user index, written as a decimal number.
public partial class HttpNetworkManager
{
    public const string Cmd_Friend = "friend";
    public const string Cmd_FriendGift = "friendgift";
    public const string Cmd_FriendClaim = "friendclaim";

    public bool ReqFriendList(EFRIEND_TYPE Type, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_Friend,
        (idx, token) => new REQ_FRIENDLIST { UserIdx = idx, szToken = token, Type = (byte)Type }, AnsFriendList, ReceiveCall);

    /// <summary>
    /// The &amp;&amp; keeps a text that is no number from reaching Ask. The answer has the same
    /// form as a friend list, with its type, so the caller can handle it like one.
    /// </summary>
    public bool ReqFriendAccept(string FriendId, ReceiveCallback? ReceiveCall) => TryParseIdx(FriendId, out var friend) && Ask(
        EHttpVer.PUT, Cmd_Friend, (idx, token) => new REQ_FRIENDACCEPT { UserIdx = idx, szToken = token, FriendId = friend },
        AnsFriendAccept, ReceiveCall);

    /// <summary>
    /// Type goes along with the id and comes back with it, so the callback knows from which of its
    /// lists to remove the friend.
    /// </summary>
    public bool ReqFriendDelete(EFRIEND_TYPE Type, string FriendId, ReceiveCallback? ReceiveCall) => TryParseIdx(FriendId, out var friend) && Ask(
        EHttpVer.DELETE, Cmd_Friend, (idx, token) => new REQ_FRIENDDELETE { UserIdx = idx, szToken = token, Type = (byte)Type, FriendId = friend },
        AnsFriendDelete, ReceiveCall);

    /// <summary>
    /// Sends one request for the whole list. The count in the record is that of the parsed ids,
    /// which can be lower than the number of texts passed in.
    /// </summary>
    public bool ReqFriendGift(List<string>? FriendIdList, ReceiveCallback? ReceiveCall)
    {
        var friends = FriendIds(FriendIdList);
        return friends is not null && Ask(EHttpVer.POST, Cmd_FriendGift,
            (idx, token) => new REQ_FRIENDGIFT { UserIdx = idx, szToken = token, FriendIdInfoNum = (ushort)friends.Count },
            writer => writer.WriteList(friends), AnsFriendGift, ReceiveCall);
    }

    /// <summary>
    /// Same steps as ReqFriendGift, but the answer also brings points.
    /// </summary>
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
        // The pattern catches null and an empty list together; the callers take the null as a sign
        // not to send.
        if (texts is not { Count: > 0 })
            return null;
        // From here on the result is not null, even if no text can be parsed. The texts "12" and
        // "x" give one record, for 12; "x" alone gives an empty list, which the callers pass to
        // Ask with a count of 0.
        var friends = new List<FRIEND_ID_INFO>();
        foreach (var text in texts)
            if (TryParseIdx(text, out var friend))
                friends.Add(new FRIEND_ID_INFO { UserIdx = friend });
        return friends;
    }

    private static IRecv AnsFriendList(byte[] data) => Decode(data, (ANS_FRIENDLIST ans, List<FRIEND_INFO> friends) =>
        SFriendRecv.Create(ans.Rtn, (EFRIEND_TYPE)ans.Type, friends));

    private static IRecv AnsFriendAccept(byte[] data) => Decode(data, (ANS_FRIENDACCEPT ans, List<FRIEND_INFO> friends) =>
        SFriendRecv.Create(ans.Rtn, (EFRIEND_TYPE)ans.Type, friends));

    private static IRecv AnsFriendDelete(byte[] data) => Decode(data, (ANS_FRIENDDELETE ans) =>
        SDeleteFriendRecv.Create(ans.Rtn, (EFRIEND_TYPE)ans.Type, ans.FriendId));

    private static IRecv AnsFriendGift(byte[] data) => Decode(data, (ANS_FRIENDGIFT ans, List<FRIEND_GIFT_INFO> gifts) => SFriendGiftRecv.Create(ans.Rtn, gifts));

    /// <summary>
    /// The points go to the player first, then the callback gets the gifts, in the same result type
    /// as for sending them.
    /// </summary>
    private static IRecv AnsFriendClaim(byte[] data) => Decode(data, (ANS_FRIENDCLAIM ans, List<FRIEND_GIFT_INFO> gifts, List<POINT_INFO> points) =>
    {
        Apply(points);
        return SFriendGiftRecv.Create(ans.Rtn, gifts);
    });
}
