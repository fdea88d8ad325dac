using OVMod.Data;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.Social;

namespace OVMod.Server.Api.Pvp;

/// <summary>A player's business with one arena: the opponent found, and what the week has brought.</summary>
[Stored("ArenaState")]
public sealed class ArenaState
{
    public sealed class Arena
    {
        public ulong Opponent;

        /// <summary>Searches paid since the last battle; each makes the next one dearer.</summary>
        public uint Searches;

        public bool IsFighting;
        public int Week;
        public uint FightsInWeek, HighestLeague;
    }

    public Arena TeamPlay = new(), TagMatch = new();

    public Arena Of(EPVP_TYPE type) => type == EPVP_TYPE.TAGMATCH ? TagMatch : TeamPlay;
}

/// <summary>Battles against the teams of other players, which the computer leads.</summary>
public static class PvpRequests
{
    private const int RankedAtMost = 100;
    private const int WeeksInSeason = 4;
    private const int Candidates = 5;

    /// <summary>The player's standing. In a new week the last one's pay comes by mail.</summary>
    [Request<ANS_PVPINFO>(EHttpVer.POST, HttpNetworkManager.Cmd_PvpInfo)]
    public static byte[] Info(Call call)
    {
        var type = Type(call.Read<REQ_PVPINFO>().PvpType);
        var isPaid = PayWeek(call, type);
        Forfeit(call, type);
        var (standing, rank, leagueRank, bracket) = Look(call, type, call.User);
        return Answer.Of(new ANS_PVPINFO
        {
            PvpType = (byte)type,
            bReward = isPaid ? (byte)1 : (byte)0,
            Count = standing.Count,
            Win = standing.Win,
            Lose = standing.Lose,
            Streak = standing.Streak,
            Rank = rank,
            LeagueRank = leagueRank,
            Score = standing.Score,
            League = (byte)(bracket?.League ?? 0),
            Tier = (byte)(bracket?.Tier ?? 0),
        });
    }

    [Request<ANS_PVPRANK>(EHttpVer.POST, HttpNetworkManager.Cmd_PvpRanking)]
    public static byte[] Ranking(Call call)
    {
        var type = Type(call.Read<REQ_PVPRANK>().PvpType);
        return Answer.Of(new ANS_PVPRANK { PvpType = (byte)type }, Ranks(call, type, null));
    }

    [Request<ANS_PVPLEAGUERANK>(EHttpVer.POST, HttpNetworkManager.Cmd_PvpLeagueRanking)]
    public static byte[] LeagueRanking(Call call)
    {
        var request = call.Read<REQ_PVPLEAGUERANK>();
        var type = Type(request.PvpType);
        return Answer.Of(new ANS_PVPLEAGUERANK { PvpType = (byte)type, PvpLeague = request.PvpLeague }, Ranks(call, type, request.PvpLeague));
    }

    /// <summary>Finds an opponent of about the same score. The one found stays until the player pays for another.</summary>
    [Request<ANS_PVPMACHING>(EHttpVer.POST, HttpNetworkManager.Cmd_MatchingPvp)]
    public static byte[] Match(Call call)
    {
        var request = call.Read<REQ_PVPMACHING>();
        var type = Type(request.PvpType);
        Forfeit(call, type);
        var arena = call.My<ArenaState>().Of(type);
        List<POINT_INFO> points = [];
        if (arena.Opponent == 0 || request.bNewMatching != 0)
        {
            if (arena.Opponent != 0)
            {
                points = call.My<Wallet>().Pay(EPOINT_TYPE.GAME_POINTS, Settings.Number("SEARCH_NEW_OPPONENT_BASE_COST", 0)
                    + (Settings.Number("SEARTH_NEW_OPPONENT_COST_PER_COUNT", 0) * arena.Searches));
                arena.Searches++;
            }

            arena.Opponent = FindOpponent(call, type, arena.Opponent);
        }

        var other = arena.Opponent;
        var (standing, rank, leagueRank, bracket) = Look(call, type, other);
        var teams = call.Ledger.Of<Teams>(other).All;
        var team = teams.Find(t => t.TeamId == call.Ledger.Of<Profile>(other).ActiveTeam && Teams.Members(t).Count > 0);
        if (team.szName is null)
            team = teams.Find(t => Teams.Members(t).Count > 0);
        var units = call.Ledger.Of<Barracks>(other).Units.FindAll(u => Teams.Members(team).Contains(u.UnitInfo.Idx));
        var worn = units.SelectMany(u => u.EquipInfo ?? []).Select(e => e.EquipId).ToHashSet();
        return Answer.Of(
            new ANS_PVPMACHING
            {
                PvpType = (byte)type,
                MachingCount = arena.Searches,
                UserIdx = other,
                szName = call.Server.Accounts.Name(other),
                Lev = call.Ledger.Of<Profile>(other).Lev,
                Count = standing.Count,
                Win = standing.Win,
                Lose = standing.Lose,
                Streak = standing.Streak,
                Rank = rank,
                LeagueRank = leagueRank,
                Score = standing.Score,
                League = (byte)(bracket?.League ?? 0),
                Tier = (byte)(bracket?.Tier ?? 0),
            },
            call.Ledger.Of<Bag>(other).Items.FindAll(i => worn.Contains(i.Idx)),
            new List<TEAM_INFO> { team },
            units,
            points);
    }

