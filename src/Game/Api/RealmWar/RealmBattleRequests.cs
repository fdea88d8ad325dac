using HttpRecvData;

namespace OVMod.Network;

// Battles for the points of the realm war.
public partial class HttpNetworkManager
{
    public bool ReqRvRTeamplayStart(uint pointId, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_RvrStartTeamPlay,
        (idx, token) => new REQ_RVRTEAMPLAYSTART { UserIdx = idx, szToken = token, PointId = pointId }, AnsRvRTeamplayStart, ReceiveCall);

    public bool ReqRvRTeamplayEnd(uint pointId, byte result, uint playTime, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_RvrEndTeamPlay,
        (idx, token) => new REQ_RVRTEAMPLAYEND { UserIdx = idx, szToken = token, PointId = pointId, PlayTime = playTime, Result = result },
        AnsRvRTeamplayEnd, ReceiveCall);

    public bool ReqRvRShipBattleStart(uint pointId, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_RvrStartShipBattle,
        (idx, token) => new REQ_RVRSHIPBATTLESTART { UserIdx = idx, szToken = token, PointId = pointId }, AnsRvRShipBattleStart, ReceiveCall);

    public bool ReqRvRShipBattleEnd(uint pointId, byte result, uint playTime, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_RvrEndShipBattle,
        (idx, token) => new REQ_RVRSHIPBATTLEEND { UserIdx = idx, szToken = token, PointId = pointId, PlayTime = playTime, Result = result },
        AnsRvRShipBattleEnd, ReceiveCall);

    // Only "success with information" has an opponent. After a plain success there is none, and no lists follow.

    private static IRecv AnsRvRTeamplayStart(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_RVRTEAMPLAYSTART>();
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (ans.Rtn != SUCCESS_WITHINFO)
            return SRvRStartRecv.Create(ans.Rtn, ans.PointId, null);
        var opponent = ReadOther(reader, ans.ItemInfoNum, ans.TeamInfoNum, ans.BattleShipInfoNum, ans.UnitInfoNum) with
        {
            PlayerId = IdxText(ans.UserIdx),
            Name = ans.szName,
            Lev = ans.Lev,
            RealmInfo = ans.RealmInfo,
            ShipRefId = ans.ShipRefId,
        };
        if (opponent.TeamInfo is [var first, ..])
            opponent.ActiveTeam = first.TeamId;
        return reader.IsShort ? Cut(ans.Rtn) : SRvRStartRecv.Create(ans.Rtn, ans.PointId, opponent);
    }

    private static IRecv AnsRvRShipBattleStart(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_RVRSHIPBATTLESTART>();
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (ans.Rtn != SUCCESS_WITHINFO)
            return SRvRStartRecv.Create(ans.Rtn, ans.PointId, null);
        var tickets = reader.ReadList<TICKET_INFO>(ans.TicketInfoNum);
        var opponent = ReadOther(reader, ans.ItemInfoNum, ans.TeamInfoNum, ans.BattleShipInfoNum, ans.UnitInfoNum) with
        {
            PlayerId = IdxText(ans.UserIdx),
            Name = ans.szName,
            Lev = ans.Lev,
            RealmInfo = ans.RealmInfo,
            ShipRefId = ans.ShipRefId,
        };
        if (reader.IsShort)
            return Cut(ans.Rtn);
        InGroup((player, group) => player.UpdateTickets(tickets, group));
        return SRvRStartRecv.Create(ans.Rtn, ans.PointId, opponent);
    }

    private static IRecv AnsRvRTeamplayEnd(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_RVRTEAMPLAYEND>();
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (!IsSuccess(ans.Rtn))
            return SRvREndRecv.Create(ans.Rtn, (ERESULT_TYPE)ans.Result, null, null);
        var reward = ReadReward(reader, ans.Lev, ans.Exp, ans.TicketInfoNum, ans.PointInfoNum, ans.ItemInfoNum, ans.DecalInfoNum, ans.UnitInfoNum);
        reader.ReadList<UNITLEVEL_INFO>(ans.UnitLevelInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        Apply(reward);
        Local?.UpdateRvRRank(CRanking.From(ans.RankInfo));
        return SRvREndRecv.Create(ans.Rtn, (ERESULT_TYPE)ans.Result, new CRvRBattlePoint(ans.RvRBattlePointInfo), reward);
    }

    private static IRecv AnsRvRShipBattleEnd(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_RVRSHIPBATTLEEND>();
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (!IsSuccess(ans.Rtn))
            return SRvREndRecv.Create(ans.Rtn, (ERESULT_TYPE)ans.Result, null, null);
        var reward = ReadReward(reader, ans.Lev, ans.Exp, ans.TicketInfoNum, ans.PointInfoNum, ans.ItemInfoNum, ans.DecalInfoNum, ans.UnitInfoNum);
        reader.ReadList<UNITLEVEL_INFO>(ans.UnitLevelInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        Local?.UpdateRvRRank(CRanking.From(ans.RankInfo));
        Apply(reward);
        return SRvREndRecv.Create(ans.Rtn, (ERESULT_TYPE)ans.Result, new CRvRBattlePoint(ans.RvRBattlePointInfo), reward);
    }
}
