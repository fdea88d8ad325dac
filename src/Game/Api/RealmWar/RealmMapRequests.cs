/*
 * Sends the map requests of the realm war and turns their answers into results for the callback.
 * Each request method gives Ask a lambda that fills a REQ_ record and the Ans method that will
 * read the reply. That method hands the bytes to Decode with a body whose parameters name the
 * record and the lists to read. Decode finds these by reflection, so their order must be that of
 * the answer, and the compiler does not check it. Joining, teleporting and reporting change the
 * local player; the other bodies only build a result.
 */
using System.Globalization;
using HttpRecvData;
using OVMod.Data;
using OVMod.Instance;

namespace OVMod.Network;

// The map of the realm war: joining a realm, moving, and the state of the points. The realm-war system shows the answers on its map.
public partial class HttpNetworkManager
{
    public const string Cmd_Rvr = "rvr";
    public const string Cmd_RvrJoin = "rvr/join";
    public const string Cmd_RvrPointList = "rvr/pointlist";
    public const string Cmd_RvrPointInfo = "rvr/pointinfo";
    public const string Cmd_RvrMove = "rvr/move";
    public const string Cmd_RvrTeleport = "rvr/teleport";
    public const string Cmd_RvrReport = "rvr/report";
    public const string Cmd_RvrRankingList = "rvr/rankinglist";
    public const string Cmd_RvrStationedList = "rvr/stationedlist";

    public bool ReqRvRJoin(EREALM_TYPE realm, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_RvrJoin,
        (idx, token) => new REQ_RVRJOIN { UserIdx = idx, szToken = token, RealmType = (byte)realm }, AnsRvRJoin, ReceiveCall);

    public bool ReqRvRPointList(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_RvrPointList,
        (idx, token) => new REQ_RVRPOINTLIST { UserIdx = idx, szToken = token }, AnsRvRPointList, ReceiveCall);

    public bool ReqRvRPointInfo(uint pointId, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_RvrPointInfo,
        (idx, token) => new REQ_RVRPOINTINFO { UserIdx = idx, szToken = token, PointId = pointId }, AnsRvRPointInfo, ReceiveCall);

    /// <summary>Starts a voyage. The speed is the seconds for one tile, the time the seconds for the whole way.</summary>
    public bool ReqRvRMove(uint pointId, double speed, double time, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_RvrMove,
        (idx, token) => new REQ_RVRMOVE { UserIdx = idx, szToken = token, PointId = pointId, Speed = speed, Time = (uint)Math.Max(0, time) },
        AnsRvRMove, ReceiveCall);

    /// <summary>
    /// The choice of payment travels as 1 or 0. What the teleport has cost comes back in the answer
    /// as tickets, points and items, so nothing is deducted here.
    /// </summary>
    public bool ReqRvRTeleport(uint pointId, bool useCashPoint, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_RvrTeleport,
        (idx, token) => new REQ_RVRTELEPORT { UserIdx = idx, szToken = token, PointId = pointId, UseCashPoint = (byte)(useCashPoint ? 1 : 0) },
        AnsRvRTeleport, ReceiveCall);

    /// <summary>Reports that the battleship has arrived.</summary>
    public bool ReqRvRReport(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_RvrReport,
        (idx, token) => new REQ_RVRREPORT { UserIdx = idx, szToken = token }, AnsRvRReport, ReceiveCall);

    public bool ReqRvRStationedList(uint targetPointId, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_RvrStationedList,
        (idx, token) => new REQ_RVRSTATIONEDLIST { UserIdx = idx, szToken = token, PointId = targetPointId },
        AnsRvRStationedList, ReceiveCall);

    /// <summary>The filter is an ERVRRANK_LIST_FILTER.</summary>
    public bool ReqRvRRankList(byte Filter, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_RvrRankingList,
        (idx, token) => new REQ_RVRRANKLIST { UserIdx = idx, szToken = token, Filter = Filter }, AnsRvRRankList, ReceiveCall);

    /// <summary>
    /// Goes through DecodeAny so that the body also runs on a refusal. A refusal with REALM_NONE
    /// leaves the player's realm as it was. The body returns nothing, so the callback gets a plain
    /// SRecv with the code.
    /// </summary>
    private static IRecv AnsRvRJoin(byte[] data) => DecodeAny(data, (ANS_RVRJOIN ans) =>
    {
        // A refusal that names a realm means that the player already belongs to it.
        if (Local is { } player && (IsSuccess(ans.Rtn) || ans.RealmInfo.Type != (byte)EREALM_TYPE.REALM_NONE))
            player.Realm = RealmInfo.Create(ans.RealmInfo);
    });