    [Request<ANS_PVPSTART>(EHttpVer.POST, HttpNetworkManager.Cmd_PvpStage)]
    public static byte[] Start(Call call)
    {
        var request = call.Read<REQ_PVPSTART>();
        var type = Type(request.PvpType);
        var arena = call.My<ArenaState>().Of(type);
        var stage = StageTable.Instance.Find(request.StageRefID);
        var teams = call.My<Teams>();
        Refusal.Unless(stage?.Category == $"PVP_{type}" && call.My<Profile>().Lev >= stage.RequireLevel);
        Refusal.Unless(arena.Opponent != 0 && Teams.Members(teams.All[teams.At(request.TeamId)]).Count > 0);
        var delivery = new Delivery(call);
        delivery.Spend(type == EPVP_TYPE.TAGMATCH ? ETICKET_TYPE.TAG_TICKET : ETICKET_TYPE.PVP_TICKET, 1);
        arena.IsFighting = true;
        return Answer.Of(new ANS_PVPSTART { PvpType = (byte)type }, delivery.Tickets);
    }

    [Request<ANS_PVPEND>(EHttpVer.DELETE, HttpNetworkManager.Cmd_PvpStage)]
    public static byte[] End(Call call)
    {
        var request = call.Read<REQ_PVPEND>();
        var type = Type(request.PvpType);
        var arena = call.My<ArenaState>().Of(type);
        Refusal.Unless(arena.IsFighting && request.Result <= (byte)ERESULT_TYPE.Draw);
        PayWeek(call, type);

        // Nobody wins without a unit left.
        var result = request is { Result: (byte)ERESULT_TYPE.Win, RemainedUnit: 0 } ? ERESULT_TYPE.Draw : (ERESULT_TYPE)request.Result;
        var delivery = new Delivery(call);
        Score(call, type, result);
        delivery.Earn(nameof(EPOINT_TYPE.PVP_POINTS), result switch { ERESULT_TYPE.Win => 12, ERESULT_TYPE.Draw => 6, _ => 3 });
        (arena.IsFighting, arena.Opponent, arena.Searches) = (false, 0, 0);
        arena.FightsInWeek++;

        var (standing, rank, leagueRank, bracket) = Look(call, type, call.User);
        if (bracket is { AchieveReward: { } reward } && bracket.League > arena.HighestLeague)
        {
            arena.HighestLeague = bracket.League;
            delivery.Give(reward.Type, reward.Value);
        }

        return Answer.Of(
            new ANS_PVPEND
            {
                PvpType = (byte)type,
                Result = (byte)result,
                Count = standing.Count,
                Win = standing.Win,
                Lose = standing.Lose,
                Streak = standing.Streak,
                Rank = rank,
                LeagueRank = leagueRank,
                Score = standing.Score,
                League = (byte)(bracket?.League ?? 0),
                Tier = (byte)(bracket?.Tier ?? 0),
                Lev = delivery.Lev,
                Exp = delivery.Exp,
            },
            [.. delivery.Lists, null]);
    }

    /// <summary>Whoever is back without a report has left the battle, and lost it.</summary>
    private static void Forfeit(Call call, EPVP_TYPE type)
    {
        var arena = call.My<ArenaState>().Of(type);
        if (!arena.IsFighting)
            return;
        Score(call, type, ERESULT_TYPE.Lose);
        (arena.IsFighting, arena.Opponent, arena.Searches) = (false, 0, 0);
    }

    private static EPVP_TYPE Type(byte type)
    {
        Refusal.Unless(Enum.IsDefined((EPVP_TYPE)type));
        return (EPVP_TYPE)type;
    }

