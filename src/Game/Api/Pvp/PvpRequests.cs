/*
 * Runs player battles from the record and rankings through matching to the start and end. The
 * request methods pass Ask a builder and a handler, and the battle type comes back in the answer
 * to choose where a record belongs. Information and end answers both go through PvpRecord and
 * StorePvp, which keep the local record current. Matching builds a remote player from the
 * opponent's data, and the end handler returns the records from before and after the battle with
 * the reward.
 */
using HttpRecvData;
using OVMod.Data;
using OVMod.Instance;

namespace OVMod.Network;

// Battles against other players' teams. The type is an EPVP_TYPE: team play or tag match.
public partial class HttpNetworkManager
{
    public const string Cmd_Pvp = "pvp";
    public const string Cmd_PvpInfo = "pvpinfo";
    public const string Cmd_MatchingPvp = "matchingpvp";
    /// <summary>
    /// Shared by the start, sent with POST, and the end, sent with DELETE.
    /// </summary>
    public const string Cmd_PvpStage = "pvpstage";
    public const string Cmd_PvpRanking = "pvpranking";
    public const string Cmd_PvpLeagueRanking = "pvpleagueranking";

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

    /// <summary>
    /// The stage id and team index are read inside the builder, so they are taken when Ask runs it.
    /// </summary>
    public bool ReqPvpStart(byte type, Stage stage, Team team, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_PvpStage,
        (idx, token) => new REQ_PVPSTART { UserIdx = idx, szToken = token, StageRefID = stage.Id, TeamId = (uint)team.Index, PvpType = type },
        AnsPvpStart, ReceiveCall);

    public bool ReqPvpEnd(byte type, byte result, uint playTime, uint remained, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.DELETE, Cmd_PvpStage,
        (idx, token) => new REQ_PVPEND { UserIdx = idx, szToken = token, PvpType = type, Result = result, PlayTime = playTime, RemainedUnit = remained },
        AnsPvpEnd, ReceiveCall);

    /// <summary>
    /// Gathers the flat fields of an answer into one record, with the league values in a nested
    /// ranking. The first seven parameters are all uint, so the compiler will not notice two
    /// swapped arguments; keep the order of the answer records.
    /// </summary>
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
        // Stays null if there is no local player or the type is neither of the two below, so
        // callers must expect null.
        CPvPInfo? before = null;
        if (Local is not { } player)
            return before;
        // The right side is read before either target is assigned, so the old record is saved
        // while the new one takes its place. With 4 wins stored and 5 arriving, the caller gets
        // the record with 4.
        if (type == (byte)EPVP_TYPE.TEAMPLAY)
            (before, player.PvPTeamModeInfo) = (player.PvPTeamModeInfo, info);
        else if (type == (byte)EPVP_TYPE.TAGMATCH)
            (before, player.PvPTagModeInfo) = (player.PvPTagModeInfo, info);
        return before;
    }

    private static IRecv AnsPvpInfo(byte[] data) => Decode(data, (ANS_PVPINFO ans) =>
    {
        var info = PvpRecord(ans.Count, ans.Win, ans.Lose, ans.Streak, ans.Rank, ans.LeagueRank, ans.Score, ans.League, ans.Tier);
        // The previous record is of no interest here, so the returned value is dropped.
        StorePvp(ans.PvpType, info);
        if (ans.bReward != 0)
            MailSystem.IncMailCount();
        return SPvpInfoRecv.Create(ans.Rtn, info, ans.bReward);
    });

    /// <summary>
    /// Ranks keep the order in which the server sent them, since ConvertAll changes each entry in
    /// place of the list without sorting.
    /// </summary>
    private static IRecv AnsPvpRank(byte[] data) => Decode(data, (ANS_PVPRANK ans, List<RANK_INFO> ranks) =>
        SRankRecv.Create(ans.Rtn, ranks.ConvertAll(info => CRanker.From(info))));

    private static IRecv AnsPvpLeagueRank(byte[] data) => Decode(data, (ANS_PVPLEAGUERANK ans, List<RANK_INFO> ranks) =>
        SRankRecv.Create(ans.Rtn, ranks.ConvertAll(info => CRanker.From(info))));

    private static IRecv AnsPvpMaching(byte[] data) => Decode(data, (
        ANS_PVPMACHING ans,
        List<ITEM_INFO> items,
        List<TEAM_INFO> teams,
        List<SUnitInfo> units,
        List<POINT_INFO> points) =>
    {
        // The answer counts no ships, so the opponent gets an empty list.
        var opponent = Other(ans.UserIdx, ans.szName, ans.Lev, items, teams, [], units);
        var info = PvpRecord(ans.Count, ans.Win, ans.Lose, ans.Streak, ans.Rank, ans.LeagueRank, ans.Score, ans.League, ans.Tier);
        // The record goes to the remote player and not through StorePvp, which would overwrite the
        // local player's own.
        PlayerManager.BuildPvPTeamRemotePlayer((EPVP_TYPE)ans.PvpType, ans.MachingCount, opponent, info, ans.bDebuff != 0);
        // These points belong to the local player, unlike the other lists in this answer.
        Apply(points);
    });

    /// <summary>
    /// The tickets change when the server confirms the start, not when it is asked for.
    /// </summary>
    private static IRecv AnsPvpStart(byte[] data) => Decode(data, (ANS_PVPSTART _, List<TICKET_INFO> tickets) => Local?.UpdateTickets(tickets, null));

    private static IRecv AnsPvpEnd(byte[] data) => Decode(data, (ANS_PVPEND ans, SAsset reward, List<UNITLEVEL_INFO> _) =>
    {
        var after = PvpRecord(ans.Count, ans.Win, ans.Lose, ans.Streak, ans.Rank, ans.LeagueRank, ans.Score, ans.League, ans.Tier);
        // Call this once for an answer: a second call would return the new record as the previous
        // one, and the result would show no change.
        var before = StorePvp(ans.PvpType, after);
        Apply(reward);
        // The previous record may be null here, and the receiver of the result has to allow for
        // that.
        return SPvPEndRecv.Create(ans.Rtn, (ERESULT_TYPE)ans.Result, before, after, reward);
    });
}
