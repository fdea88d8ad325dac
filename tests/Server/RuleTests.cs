/*
 * Checks that the server decides by its own clock and stored state, whatever the client claims in
 * its requests. A test logs a player in with a prepared outfit, sends requests as the game would,
 * and reads or alters the stored state between them to set up a case. Time passes only by shifting
 * the clock, so a whole year can be played day by day. The server and its clock are shared by the
 * class, so tests have to move time relative to the present.
 */
using Common;
using ERROR;
using OVMod.Data;
using OVMod.Network;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.Pvp;
using OVMod.Server.Api.Social;
using OVMod.Server.State;
using PacketDataDef;
using PacketDef;

namespace OVMod.Tests.Server;

/// <summary>Tests rules for which the server does not trust the client: the time, and the state of the account.</summary>
public sealed class RuleTests(ServerFixture fixture) : IClassFixture<ServerFixture>
{
    /// <summary>
    /// Set by Login, which has to run before a request is sent or stored state is read.
    /// </summary>
    private ServerFixture.Player m_player = null!;

    [Fact]
    public async Task What_is_locked_worn_away_or_too_quick_is_refused()
    {
        await Login("new", "novice");
        var unit = State((Barracks barracks) => barracks.Units[0].UnitInfo.Idx);
        // The account is new, so the arena and upgrades are still locked. The same upgrade
        // succeeds below, after the first victory.
        Assert.Equal(DEF.DB_ERROR, Ask<ANS_PVPMACHING>("POST", "matchingpvp", new REQ_PVPMACHING()).Rtn);
        Assert.Equal(DEF.DB_ERROR, Ask<ANS_UNITUPGRADE>("POST", "upgradeunit", new REQ_UNITUPGRADE { UnitId = unit, Upgrade = 1 }).Rtn);
        Assert.Equal(DEF.DB_ERROR, Ask<ANS_PLAYERNAME>("PUT", "player", new REQ_PLAYERNAME { Name = "Administrator" }).Rtn);
        Assert.Equal(DEF.SUCCESS, Ask<ANS_PLAYERNAME>("PUT", "player", new REQ_PLAYERNAME { Name = "Saltwater7" }).Rtn);
        Assert.Equal(0, Report("ARENA_1"));
        Assert.Equal(1, Report("WINS_1"));

        var start = new REQ_STARTPVESTAGE { StageRefID = "100101" };
        var victory = new REQ_STARTPVEEND { StageRefID = "100101", Result = 1, PlayTime = 1, Grade = 3 };
        Assert.Equal(DEF.SUCCESS, Ask<ANS_STARTPVESTAGE>("POST", "pvestage", start).Rtn);
        // A victory in the same moment as the start is refused, but the battle stays open: the
        // same request is accepted 30 seconds later.
        Assert.Equal(DEF.DB_ERROR, Ask<ANS_STARTPVEEND>("DELETE", "pvestage", victory).Rtn);
        Pass(TimeSpan.FromSeconds(30));
        // The request claims one second of play, yet the answer must hold more, because the server
        // measures the time itself.
        Assert.True(Ask<ANS_STARTPVEEND>("DELETE", "pvestage", victory) is { Rtn: DEF.SUCCESS, PlayTime: > 1 });
        Assert.Equal(DEF.SUCCESS, Ask<ANS_UNITUPGRADE>("POST", "upgradeunit", new REQ_UNITUPGRADE { UnitId = unit, Upgrade = 1 }).Rtn);

        Change(info => info with { DurValue = 0 });
        Assert.Equal(DEF.NOTENOUGH_UNIT_DURBILITY, Ask<ANS_STARTPVESTAGE>("POST", "pvestage", start).Rtn);
        // The wear is undone in the same step, so only the unit's absence on an expedition can be
        // the reason for the refusal.
        Change(info => info with { DurValue = 100, ExploreDestination = 3 });
        Assert.Equal(DEF.DB_ERROR, Ask<ANS_STARTPVESTAGE>("POST", "pvestage", start).Rtn);

        // Gives the number of missions the server has accepted: 0 if it does not believe the
        // report, 1 if it does.
        int Report(string mission) => Ask<ANS_ACHIEVEUPDATE>("PUT", "achieve", new REQ_ACHIEVEUPDATE { AchieveInfoNum = 1 }, new ACHIEVE_INFO { RefId = mission, Point = 9 }).AchieveInfoNum;

        // Unit data are values, so a changed copy has to be written back into the list.
        void Change(Func<UNIT_INFO, UNIT_INFO> change) => State((Barracks barracks) => barracks.Units[0] = barracks.Units[0] with { UnitInfo = change(barracks.Units[0].UnitInfo) });
    }