    /// <summary>
    /// Red comes before blue in the answer. Both lists have the same type, so swapping the
    /// parameters would still compile but give each realm the other's technologies. The element
    /// type selects the overload of Complete.
    /// </summary>
    private static IRecv AnsRvRPointList(byte[] data) => Decode(data, (
        ANS_RVRPOINTLIST ans,
        List<RVR_TECHNOLOGY_INFO> red,
        List<RVR_TECHNOLOGY_INFO> blue,
        List<RVR_BATTLEPOINT_INFO> points) => SRvRPointListRecv.Create(ans.Rtn, Complete(red), Complete(blue), Complete(points)));

    /// <summary>Adds what the server has left out, which is everything still in its first state.</summary>
    private static List<CRvRTechnology> Complete(List<RVR_TECHNOLOGY_INFO> known)
    {
        // Known entries are kept even if the table has no row for them; the loop below only adds.
        var list = known.ConvertAll(info => new CRvRTechnology(info));
        foreach (var row in RealmTechTable.Instance.GetList())
            if (!list.Exists(technology => technology.refId == row.Id))
                list.Add(new CRvRTechnology { refId = row.Id });
        // The added rows stand at the end until this sort, which puts them among the known ones by
        // refId. Both realms' lists therefore follow the same order.
        list.Sort((a, b) => Row.CompareText(a.refId, b.refId));
        return list;
    }

    private static List<CRvRBattlePoint> Complete(List<RVR_BATTLEPOINT_INFO> known)
    {
        // This list is not sorted: known points keep the order of the answer and the missing ones
        // follow in table order. Known points 3 and 1 with table rows 1, 2 and 3 give 3, 1, 2.
        var list = known.ConvertAll(info => new CRvRBattlePoint(info));
        var ids = list.Select(point => point.pointId).ToHashSet();
        foreach (var row in BattlePointTable.Instance.GetList())
        {
            // Add returns false for an id that is already in the set, so one call both skips known
            // points and records new ones. A row id that occurs twice in the table is added once.
            if (!ids.Add(row.Id))
                continue;
            // Only the identity and the maximum come from the table, and the other numbers stay
            // zero. SpotEvent is set because a text left out of a struct initializer would be
            // null.
            list.Add(new CRvRBattlePoint(new RVR_BATTLEPOINT_INFO
            {
                Id = row.Id.ToString(CultureInfo.InvariantCulture),
                MaxPoints = row.MaxPoint,
                PointId = row.Id,
                SpotEvent = "",
            }));
        }
        return list;
    }

    private static IRecv AnsRvRPointInfo(byte[] data) => Decode(data, (ANS_RVRPOINTINFO ans) =>
        SRvRBattlePointRecv.Create(ans.Rtn, new CRvRBattlePoint(ans.Point)));

    private static IRecv AnsRvRMove(byte[] data) => Decode(data, (ANS_RVRMOVE ans) => SRvRMoveRecv.Create(ans.Rtn, ans.MoveInfo));

    /// <summary>
    /// Tickets, points, used items is the order of the counts in ANS_RVRTELEPORT and must stay so.
    /// Apply takes the same lists in another order.
    /// </summary>
    private static IRecv AnsRvRTeleport(byte[] data) => Decode(data, (
        ANS_RVRTELEPORT ans,
        List<TICKET_INFO> tickets,
        List<POINT_INFO> points,
        List<USEITEM_INFO> used) =>
    {
        Apply(points, used, tickets);
        return SRvRTeleportRecv.Create(ans.Rtn, ans.PointId);
    });

    /// <summary>
    /// The SAsset takes the first five lists and the unit levels are the sixth. The levels are not
    /// used here, but naming them makes Decode read them and report an error if they are cut short.
    /// </summary>
    private static IRecv AnsRvRReport(byte[] data) => Decode(data, (ANS_RVRREPORT ans, SAsset reward, List<UNITLEVEL_INFO> _) =>
    {
        // Skipped if there is no local player or he has no realm; the result is still built.
        Local?.Realm?.SetPoint(ans.Point, 0);
        Apply(reward);
        return SRvRReportRecv.Create(ans.Rtn, ans.EventId, reward);
    });

    /// <summary>
    /// As with the point list, red must stay before blue, since both lists have one type and a swap
    /// would go unnoticed.
    /// </summary>
    private static IRecv AnsRvRStationedList(byte[] data) => Decode(data, (
        ANS_RVRSTATIONEDLIST ans,
        List<RVR_CONSOCIATE_INFO> red,
        List<RVR_CONSOCIATE_INFO> blue) => SRvRStationedListRecv.Create(
            ans.Rtn, red.ConvertAll(info => new CConsociate(info)), blue.ConvertAll(info => new CConsociate(info))));

    private static IRecv AnsRvRRankList(byte[] data) => Decode(data, (ANS_RVRRANKLIST ans, List<RANK_INFO> red, List<RANK_INFO> blue) =>
        SRvRRankListRecv.Create(ans.Rtn, red.ConvertAll(info => CRanker.From(info)), blue.ConvertAll(info => CRanker.From(info))));
}
