/*
 * Serves the arena requests, for which a player's ArenaState holds the current opponent and
 * whether a battle runs, and the shared Ladder holds the scores. Match stores an opponent, Start
 * needs one and marks the battle as running, and End accepts a report only while that mark is set.
 * Reported and forfeited battles are both closed by Score, which also clears the opponent. Nothing
 * happens by itself when a week ends: PayWeek settles it when a request calls it, and Info and End
 * do so before they score a battle.
 */
using OVMod.Data;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.Social;
using OVMod.Server.Api.Stages;

namespace OVMod.Server.Api.Pvp;

/// <summary>Requests for arena battles against the teams of other players, which the computer controls.</summary>
public static class PvpRequests
{
    private const int RankedAtMost = 100;
    /// <summary>
    /// A season's number is the week's number divided by 4, so seasons begin in the same week for
    /// all players.
    /// </summary>
    private const int WeeksInSeason = 4;

    /// <summary>Sends the player's rank, and tells once of new pay that waits in his mail.</summary>
    [Request<ANS_PVPINFO>(EHttpVer.POST, HttpNetworkManager.Cmd_PvpInfo)]
    public static byte[] Info(Call call)
    {
        var type = Type(call.Read<REQ_PVPINFO>().PvpType);
        // The week turns first, so that a battle forfeited on the next line counts for the new
        // week and the record sent below already has the score of a new season.
        PayWeek(call, type);
        Forfeit(call, type);
        var arena = call.My<ArenaState>().Of(type);
        // New pay is told only while its mail is still in the mailbox. Clearing the id afterwards
        // keeps the next request from telling of it again.
        var isPaid = call.My<Mailbox>().Mails.Exists(mail => mail.MailId == arena.NewPay);
        arena.NewPay = "";
        return Answer.Of(Look(call, type, call.User).Record with { bReward = isPaid ? (byte)1 : (byte)0 });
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

    /// <summary>Finds an opponent of about the same strength. The same opponent is sent again until the player pays for another one.</summary>
    [Request<ANS_PVPMACHING>(EHttpVer.POST, HttpNetworkManager.Cmd_MatchingPvp)]
    public static byte[] Match(Call call)
    {
        var request = call.Read<REQ_PVPMACHING>();
        var type = Type(request.PvpType);
        RequireUnlocked(call, type);
        Forfeit(call, type);
        var arena = call.My<ArenaState>().Of(type);
        List<POINT_INFO> points = [];
        // The first search after a battle is free, because Score sets the opponent to 0. Only
        // replacing an opponent costs coins.
        if (arena.Opponent == 0 || request.bNewMatching != 0)
        {
            if (arena.Opponent != 0)
            {
                // The price is taken before the counter rises, so the first replacement is priced
                // with 0 searches and the second with 1.
                points = call.My<Wallet>().Pay(EPOINT_TYPE.GAME_POINTS, Prices.OtherOpponentCoins(arena.Searches));
                arena.Searches++;
            }

            // The opponent being replaced and the one last fought are both passed, so that neither
            // is drawn again.
            arena.Opponent = Opponents.Find(call, type, arena.Opponent, arena.Fought);
        }

        var other = arena.Opponent;
        var (team, units) = Opponents.TeamOf(call, other);
        // Of the opponent's bag, only the items that his fighting units wear are sent.
        var worn = units.SelectMany(u => u.EquipInfo ?? []).Select(e => e.EquipId).ToHashSet();
        var record = Look(call, type, other).Record;
        return Answer.Of(
            new ANS_PVPMACHING
            {
                PvpType = (byte)type,
                Count = record.Count, Win = record.Win, Lose = record.Lose, Streak = record.Streak, Score = record.Score,
                Rank = record.Rank, LeagueRank = record.LeagueRank, League = record.League, Tier = record.Tier,
                bDebuff = type == EPVP_TYPE.TEAMPLAY && Opponents.IsOverwhelming(call, other) ? (byte)1 : (byte)0,
                MachingCount = arena.Searches,
                UserIdx = other,
                szName = call.Server.Accounts.Name(other),
                Lev = call.Ledger.Of<Profile>(other).Lev,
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
        RequireUnlocked(call, type);
        // An unknown stage gives a null category and fails the comparison, so stage is not null
        // below. A team battle needs the category PVP_TEAMPLAY.
        Refusal.Unless(stage?.Category == $"PVP_{type}" && arena.Opponent != 0);
        var (delivery, _) = Sortie.Begin(call, stage!, Teams.Members(teams.All[teams.At(request.TeamId)]));
        delivery.Spend(type == EPVP_TYPE.TAGMATCH ? ETICKET_TYPE.TAG_TICKET : ETICKET_TYPE.PVP_TICKET, 1);
        // From here on End accepts a report, while Info or Match for the same arena counts the
        // battle as lost.
        arena.IsFighting = true;
        return Answer.Of(new ANS_PVPSTART { PvpType = (byte)type }, delivery.Tickets);
    }

    [Request<ANS_PVPEND>(EHttpVer.DELETE, HttpNetworkManager.Cmd_PvpStage)]
    public static byte[] End(Call call)
    {
        var request = call.Read<REQ_PVPEND>();
        var type = Type(request.PvpType);
        var arena = call.My<ArenaState>().Of(type);
        // Score clears IsFighting, so a second report of the same battle is refused.
        Refusal.Unless(arena.IsFighting && request.Result <= (byte)ERESULT_TYPE.Draw);
        // If the week has turned during the battle, the old week is paid from the standing without
        // it, and the battle counts for the new one.
        PayWeek(call, type);

        // A victory needs at least one remaining unit.
        var result = request is { Result: (byte)ERESULT_TYPE.Win, RemainedUnit: 0 } ? ERESULT_TYPE.Draw : (ERESULT_TYPE)request.Result;
        var sortie = call.My<Sortie>();
        // A victory or a draw, including a victory that was lowered to a draw above, has to pass
        // the sortie's check. This needs the sortie's stage, which is cleared only afterwards.
        if (result != ERESULT_TYPE.Lose)
        {
            var stage = StageTable.Instance.Find(sortie.Stage);
            Refusal.Unless(stage?.Category == $"PVP_{type}");
            sortie.RequireFought(call, stage!);
        }

        sortie.Stage = "";
        var delivery = new Delivery(call);
        Score(call, type, result);
        var pay = result switch { ERESULT_TYPE.Win => "PVP_POINTS_FOR_WIN", ERESULT_TYPE.Draw => "PVP_POINTS_FOR_DRAW", _ => "PVP_POINTS_FOR_LOSE" };
        delivery.Earn(nameof(EPOINT_TYPE.PVP_POINTS), Settings.Number(pay, 0));
        // Read after Score, so that the league reached by this very battle decides about the
        // reward.
        var (record, bracket) = Look(call, type, call.User);
        // A league's reward is paid once: a player whose highest league is 3 and who falls to 2
        // gets nothing for returning to 3. A rise from 1 straight to 3 pays only the reward of 3.
        if (bracket is { AchieveReward: { } reward } && bracket.League > arena.HighestLeague)
        {
            arena.HighestLeague = bracket.League;
            delivery.Give(reward.Type, reward.Value);
        }

        return Answer.Of(
            new ANS_PVPEND
            {
                PvpType = (byte)type,
                Count = record.Count, Win = record.Win, Lose = record.Lose, Streak = record.Streak, Score = record.Score,
                Rank = record.Rank, LeagueRank = record.LeagueRank, League = record.League, Tier = record.Tier,
                Result = (byte)result,
                Lev = delivery.Lev,
                Exp = delivery.Exp,
            },
            [.. delivery.Lists, null]);
    }

    /// <summary>Counts an unfinished battle as lost: a player who sends other arena requests before its report has left it.</summary>
    private static void Forfeit(Call call, EPVP_TYPE type)
    {
        var arena = call.My<ArenaState>().Of(type);
        if (arena.IsFighting)
            Score(call, type, ERESULT_TYPE.Lose);
    }

    /// <summary>
    /// Refuses undefined values, because ArenaState.Of and Ladder.All would otherwise take them for
    /// team play.
    /// </summary>
    private static EPVP_TYPE Type(byte type)
    {
        Refusal.Unless(Enum.IsDefined((EPVP_TYPE)type));
        return (EPVP_TYPE)type;
    }

    /// <summary>A player's standing. Without a battle in this season both ranks are 0, for which the game promises no reward.</summary>
    private static (ANS_PVPINFO Record, PvPInfo? Bracket) Look(Call call, EPVP_TYPE type, ulong user)
    {
        var ladder = call.Ledger.Shared<Ladder>();
        var standing = ladder.Of(type, user);
        var rank = ladder.RankOf(type, user);
        // The bracket is found with the real rank even if the player has no battle yet; only the
        // ranks in the record become 0 then.
        var bracket = Ladder.Bracket(type, rank, standing.Score);
        var record = new ANS_PVPINFO
        {
            PvpType = (byte)type,
            Count = standing.Count,
            Win = standing.Win,
            Lose = standing.Lose,
            Streak = standing.Streak,
            Rank = standing.Count > 0 ? rank : 0,
            LeagueRank = standing.Count > 0 ? ladder.RankInLeague(type, user) : 0,
            Score = standing.Score,
            League = (byte)(bracket?.League ?? 0),
            Tier = (byte)(bracket?.Tier ?? 0),
        };
        return (record, bracket);
    }

    /// <summary>The best players, of one league or of all. Until his first battle of the season the player himself has no place.</summary>
    private static List<RANK_INFO> Ranks(Call call, EPVP_TYPE type, uint? league)
    {
        var ranks = new List<RANK_INFO>();
        foreach (var (user, standing) in call.Ledger.Shared<Ladder>().All(type).OrderByDescending(s => s.Value.Score))
        {
            var bracket = Ladder.Bracket(type, 1, standing.Score);
            // A score without a bracket belongs to no league, so it appears only in the list of
            // all players.
            if ((league is not null && bracket?.League != league) || (user == call.User && standing.Count == 0))
                continue;
            // Places are counted as the list grows, so they start at 1 within a league too, and
            // equal scores get successive places, unlike in RankOf.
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

    /// <summary>
    /// Ends the battle and changes the player's score. The amounts depend on the player's league and tier, and a winning
    /// streak adds a bonus.
    /// </summary>
    private static void Score(Call call, EPVP_TYPE type, ERESULT_TYPE result)
    {
        // The right side of the assignment below is evaluated first, so Fought receives the
        // opponent before he is set to 0.
        var arena = call.My<ArenaState>().Of(type);
        (arena.IsFighting, arena.Fought, arena.Opponent, arena.Searches) = (false, arena.Opponent, 0, 0);
        arena.FightsInWeek++;
        var ladder = call.Ledger.Shared<Ladder>();
        var rank = ladder.RankOf(type, call.User);
        // The reference writes straight into the ladder's dictionary. No player may be added to
        // that dictionary while it is in use, or the changes could be lost.
        ref var standing = ref ladder.Of(type, call.User);
        var bracket = Ladder.Bracket(type, rank, standing.Score);
        var change = 0;
        if (result == ERESULT_TYPE.Win)
        {
            // The bonus uses the streak before this victory: 0 for the first victory in a row, 2
            // for the second, and 10 from the sixth on.
            change = (bracket?.WinScore ?? 0) + (int)(2 * Math.Min(5, standing.Streak));
            standing.Win++;
            standing.Streak++;
        }
        else
        {
            // The table's value is added as it is, so a defeat lowers the score only where
            // LoseScore is negative.
            change = (result == ERESULT_TYPE.Draw ? bracket?.DrawScore : bracket?.LoseScore) ?? 0;
            if (result == ERESULT_TYPE.Draw)
                standing.Draw++;
            else
                standing.Lose++;
            standing.Streak = 0;
        }

        // The sum of uint and int is a long, so it can fall below 0 before it is limited: 5 with a
        // change of -12 gives -7, which becomes 0.
        standing.Score = (uint)Math.Max(0, standing.Score + change);
    }

    /// <summary>
    /// Pays the rewards of the last week by mail, if the player fought in it. In a new season it also pays those of the last
    /// season, and halves the player's score.
    /// </summary>
    public static void PayWeek(Call call, EPVP_TYPE type)
    {
        var arena = call.My<ArenaState>().Of(type);
        // Day 0 of the Unix epoch was a Thursday, and adding 3 makes weeks begin on Monday:
        // Sunday, day 3, gives 6 / 7 = 0, and Monday, day 4, gives 7 / 7 = 1.
        var week = (int)((call.Now - DateTime.UnixEpoch).TotalDays + 3) / 7;
        if (week <= arena.Week)
            return;
        // Taken before the reset below, because the season's rewards and the halved score are both
        // derived from this record.
        var (record, bracket) = Look(call, type, call.User);
        var mails = call.My<Mailbox>().Mails;
        var before = mails.Count;
        if (arena.FightsInWeek > 0)
            Send("MAIL_PVP_WEEK", bracket?.WeeklyRewardList);
        // Weeks 8 to 11 are season 2, so going from 11 to 12 starts a new one. After a pause of
        // several seasons this still runs only once.
        if (arena.Week / WeeksInSeason != week / WeeksInSeason)
        {
            if (record.Count > 0)
                Send("MAIL_PVP_SEASON", bracket?.SeasonRewardList);
            // This second reward depends on the number of battles in the season, not on the
            // bracket.
            Send("MAIL_PVP_SEASON", (type == EPVP_TYPE.TAGMATCH
                ? PvPTagmatchParticipationRewardTable.Instance.FindWithCount(record.Count)
                : PvPTeamplayParticipationRewardTable.Instance.FindWithCount(record.Count))?.SeasonRewardList);
            // Wins, defeats, draws and the streak return to 0, and the halved score is rounded
            // down: 101 becomes 50.
            call.Ledger.Shared<Ladder>().Of(type, call.User) = new Standing { Score = record.Score / 2 };
        }

        (arena.Week, arena.FightsInWeek) = (week, 0);
        // Only the last new mail is remembered, which is enough for Info to tell of the pay.
        // Without new mail an earlier id stays.
        if (mails.Count > before)
            arena.NewPay = mails[^1].MailId;

        // Writes one mail for each reward, and none if there is no bracket or no list.
        void Send(string text, IReadOnlyList<MatchInfo.Reward>? rewards) =>
            mails.AddRange((rewards ?? []).Select(reward => Mailbox.Write(call, text, reward.Type, reward.Value)));
    }

    private static void RequireUnlocked(Call call, EPVP_TYPE type) =>
        Unlocks.Require(call, type == EPVP_TYPE.TAGMATCH ? "SYSTEM_UNLOCK_PVP_TAG" : "SYSTEM_UNLOCK_PVP_TEAM");
}