    [Fact]
    public async Task A_mail_can_be_taken_although_a_thing_in_it_is_no_longer_made()
    {
        await Login("middle", "patient");
        State((Mailbox box) => box.Mails = [new MAIL_INFO { MailId = "7", szArticleType1 = "STEAM_ENGINE", ArticleValue1 = 1, szArticleType2 = "GAME_POINTS", ArticleValue2 = 50 }]);
        var coins = State((Wallet wallet) => wallet[EPOINT_TYPE.GAME_POINTS]);
        // The first article is unknown to the game and the second is 50 coins. The mail must still
        // count as taken, and the coins must arrive.
        Assert.Equal(1, Ask<ANS_MAILDELETE>("DELETE", "mail", new REQ_MAILDELETE { MailDeleteInfoNum = 1 }, new MAILID_INFO { MailId = "7" }).MailIdInfoNum);
        Assert.Equal(coins + 50, State((Wallet wallet) => wallet[EPOINT_TYPE.GAME_POINTS]));
    }

    [Fact]
    public async Task A_weak_or_emptied_team_does_not_bring_weaker_opponents_for_the_strong_one()
    {
        await Login("middle", "sly");
        var teams = State((Teams all) => all.All.Where(team => Teams.Members(team).Count > 0).Select(team => team.TeamId).ToArray());
        Assert.Equal(2, teams.Length);
        var equals = Met(teams[0]);
        Assert.Equal(equals, Met(teams[1]));
        // A unit id of "0" leaves a dock empty, so this takes every member out of every team.
        State((Teams all) => all.All = all.All.ConvertAll(team => team with { UnitId_Dock1 = "0", UnitId_Dock2 = "0", UnitId_Dock3 = "0" }));
        Assert.Equal(equals, Met(teams[0]));

        // Gathers the opponents a team can meet. One request shows only one of them, so 40 are
        // made to collect the whole set, which the tests then compare.
        SortedSet<ulong> Met(uint team)
        {
            State((Profile profile) => profile.ActiveTeam = team);
            SortedSet<ulong> met = [];
            for (var i = 0; i < 40; i++)
            {
                // The opponent already chosen is cleared, so that each request has to choose
                // again.
                State((ArenaState arena) => arena.TeamPlay.Opponent = 0);
                met.Add(Ask<ANS_PVPMACHING>("POST", "matchingpvp", new REQ_PVPMACHING()).UserIdx);
            }
            return met;
        }
    }

    [Fact]
    public async Task An_arena_victory_does_not_count_after_another_battle()
    {
        await Login("middle", "hasty");
        Ask<ANS_PVPMACHING>("POST", "matchingpvp", new REQ_PVPMACHING());
        Assert.Equal(DEF.SUCCESS, Ask<ANS_PVPSTART>("POST", "pvpstage", new REQ_PVPSTART { StageRefID = "300101" }).Rtn);
        Assert.Equal(DEF.DB_ERROR, Ask<ANS_STARTPVEEND>("DELETE", "pvestage", new REQ_STARTPVEEND { StageRefID = "300101", Result = 1 }).Rtn); // it is none of the campaign
        Ask<ANS_STARTPVESTAGE>("POST", "pvestage", new REQ_STARTPVESTAGE { StageRefID = "100101" });
        // This end claims no victory, as Result stays 0, and is accepted although no time has
        // passed.
        Assert.Equal(DEF.SUCCESS, Ask<ANS_STARTPVEEND>("DELETE", "pvestage", new REQ_STARTPVEEND { StageRefID = "100101" }).Rtn);
        // The campaign battle has taken the place of the arena battle, so there is nothing left
        // that this victory could belong to.
        Assert.Equal(DEF.DB_ERROR, Ask<ANS_PVPEND>("DELETE", "pvpstage", new REQ_PVPEND { Result = 1, RemainedUnit = 1 }).Rtn);
    }

