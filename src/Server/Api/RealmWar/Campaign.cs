using OVMod.Data;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.Social;

namespace OVMod.Server.Api.RealmWar;

/// <summary>
/// Plays the part of the realm war that does not depend on players: the server's captains travel, supply points and score,
/// the <see cref="Front"/> moves, events start and end, and so do weeks and seasons. Nothing runs between requests; each
/// request first catches up with the time since the last one.
/// </summary>
public sealed class Campaign(War war)
{
    private const int WeeksInSeason = 4;

    /// <summary>The realm seals for each member of the realm that holds more at the end of a season.</summary>
    private const uint VictoryPay = 200;

    /// <summary>
    /// After a longer pause, the captains' actions and the events are played only for this time. The front is played for all
    /// of it.
    /// </summary>
    private static readonly TimeSpan s_longestCatchUp = TimeSpan.FromHours(2);

    private readonly RealmWarState m_state = war.State;
    private readonly Random m_random = Dice.Of(nameof(Campaign));
    private readonly Front m_front = new(war.State, Dice.Of(nameof(Front)));

    public void PlayUntil(DateTime now)
    {
        var last = m_state.Clock == default ? Begin(now) : m_state.Clock;
        Muster(last);
        if (now - last > s_longestCatchUp)
            Postpone(now - last - s_longestCatchUp);
        // Saves from before 27 December 2026 have no such time.
        if (m_state.NextHour < last)
            m_state.NextHour = last.AddHours(1);
        TurnWeek(now);
        PlayFront(now);

        var due = new PriorityQueue<ulong, DateTime>(
            m_state.Soldiers.Where(s => s.Value.NextDeed is not null).Select(s => (s.Key, s.Value.NextDeed!.Value)));
        while (due.TryDequeue(out var user, out var time) && time <= now)
        {
            PlayEvents(time);
            due.Enqueue(user, (m_state.Soldiers[user].NextDeed = Act(user, time)).Value);
        }

        PlayEvents(now);
        m_state.Clock = now;
    }

    private static int WeekOf(DateTime time) => (int)((time - DateTime.UnixEpoch).TotalDays + 3) / 7;

    private static DateTime StartOfSeason(int season) => DateTime.UnixEpoch.AddDays((season * WeeksInSeason * 7) - 3);

    /// <summary>Starts the war as if it had begun a few minutes ago.</summary>
    private DateTime Begin(DateTime now)
    {
        m_front.LayOut();
        foreach (var id in RealmTechTable.Instance.GetList().Select(row => row.Id).Distinct())
            (m_state.RedTech[id], m_state.BlueTech[id]) = ((uint)m_random.Next(250, 700), (uint)m_random.Next(250, 700));
        var start = now.AddMinutes(-5);
        (m_state.Week, m_state.NextSpot) = (WeekOf(now), start);
        return start;
    }

    /// <summary>Adds the server's captains to the realms in turn, with random scores.</summary>
    private void Muster(DateTime now)
    {
        foreach (var (index, user) in war.Call.Ledger.Shared<Neighbourhood>().Captains.Index())
        {
            if (m_state.Soldiers.ContainsKey(user))
                continue;
            var realm = index % 4 is 0 or 3 ? EREALM_TYPE.REALM_RED : EREALM_TYPE.REALM_BLUE;
            var soldier = war.Enlist(user, realm);
            var level = war.Call.Ledger.Of<Profile>(user).Lev;
            war.Honour(user, level * level * m_random.Next(3, 6));
            soldier.LastSeasonScore = soldier.SeasonScore / 2;
            soldier.LastWeekScore = level * (uint)m_random.Next(20, 50);
            soldier.SeasonScore = soldier.LastWeekScore + (soldier.WeekScore = level * (uint)m_random.Next(4, 12));
            soldier.NextDeed = now.AddSeconds(m_random.Next(150));
        }
    }

    /// <summary>Moves all planned times, because some time is not played.</summary>
    private void Postpone(TimeSpan by)
    {
        m_state.NextSpot += by;
        foreach (var soldier in m_state.Soldiers.Values)
            soldier.NextDeed += by;
    }

    /// <summary>
    /// Plays one action of a captain: the ship arrives, or the captain serves at a point and may travel on. Returns the time
    /// of the next action.
    /// </summary>
    private DateTime Act(ulong user, DateTime now)
    {
        ref var ship = ref war.Ship(user);
        var realm = (EREALM_TYPE)ship.Type;
        if (ship.DstPoint != 0)
        {
            War.Moor(ref ship, ship.DstPoint);
            return now.AddSeconds(m_random.Next(30, 120));
        }

        if (m_state.Points.TryGetValue(ship.CurPoint, out var here))
        {
            Serve(user, realm, here);
            if (m_random.Next(4) == 0)
                return now.AddSeconds(m_random.Next(40, 140));
        }

        if (NextGoal(realm, ship.CurPoint) is not { } goal)
            return now.AddMinutes(5);
        War.SetSail(ref ship, goal, now);
        return ServerClock.Parse(ship.ArrivalTime);
    }

