using System.Globalization;
using HttpRecvData;
using OVMod.Data;
using OVMod.Instance;

namespace OVMod.Network;

// The map of the realm war: joining a realm, moving, and the state of the points. The realm-war system shows the answers on its map.
public partial class HttpNetworkManager
{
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

    private static IRecv AnsRvRJoin(byte[] data)
    {
        if (!Read<ANS_RVRJOIN>(data, out var ans))
            return Cut(ans.Rtn);
        // A refusal that names a realm means that the player already belongs to it.
        if (Local is { } player && (IsSuccess(ans.Rtn) || ans.RealmInfo.Type != (byte)EREALM_TYPE.REALM_NONE))
            player.Realm = RealmInfo.Create(ans.RealmInfo);
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsRvRPointList(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_RVRPOINTLIST>();
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (!IsSuccess(ans.Rtn))
            return SRvRPointListRecv.Create(ans.Rtn, null, null, null);
        var red = Technologies(reader, ans.RedTechListNum);
        var blue = Technologies(reader, ans.BlueTechListNum);
        var points = reader.ReadList<RVR_BATTLEPOINT_INFO>(ans.PointListNum).ConvertAll(info => new CRvRBattlePoint(info));
        if (reader.IsShort)
            return Cut(ans.Rtn);
        Complete(red);
        Complete(blue);
        Complete(points);
        return SRvRPointListRecv.Create(ans.Rtn, red, blue, points);
    }

    private static List<CRvRTechnology> Technologies(CPacketReader reader, int count) =>
        reader.ReadList<RVR_TECHNOLOGY_INFO>(count).ConvertAll(info => new CRvRTechnology(info));

    /// <summary>Adds what the server has left out, which is everything still in its first state.</summary>
    private static void Complete(List<CRvRTechnology> list)
    {
        foreach (var row in RealmTechTable.Instance.GetList())
            if (!list.Exists(technology => technology.refId == row.Id))
                list.Add(new CRvRTechnology { refId = row.Id });
        list.Sort((a, b) => Row.CompareText(a.refId, b.refId));
    }

    private static void Complete(List<CRvRBattlePoint> list)
    {
        var known = list.Select(point => point.pointId).ToHashSet();
        foreach (var row in BattlePointTable.Instance.GetList())
        {
            if (!known.Add(row.Id))
                continue;
            list.Add(new CRvRBattlePoint(new RVR_BATTLEPOINT_INFO
            {
                Id = row.Id.ToString(CultureInfo.InvariantCulture),
                MaxPoints = row.MaxPoint,
                PointId = row.Id,
                SpotEvent = "",
            }));
        }
    }

    private static IRecv AnsRvRPointInfo(byte[] data) => Read<ANS_RVRPOINTINFO>(data, out var ans)
        ? SRvRBattlePointRecv.Create(ans.Rtn, IsSuccess(ans.Rtn) ? new CRvRBattlePoint(ans.Point) : null)
        : Cut(ans.Rtn);

    private static IRecv AnsRvRMove(byte[] data) => Read<ANS_RVRMOVE>(data, out var ans)
        ? SRvRMoveRecv.Create(ans.Rtn, ans.MoveInfo)
        : Cut(ans.Rtn);

    private static IRecv AnsRvRTeleport(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_RVRTELEPORT>();
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
        {
            var costs = ReadCosts(reader, ans.TicketInfoNum, ans.PointInfoNum, ans.UseItemInfoNum);
            if (reader.IsShort)
                return Cut(ans.Rtn);
            InGroup((player, group) => costs.Pay(player, group));
        }
        return SRvRTeleportRecv.Create(ans.Rtn, ans.PointId);
    }

    private static IRecv AnsRvRReport(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_RVRREPORT>();
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (!IsSuccess(ans.Rtn))
            return SRvRReportRecv.Create(ans.Rtn, ans.EventId, null);
        var reward = ReadReward(reader, ans.Lev, ans.Exp, ans.TicketInfoNum, ans.PointInfoNum, ans.ItemInfoNum, ans.DecalInfoNum, ans.UnitInfoNum);
        reader.ReadList<UNITLEVEL_INFO>(ans.UnitLevelInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        Local?.Realm?.SetPoint(ans.Point, 0);
        Apply(reward);
        return SRvRReportRecv.Create(ans.Rtn, ans.EventId, reward);
    }

    private static IRecv AnsRvRStationedList(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_RVRSTATIONEDLIST>();
        var isSuccess = IsSuccess(ans.Rtn);
        var red = reader.ReadList<RVR_CONSOCIATE_INFO>(isSuccess ? ans.RedConsociateInfoNum : 0);
        var blue = reader.ReadList<RVR_CONSOCIATE_INFO>(isSuccess ? ans.BlueConsociateInfoNum : 0);
        return reader.IsShort ? Cut(ans.Rtn) : SRvRStationedListRecv.Create(
            ans.Rtn, red.ConvertAll(info => new CConsociate(info)), blue.ConvertAll(info => new CConsociate(info)));
    }

    private static IRecv AnsRvRRankList(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_RVRRANKLIST>();
        var red = reader.ReadList<RANK_INFO>(ans.RedRankInfoNum);
        var blue = reader.ReadList<RANK_INFO>(ans.BlueRankInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        return IsSuccess(ans.Rtn)
            ? SRvRRankListRecv.Create(ans.Rtn, red.ConvertAll(info => CRanker.From(info)), blue.ConvertAll(info => CRanker.From(info)))
            : SRvRRankListRecv.Create(ans.Rtn, null, null);
    }
}