    [Fact]
    public async Task Over_a_year_all_that_is_daily_weekly_or_seasonal_comes_back()
    {
        // A Monday morning, at the beginning of a week in the arena.
        var today = fixture.Server.Clock.Now.Date;
        // Sunday is 0 and gives 8 days, Monday gives 7 and Saturday 2, so the result is the Monday
        // of a coming week and the clock only goes forward.
        Pass(today.AddDays(8 - (int)today.DayOfWeek).AddHours(8) - fixture.Server.Clock.Now);
        var (cycle, seasons, bestScore, lastOpponent) = (DailyRewardTable.Instance.GetList().Count, 0, 0u, 0ul);
        List<MatchInfo.Reward> promised = [];
        for (var day = 1; day <= 366; day++)
        {
            await Login("middle", "regular");
            var checkIn = Ask<ANS_ATTEND>("POST", "attend", new REQ_ATTEND { Type = 1 });
            // Both sides are taken modulo the cycle, so the last day of a round matches whether it
            // is reported as the full count or as 0.
            Assert.Equal((DEF.SUCCESS_WITHINFO, day % cycle), (checkIn.Rtn, checkIn.Days % cycle));
            // The other kind of attendance grows by one a day and stays at 8 from the eighth day
            // on.
            Assert.Equal(Math.Min(day, 8), Ask<ANS_ATTEND>("POST", "attend", new REQ_ATTEND()).Days);

            Assert.Equal(0u, Ask<ANS_CONTACT>("POST", "contact", new REQ_CONTACT()).Count);
            // The reward needs ten minutes of play, so the server's clock has to pass the 600
            // seconds that the next request reports.
            Pass(TimeSpan.FromMinutes(10));
            Assert.Equal(1u, Ask<ANS_CONTACT>("POST", "contact", new REQ_CONTACT { PlayTime = 600, bReward = 1 }).Count);
            Assert.Equal(DEF.SUCCESS_WITHINFO, Ask<ANS_PRODUCTPURCHASE>("POST", "purchaseproduct", new REQ_PRODUCTPURCHASE { ProductRefId = "CASH_GIFT" }).Rtn);
            Assert.Equal(1u, Ask<ANS_RECVWATCHADREWARD>("POST", HttpNetworkManager.Cmd_Adreward, new REQ_RECVWATCHADREWARD { Type = (byte)EWATCHAD_TYPE.WATCHAD_TYPE_ROULETTE2, bWatch = 1 }).Count);

            // One team battle a week.
            if (day % 7 == 1)
            {
                // The box is emptied first, so that the list requested next holds only pay that
                // has just fallen due.
                State((Mailbox box) => box.Mails.RemoveAll(_ => true));
                Ask<ANS_MAILLIST>("POST", "mail", new REQ_MAILLIST());
                var mails = State((Mailbox box) => box.Mails);
                // The ranking tells once of the pay, unless it has been taken.
                var isTaken = day % 2 == 0;
                if (isTaken)
                    State((Mailbox box) => box.Mails.RemoveAll(_ => true));
                var standing = Ask<ANS_PVPINFO>("POST", "pvpinfo", new REQ_PVPINFO());
                // Nothing is due on the first day. Later, the ranking announces the pay only in
                // weeks when it was left in the box, and the second request must stay silent.
                Assert.Equal(day > 1 && !isTaken, standing.bReward != 0);
                Assert.Equal(0, Ask<ANS_PVPINFO>("POST", "pvpinfo", new REQ_PVPINFO()).bReward);
                Assert.Equal(day > 1, mails.Exists(mail => mail.Message == "MAIL_PVP_WEEK"));
                if (mails.FindAll(mail => mail.Message == "MAIL_PVP_SEASON") is { Count: > 0 } paid)
                {
                    // What was promised after the last battle of the old season must be paid
                    // exactly, in the same order.
                    Assert.Equal(promised, paid.Select(mail => new MatchInfo.Reward(mail.szArticleType1, mail.ArticleValue1)));
                    Assert.Equal((0u, 0u), (standing.Count, standing.Rank)); // so the ranking promises nothing yet
                    seasons++;
                }
                bestScore = Math.Max(bestScore, standing.Score);
                Ask<ANS_PVPMACHING>("POST", "matchingpvp", new REQ_PVPMACHING());
                var opponent = State((ArenaState arena) => arena.TeamPlay.Opponent);
                Assert.NotEqual(lastOpponent, opponent);
                lastOpponent = opponent;
                Ask<ANS_PVPSTART>("POST", "pvpstage", new REQ_PVPSTART { StageRefID = "300101" });
                Pass(TimeSpan.FromMinutes(1));
                var end = Ask<ANS_PVPEND>("DELETE", "pvpstage", new REQ_PVPEND { Result = 1, RemainedUnit = 1 });
                Assert.Equal(DEF.SUCCESS, end.Rtn);
                // Overwritten after each battle, so at the end of a season it holds the rewards
                // for the final standing: first those for rank and score, then those for the
                // number of battles.
                promised = [.. PvPTeamplayInfoTable.Instance.Find(end.League, end.Tier, end.Rank, end.Score)!.SeasonRewardList,
                    .. PvPTeamplayParticipationRewardTable.Instance.FindWithCount(end.Count)!.SeasonRewardList];
            }
            // Goes to eight o'clock the next day and not 24 hours on, because the minutes spent
            // above would otherwise add up over the year.
            Pass(fixture.Server.Clock.Now.Date.AddDays(1).AddHours(8) - fixture.Server.Clock.Now);
        }

        // The 53 battles span 52 changes of week, so 13 payments mean one season every four weeks.
        Assert.Equal(13, seasons);
        Assert.InRange(bestScore, 100u, 300u);
    }