    private void Serve(ulong user, EREALM_TYPE realm, Holding here)
    {
        var own = here.Of(realm);
        var whim = m_random.Next(100);
        if (whim < 6)
        {
            var tech = m_state.Tech(realm);
            tech[tech.Keys.ElementAt(m_random.Next(tech.Count))] += 2;
        }
        else if (whim < 20)
        {
            var slot = m_random.Next(Holding.Slots);
            var most = here.Row().SlotMax[slot];
            if (own.Supplies[slot] < most / 2)
                own.Supplies[slot] += (uint)m_random.Next(8, 22);
        }
        else
        {
            own.Consume(1);
        }

        var level = war.Call.Ledger.Of<Profile>(user).Lev;
        if (m_random.Next(70) < level + 8)
            war.Honour(user, 2);
    }

    /// <summary>
    /// Chooses the next point for a ship. It is near and can still be won, or it blocks the way there. Null when the ship
    /// can go nowhere.
    /// </summary>
    private uint? NextGoal(EREALM_TYPE realm, uint from)
    {
        var goals = m_state.Points.Values.Where(p => p.Id != from)
            .Select(p => (p.Id, Weight: 1 + (int)(1000 * (1.05 - p.Share(realm)) * (0.2 + p.Share(realm)) / RealmChart.Route(from, p.Id).Count)))
            .ToList();
        var goal = WeightedDraw.Draw(goals, g => g.Weight).Id;
        while (war.Blockade(realm, from, goal) is not 0 and var blockade)
            goal = blockade;
        return war.MaySail(realm, from, goal) ? goal : null;
    }

    private void PlayFront(DateTime until)
    {
        for (; m_state.NextHour <= until; m_state.NextHour = m_state.NextHour.AddHours(1))
            m_front.PlayHour();
    }

    /// <summary>Starts and ends the events at the planets, up to a moment.</summary>
    private void PlayEvents(DateTime now)
    {
        for (; m_state.NextSpot <= now; m_state.NextSpot = m_state.NextSpot.AddMinutes(m_random.Next(15, 30)))
        {
            var planet = WeightedDraw.Draw([.. m_state.Points.Values], p => p.Row().IsBattlePoint ? 1 : 0);
            (planet.Spot, planet.SpotEnd) = (WeightedDraw.Draw(SpotTable.Instance.GetList(), _ => 1).Id, m_state.NextSpot.AddMinutes(45));
        }

        foreach (var point in m_state.Points.Values)
            if (point.SpotEnd <= now)
                point.Spot = "";
    }

    /// <summary>When a week is over, closes its rankings and pays the players. At the end of a season the map also starts anew.</summary>
    private void TurnWeek(DateTime now)
    {
        var week = WeekOf(now);
        if (week <= m_state.Week)
            return;
        var seasons = (week / WeeksInSeason) - (m_state.Week / WeeksInSeason);
        if (seasons > 0)
            TurnSeason(week / WeeksInSeason);
        foreach (var (user, soldier) in m_state.Soldiers)
        {
            if (soldier.NextDeed is null)
                Pay(user, soldier, seasons > 0);
            (soldier.LastWeekScore, soldier.WeekScore, soldier.FightsInWeek) = (soldier.WeekScore, 0, 0);
            if (seasons > 0)
                (soldier.LastSeasonScore, soldier.SeasonScore) = (soldier.SeasonScore, 0);
        }

        m_state.Week = week;
    }

    /// <summary>Plays the front to the end of the season and pays the winners. Seasons without any request are skipped.</summary>
    private void TurnSeason(int season)
    {
        PlayFront(StartOfSeason((m_state.Week / WeeksInSeason) + 1));
        var victor = m_front.Total(EREALM_TYPE.REALM_RED) > m_front.Total(EREALM_TYPE.REALM_BLUE) ? EREALM_TYPE.REALM_RED : EREALM_TYPE.REALM_BLUE;
        foreach (var user in war.Members(victor).Where(user => m_state.Soldiers[user] is { NextDeed: null, SeasonScore: > 0 }))
            war.Call.Ledger.Of<Mailbox>(user).Mails.Add(Mailbox.Write(war.Call, "MAIL_RVR_VICTORY", nameof(EPOINT_TYPE.RVR_POINTS), VictoryPay));
        m_front.LayOut();
        m_state.NextHour = StartOfSeason(season).AddHours(1);
    }

    private void Pay(ulong user, Soldier soldier, bool isSeasonOver)
    {
        var bracket = War.Bracket(war.Ship(user).Exp);
        if (soldier.WeekScore > 0)
            Send("MAIL_RVR_WEEK", bracket?.WeeklyRewardList);
        if (soldier.FightsInWeek > 0)
            Send("MAIL_RVR_WEEK", RvRParticipationRewardTable.Instance.FindWithCount(soldier.FightsInWeek)?.WeeklyRewardList);
        if (isSeasonOver && soldier.SeasonScore > 0)
            Send("MAIL_RVR_SEASON", bracket?.SeasonRewardList);

        void Send(string text, IReadOnlyList<MatchInfo.Reward>? rewards) =>
            war.Call.Ledger.Of<Mailbox>(user).Mails.AddRange((rewards ?? []).Select(r => Mailbox.Write(war.Call, text, r.Type, r.Value)));
    }
}
