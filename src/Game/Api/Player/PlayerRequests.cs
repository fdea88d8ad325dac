/*
 * Loads the player and handles renaming, inventory growth, profiles of others, decals, notices and
 * boosting. The request methods pass Ask a record builder and a handler; the handler's parameter
 * types tell Decode which answer record and lists to read, in the order of the record's counts.
 * AnsPlayerInfo builds a whole new player, while the handlers for the name, inventory and boosting
 * change the existing one through Local or InGroup. The profile handler instead returns its data
 * to the caller.
 */
using System.Globalization;
using HttpRecvData;
using OVMod.SubSystem;

namespace OVMod.Network;

// The whole player information, the name, inventory sizes, and other players' profiles.
public partial class HttpNetworkManager
{
    /// <summary>
    /// Serves two requests, told apart by the verb: POST loads the player and PUT changes the name.
    /// </summary>
    public const string Cmd_Player = "player";
    public const string Cmd_Decall = "decal";
    public const string Cmd_Notice = "notice";
    public const string Cmd_PlayerInvenSize = "playerinvensize";
    public const string Cmd_ViewPlayerInfo = "viewplayerinfo";
    public const string Cmd_Boosting = "boosting";

    /// <summary>Loads all of the player's data; the answer replaces the local player.</summary>
    public bool ReqPlayerInfo(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_Player,
        (idx, token) => new REQ_PLAYERINFO { UserIdx = idx, szToken = token }, AnsPlayerInfo, ReceiveCall);

    /// <summary>
    /// The local name is not touched here; it changes when the answer arrives.
    /// </summary>
    public bool ReqPalyerName(string Name, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.PUT, Cmd_Player,
        (idx, token) => new REQ_PLAYERNAME { UserIdx = idx, szToken = token, Name = Name }, AnsPalyerName, ReceiveCall);

    /// <summary>Buys more places for items or, with false, for units.</summary>
    public bool ReqExpansionInven(bool bItem, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_PlayerInvenSize,
        (idx, token) => new REQ_EXPANSIONINVEN { UserIdx = idx, szToken = token, bItem = (byte)(bItem ? 1 : 0) },
        AnsExpansionInven, ReceiveCall);

    /// <summary>
    /// An index that cannot be parsed returns false before Ask is reached, so no request is made
    /// and ReceiveCall is not handed on.
    /// </summary>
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

    /// <summary>
    /// Accepts plain decimal digits alone: "42" gives 42, while null, an empty text, "-1", " 42"
    /// and numbers above the ulong range give false.
    /// </summary>
    private static bool TryParseIdx(string? text, out ulong idx) =>
        ulong.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out idx);

    /// <summary>
    /// The reverse of TryParseIdx: it writes digits that the parser reads back, whatever the
    /// culture of the device.
    /// </summary>
    private static string IdxText(ulong idx) => idx.ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// The order of the list parameters must stay that of the counts in ANS_PLAYERINFO. An empty
    /// realm list is allowed and gives the default REALM_INFO.
    /// </summary>
    private static IRecv AnsPlayerInfo(byte[] data) => Decode(data, (
        ANS_PLAYERINFO ans,
        List<REALM_INFO> realm,
        List<TICKET_INFO> tickets,
        List<POINT_INFO> points,
        List<ITEM_INFO> items,
        List<TEAM_INFO> teams,
        List<BATTLESHIP_INFO> ships,
        List<SUnitInfo> units) => PlayerManager.Initialize(new SPlayerInfo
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
            RealmInfo = realm.FirstOrDefault(),
            TicketInfo = tickets,
            PointInfo = points,
            ItemInfo = items,
            TeamInfo = teams,
            BattleShipInfo = ships,
            UnitInfo = units,
        }));

    private static IRecv AnsPalyerName(byte[] data) => Decode(data, (ANS_PLAYERNAME ans) =>
    {
        if (Local is { } player)
            player.Name = ans.Name;
    });

    private static IRecv AnsExpansionInven(byte[] data) => Decode(data, (ANS_EXPANSIONINVEN ans, List<POINT_INFO> points) => InGroup((player, group) =>
    {
        // The answer's own flag picks the capacity, and the size is assigned as a total, so
        // handling the same answer twice does no harm to it.
        if (ans.bItem != 0)
            player.ItemInvenSize = ans.InvenSize;
        else
            player.CharInvenSize = ans.InvenSize;
        // The points and the capacity message use the same group, so the price and the new size
        // are announced together.
        player.UpdatePoints(points, group, true);
        group.Add(Message.UPDATE_SLOT_CAPACITY);
    }));

    /// <summary>
    /// Other fills the fields shared with battle opponents; the with expression adds experience,
    /// ship and realm, which it takes no arguments for. Nothing is written to the local player
    /// here.
    /// </summary>
    private static IRecv AnsViewPlayerInfo(byte[] data) => Decode(data, (
        ANS_VIEWPLAYERINFO ans,
        List<REALM_INFO> realm,
        List<ITEM_INFO> items,
        List<TEAM_INFO> teams,
        List<BATTLESHIP_INFO> ships,
        List<SUnitInfo> units) => SViewPlayerRecv.Create(ans.Rtn, Other(ans.OtherUserIdx, ans.szName, ans.Lev, items, teams, ships, units, ans.Icon) with
        {
            Exp = ans.Exp,
            ShipRefId = ans.ShipRefId,
            RealmInfo = realm.FirstOrDefault(),
        }));

    /// <summary>
    /// If there is no decal system, the list is dropped.
    /// </summary>
    private static IRecv AnsDecalCollection(byte[] data) => Decode(data, (ANS_DECALCOLLECTION _, List<DECAL_INFO> decals) =>
        Manager.GetSystem<DecalColletionSystem>()?.Add(decals));

    private static IRecv AnsScrollNotice(byte[] data) => Decode(data, (ANS_NOTICELIST _, List<NOTICE_INFO> notices) =>
    {
        // An empty answer leaves the notices registered earlier in place.
        if (notices.Count > 0)
            Configure.Instance.RegisterScrollNotice(notices.Select(info => info.Notice));
    });

    private static IRecv AnsReqBoosting(byte[] data) => Decode(data, (ANS_BOOSTING ans, List<BOOST_INFO> campaigns) =>
    {
        // Without a local player the whole answer is ignored, including the mail for a reward.
        if (Local is not { } player)
            return;
        player.BoostingCampaignCheckHour = UCTime.Now.Hour;
        // The answer holds the full list of campaigns, so the old entries go first; otherwise each
        // refresh would add them again. The list object itself stays the same.
        player.BoostingList.Clear();
        player.BoostingList.AddRange(campaigns);
        if (ans.isRewarded != 0)
            MailSystem.IncMailCount();
    });
}