    /// <summary>The game's clock is set by a time in whole seconds, so it can be a second behind.</summary>
    [Fact]
    public void A_game_whose_clock_is_behind_shows_all_tickets_that_are_left()
    {
        var wallet = new Wallet { Tickets = [new TICKET_INFO { Type = (uint)ETICKET_TYPE.ENERGY_TICKET, Point = 10, MaxPoint = 10, FillingRate = 300, UpdateTime = "" }] };
        var shown = new OVMod.Timebase.Charger();
        // The tickets are spent one second ahead of the game's clock, so the time since then is
        // negative. It must not be counted as a loss: 10 less 3 has to show as 7.
        shown.Init(wallet.Change(ETICKET_TYPE.ENERGY_TICKET, -3, UCTime.Now.AddSeconds(1)));
        Assert.Equal(7, (int)shown.Current);
    }

    private async Task Login(string outfit, string id)
    {
        // The outfit has to be set before the login, which is when an account can be made from it.
        fixture.Server.Seed = outfit;
        m_player = await fixture.Login(id);
    }

    private void Pass(TimeSpan time) => fixture.Server.Clock.Shift += time;

    /// <summary>
    /// Writes the request and any entries after it into one body, which is how a count is followed
    /// by its records. It blocks until the answer is there and reads only the leading structure.
    /// </summary>
    private T Ask<T>(string verb, string path, params object[] request)
        where T : struct => new CPacketReader(fixture.Ask(verb, path, m_player.Body(request)).GetAwaiter().GetResult()!).Read<T>();

    /// <summary>Reads or changes the stored state of the player.</summary>
    private TResult State<TState, TResult>(Func<TState, TResult> use)
        where TState : class, new() => fixture.State(use, m_player.Idx);
}
