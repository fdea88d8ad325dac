using System.Globalization;
using HttpRecvData;
using OVMod.SubSystem;

namespace OVMod.Network;

// The whole player information, the name, inventory sizes, and other players' profiles.
public partial class HttpNetworkManager
{
    public const string Cmd_Boosting = "boosting";

    /// <summary>Loads all of the player's data; the answer replaces the local player.</summary>
    public bool ReqPlayerInfo(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_Player,
        (idx, token) => new REQ_PLAYERINFO { UserIdx = idx, szToken = token }, AnsPlayerInfo, ReceiveCall);

    public bool ReqPalyerName(string Name, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.PUT, Cmd_Player,
        (idx, token) => new REQ_PLAYERNAME { UserIdx = idx, szToken = token, Name = Name }, AnsPalyerName, ReceiveCall);

    /// <summary>Buys more places for items or, with false, for units.</summary>
    public bool ReqExpansionInven(bool bItem, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_PlayerInvenSize,
        (idx, token) => new REQ_EXPANSIONINVEN { UserIdx = idx, szToken = token, bItem = (byte)(bItem ? 1 : 0) },
        AnsExpansionInven, ReceiveCall);

    public bool ReqViewPlayerInfo(string OtherUserIdx, ReceiveCallback? ReceiveCall) =>
        TryParseIdx(OtherUserIdx, out var other) && Ask(EHttpVer.POST, Cmd_ViewPlayerInfo,
            (idx, token) => new REQ_VIEWPLAYERINFO { UserIdx = idx, szToken = token, OtherUserIdx = other },
            AnsViewPlayerInfo, ReceiveCall);

    public bool ReqDecalCollection(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_Decall,
        (idx, token) => new REQ_DECALCOLLECTION { UserIdx = idx, szToken = token }, AnsDecalCollection, ReceiveCall);

    public bool ReqScrollNotice(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_Notice,
        (idx, token) => new REQ_NOTICELIST { UserIdx = idx, szToken = token }, AnsScrollNotice, ReceiveCall);

    public bool ReqBoosting(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_Boosting,
        (idx, token) => new REQ_BOOSTING { UserIdx = idx, szToken = token }, AnsReqBoosting, ReceiveCall);

    private static bool TryParseIdx(string? text, out ulong idx) =>
        ulong.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out idx);

    private static string IdxText(ulong idx) => idx.ToString(CultureInfo.InvariantCulture);

    private static IRecv AnsPlayerInfo(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_PLAYERINFO>();
        if (reader.IsShort || !IsSuccess(ans.Rtn))
            return Cut(ans.Rtn);
        var info = new SPlayerInfo
        {
            PlayerId = ans.szPlayerId,
            Name = ans.szName,
            Icon = ans.szIcon,
            Lev = ans.Lev,
            Exp = ans.Exp,
            ItemInvenSize = ans.ItemInvenSize,
            UnitInvenSize = ans.UnitInvenSize,
            ActiveTeam = ans.ActiveTeam,
            RequiredFriends = ans.RequiredFriends,
            PveArrival = ans.PveArrival,
            ShipRefId = ans.ShipRefId,
            ShipBuildRefId = ans.ShipBuildRefId,
            ShipBuildTime = ans.ShipBuildTime,
            TutorialChapterRefId = ans.TutorialChapterRefId,
            RealmInfo = First(reader.ReadList<REALM_INFO>(ans.RealmInfoNum)),
            TicketInfo = reader.ReadList<TICKET_INFO>(ans.TicketInfoNum),
            PointInfo = reader.ReadList<POINT_INFO>(ans.PointInfoNum),
            ItemInfo = reader.ReadList<ITEM_INFO>(ans.ItemInfoNum),
            TeamInfo = reader.ReadList<TEAM_INFO>(ans.TeamInfoNum),
            BattleShipInfo = reader.ReadList<BATTLESHIP_INFO>(ans.BattleShipInfoNum),
            UnitInfo = reader.Read_UNIT_INFO(ans.UnitInfoNum),
        };
        if (reader.IsShort)
            return Cut(ans.Rtn);
        PlayerManager.Initialize(info);
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsPalyerName(byte[] data)
    {
        if (!Read<ANS_PLAYERNAME>(data, out var ans))
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn) && Local is { } player)
            player.Name = ans.Name;
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsExpansionInven(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_EXPANSIONINVEN>();
        var points = reader.ReadList<POINT_INFO>(ans.PointInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
        {
            InGroup((player, group) =>
            {
                if (ans.bItem != 0)
                    player.ItemInvenSize = ans.InvenSize;
                else
                    player.CharInvenSize = ans.InvenSize;
                player.UpdatePoints(points, group, true);
                group.Add(Message.UPDATE_SLOT_CAPACITY);
            });
        }
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsViewPlayerInfo(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_VIEWPLAYERINFO>();
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (!IsSuccess(ans.Rtn))
            return SViewPlayerRecv.Create(ans.Rtn, default);
        var realm = First(reader.ReadList<REALM_INFO>(ans.RealmInfoNum));
        var info = ReadOther(reader, ans.ItemInfoNum, ans.TeamInfoNum, ans.BattleShipInfoNum, ans.UnitInfoNum) with
        {
            PlayerId = IdxText(ans.OtherUserIdx),
            Name = ans.szName,
            Icon = ans.Icon,
            Lev = ans.Lev,
            Exp = ans.Exp,
            ShipRefId = ans.ShipRefId,
            RealmInfo = realm,
        };
        return reader.IsShort ? Cut(ans.Rtn) : SViewPlayerRecv.Create(ans.Rtn, info);
    }

    /// <summary>The realm record of a list; an empty one for a player who has joined no realm.</summary>
    private static REALM_INFO First(List<REALM_INFO> list) => list.Count > 0 ? list[0] : default;

    private static IRecv AnsDecalCollection(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_DECALCOLLECTION>();
        var decals = reader.ReadList<DECAL_INFO>(IsSuccess(ans.Rtn) ? ans.DecalInfoNum : 0);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        Manager.GetSystem<DecalColletionSystem>()?.Add(decals);
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsScrollNotice(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_NOTICELIST>();
        var notices = reader.ReadList<NOTICE_INFO>(IsSuccess(ans.Rtn) ? ans.NoticeInfoNum : 0);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (notices.Count > 0)
            Configure.Instance.RegisterScrollNotice(notices.Select(info => info.Notice));
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsReqBoosting(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_BOOSTING>();
        var campaigns = reader.ReadList<BOOST_INFO>(IsSuccess(ans.Rtn) ? ans.BoostInfoNum : 0);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn) && Local is { } player)
        {
            player.BoostingCampaignCheckHour = UCTime.Now.Hour;
            player.BoostingList.Clear();
            player.BoostingList.AddRange(campaigns);
            if (ans.isRewarded != 0)
                MailSystem.IncMailCount();
        }
        return SRecv.Create(ans.Rtn);
    }
}
