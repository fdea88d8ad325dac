using HttpRecvData;
using OVMod.Data;
using OVMod.Instance;

namespace OVMod.Network;

// Battles against other players' teams. The type is an EPVP_TYPE: team play or tag match.
public partial class HttpNetworkManager
{
    public bool ReqPvpInfo(byte type, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_PvpInfo,
        (idx, token) => new REQ_PVPINFO { UserIdx = idx, szToken = token, PvpType = type }, AnsPvpInfo, ReceiveCall);

    public bool ReqPvpRank(byte type, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_PvpRanking,
        (idx, token) => new REQ_PVPRANK { UserIdx = idx, szToken = token, PvpType = type }, AnsPvpRank, ReceiveCall);

    public bool ReqPvpLeagueRank(byte type, byte league, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_PvpLeagueRanking,
        (idx, token) => new REQ_PVPLEAGUERANK { UserIdx = idx, szToken = token, PvpType = type, PvpLeague = league },
        AnsPvpLeagueRank, ReceiveCall);

    /// <summary>Finds an opponent. With <paramref name="bNewMatching"/> 1, it is another one than the last.</summary>
    public bool ReqPvpMaching(byte type, byte bNewMatching, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_MatchingPvp,
        (idx, token) => new REQ_PVPMACHING { UserIdx = idx, szToken = token, PvpType = type, bNewMatching = bNewMatching },
        AnsPvpMaching, ReceiveCall);

    public bool ReqPvpStart(byte type, Stage stage, Team team, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_PvpStage,
        (idx, token) => new REQ_PVPSTART { UserIdx = idx, szToken = token, StageRefID = stage.Id, TeamId = (uint)team.Index, PvpType = type },
        AnsPvpStart, ReceiveCall);

    public bool ReqPvpEnd(byte type, byte result, uint playTime, uint remained, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.DELETE, Cmd_PvpStage,
        (idx, token) => new REQ_PVPEND { UserIdx = idx, szToken = token, PvpType = type, Result = result, PlayTime = playTime, RemainedUnit = remained },
        AnsPvpEnd, ReceiveCall);

    private static CPvPInfo PvpRecord(
        uint Count, uint Win, uint Lose, uint Streak, uint Rank, uint LeagueRank, uint Score, byte League, byte Tier) => new()
        {
            count = Count,
            win = Win,
            lose = Lose,
            streak = Streak,
            ranking = new CRanking { league = League, rank = Rank, leagueRank = LeagueRank, tier = Tier, score = Score },
        };

    /// <summary>Stores the player's record for a type of battle and returns the previous one. Records of other types are not stored.</summary>
    private static CPvPInfo? StorePvp(byte type, CPvPInfo info)
    {
        CPvPInfo? before = null;
        if (Local is not { } player)
            return before;
        if (type == (byte)EPVP_TYPE.TEAMPLAY)
            (before, player.PvPTeamModeInfo) = (player.PvPTeamModeInfo, info);
        else if (type == (byte)EPVP_TYPE.TAGMATCH)
            (before, player.PvPTagModeInfo) = (player.PvPTagModeInfo, info);
        return before;
    }

    private static IRecv AnsPvpInfo(byte[] data)
    {
        if (!Read<ANS_PVPINFO>(data, out var ans))
            return Cut(ans.Rtn);
        if (!IsSuccess(ans.Rtn))
            return SPvpInfoRecv.Create(ans.Rtn, null, ans.bReward);
        var info = PvpRecord(ans.Count, ans.Win, ans.Lose, ans.Streak, ans.Rank, ans.LeagueRank, ans.Score, ans.League, ans.Tier);
        StorePvp(ans.PvpType, info);
        if (ans.bReward != 0)
            MailSystem.IncMailCount();
        return SPvpInfoRecv.Create(ans.Rtn, info, ans.bReward);
    }

    private static IRecv AnsPvpRank(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_PVPRANK>();
        return Ranking(reader, ans.Rtn, ans.RankInfoNum);
    }

    private static IRecv AnsPvpLeagueRank(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_PVPLEAGUERANK>();
        return Ranking(reader, ans.Rtn, ans.RankInfoNum);
    }

    private static IRecv Ranking(CPacketReader reader, ushort Rtn, int count)
    {
        var ranks = reader.ReadList<RANK_INFO>(count);
        return reader.IsShort ? Cut(Rtn) : SRankRecv.Create(Rtn, IsSuccess(Rtn) ? ranks.ConvertAll(info => CRanker.From(info)) : null);
    }

    private static IRecv AnsPvpMaching(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_PVPMACHING>();
        var opponent = ReadOther(reader, ans.ItemInfoNum, ans.TeamInfoNum, 0, ans.UnitInfoNum) with
        {
            PlayerId = IdxText(ans.UserIdx),
            Name = ans.szName,
            Lev = ans.Lev,
        };
        var points = reader.ReadList<POINT_INFO>(ans.PointInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
        {
            if (opponent.UnitInfo is [var leader, ..])
                opponent.Icon = leader.UnitInfo.UnitRefId;
            if (opponent.TeamInfo is [var team, ..])
                opponent.ActiveTeam = team.TeamId;
            var info = PvpRecord(ans.Count, ans.Win, ans.Lose, ans.Streak, ans.Rank, ans.LeagueRank, ans.Score, ans.League, ans.Tier);
            PlayerManager.BuildPvPTeamRemotePlayer((EPVP_TYPE)ans.PvpType, ans.MachingCount, opponent, info, ans.bDebuff != 0);
            Apply(points);
        }
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsPvpStart(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_PVPSTART>();
        var tickets = reader.ReadList<TICKET_INFO>(ans.TicketInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
            Local?.UpdateTickets(tickets, null);
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsPvpEnd(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_PVPEND>();
        var reward = ReadReward(reader, ans.Lev, ans.Exp, ans.TicketInfoNum, ans.PointInfoNum, ans.ItemInfoNum, ans.DecalInfoNum, ans.UnitInfoNum);
        reader.ReadList<UNITLEVEL_INFO>(ans.UnitLevelInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        CPvPInfo? before = null, after = null;
        if (IsSuccess(ans.Rtn))
        {
            after = PvpRecord(ans.Count, ans.Win, ans.Lose, ans.Streak, ans.Rank, ans.LeagueRank, ans.Score, ans.League, ans.Tier);
            before = StorePvp(ans.PvpType, after);
            Apply(reward);
        }
        return SPvPEndRecv.Create(ans.Rtn, (ERESULT_TYPE)ans.Result, before, after, reward);
    }
}