    private static (Standing Standing, uint Rank, uint LeagueRank, PvPInfo? Bracket) Look(Call call, EPVP_TYPE type, ulong user)
    {
        var ladder = call.Ledger.Shared<Ladder>();
        var standing = ladder.Of(type, user);
        var rank = ladder.RankOf(type, user);
        return (standing, rank, ladder.RankInLeague(type, user), Ladder.Bracket(type, rank, standing.Score));
    }

    private static List<RANK_INFO> Ranks(Call call, EPVP_TYPE type, uint? league)
    {
        var ranks = new List<RANK_INFO>();
        foreach (var (user, standing) in call.Ledger.Shared<Ladder>().All(type).OrderByDescending(s => s.Value.Score))
        {
            var bracket = Ladder.Bracket(type, 1, standing.Score);
            if (league is not null && bracket?.League != league)
                continue;
            ranks.Add(new RANK_INFO
            {
                UserIdx = user,
                szName = call.Server.Accounts.Name(user),
                Icon = call.Ledger.Of<Profile>(user).Icon,
                Rank = (uint)ranks.Count + 1,
                Score = standing.Score,
                League = (byte)(bracket?.League ?? 0),
                Tier = (byte)(bracket?.Tier ?? 0),
            });
            if (ranks.Count == RankedAtMost)
                break;
        }

        return ranks;
    }

    private static ulong FindOpponent(Call call, EPVP_TYPE type, ulong last)
    {
        var ladder = call.Ledger.Shared<Ladder>();
        var score = (long)ladder.Of(type, call.User).Score;
        var near = ladder.All(type)
            .Where(s => s.Key != call.User && s.Key != last && call.Ledger.Of<Teams>(s.Key).All.Exists(t => Teams.Members(t).Count > 0))
            .OrderBy(s => Math.Abs(s.Value.Score - score))
            .Take(Candidates)
            .ToList();
        Refusal.Unless(near.Count > 0, DEF.DB_NODATA);
        return near[Random.Shared.Next(near.Count)].Key;
    }

    /// <summary>By the bracket that the player stands in; a streak adds a little.</summary>
    private static void Score(Call call, EPVP_TYPE type, ERESULT_TYPE result)
    {
        var ladder = call.Ledger.Shared<Ladder>();
        var rank = ladder.RankOf(type, call.User);
        ref var standing = ref ladder.Of(type, call.User);
        var bracket = Ladder.Bracket(type, rank, standing.Score);
        var change = 0;
        if (result == ERESULT_TYPE.Win)
        {
            change = (bracket?.WinScore ?? 0) + (int)(2 * Math.Min(5, standing.Streak));
            standing.Win++;
            standing.Streak++;
        }
        else
        {
            change = (result == ERESULT_TYPE.Draw ? bracket?.DrawScore : bracket?.LoseScore) ?? 0;
            if (result == ERESULT_TYPE.Draw)
                standing.Draw++;
            else
                standing.Lose++;
            standing.Streak = 0;
        }

        standing.Score = (uint)Math.Max(0, standing.Score + change);
    }

    private static bool PayWeek(Call call, EPVP_TYPE type)
    {
        var arena = call.My<ArenaState>().Of(type);
        var week = (int)((call.Now - DateTime.UnixEpoch).TotalDays + 3) / 7;
        if (arena.Week == week)
            return false;
        var (standing, rank, _, bracket) = Look(call, type, call.User);
        var rewards = new List<(string Text, MatchInfo.Reward Reward)>();
        if (arena.FightsInWeek > 0)
        {
            MatchInfo? part = type == EPVP_TYPE.TAGMATCH
                ? PvPTagmatchParticipationRewardTable.Instance.FindWithCount(standing.Count)
                : PvPTeamplayParticipationRewardTable.Instance.FindWithCount(standing.Count);
            rewards.AddRange((bracket?.WeeklyRewardList ?? []).Concat(part?.WeeklyRewardList ?? []).Select(r => ("MAIL_PVP_WEEK", r)));
            if (arena.Week / WeeksInSeason != week / WeeksInSeason)
                rewards.AddRange((bracket?.SeasonRewardList ?? []).Select(r => ("MAIL_PVP_SEASON", r)));
        }

        foreach (var (text, reward) in rewards)
            call.My<Mailbox>().Mails.Add(Mailbox.Write(call, text, reward.Type, reward.Value));
        (arena.Week, arena.FightsInWeek) = (week, 0);
        return rewards.Count > 0;
    }
}
