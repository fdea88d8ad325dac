using OVMod.Data;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.Social;
using OVMod.SubSystem;

namespace OVMod.Server.Api.SiegeWar;

/// <summary>
/// The rules of the siege war, for players and for captains played by the server. Nothing runs between requests; each
/// request first catches up with the time since the last one.
/// </summary>
public sealed class Siege
{
    private const string Honour = nameof(EPOINT_TYPE.SGW_POINTS);

    // After a planet has changed hands, the server's captains leave it alone for this time. A player gets enough of it for the first tribute.
    private static readonly TimeSpan s_playersTruce = TimeSpan.FromHours(5), s_captainsTruce = TimeSpan.FromMinutes(45);

    private static readonly Dictionary<string, Dictionary<string, string>> s_spoils = ServerContent.Sheet("siege-spoils.txt").ToDictionary(line => line["article"]);

    private readonly Call m_call;

    private Siege(Call call) => (m_call, State) = (call, call.Ledger.Shared<SiegeState>());

    public SiegeState State { get; }

    /// <summary>Opens the war for a request and plays it up to the present.</summary>
    public static Siege Open(Call call)
    {
        var siege = new Siege(call);
        new SiegeCaptains(call, siege).CatchUp();
        siege.TurnDays(call.Now);
        return siege;
    }

    // ---------- ships ----------

    /// <summary>The sender's ship. Refuses the request when it is not in a war.</summary>
    public Vessel Mine(string ship) => Find(m_call.User, ship) ?? throw new Refusal(DEF.DB_ERROR);

    public Vessel? Find(ulong owner, string ship) => State.Ships.Find(vessel => vessel.Owner == owner && vessel.Ship == ship);

    /// <summary>Computes a voyage. Refuses the request when the ship is travelling or there is no way.</summary>
    public static Voyage Plan(Vessel ship, uint goal)
    {
        var steps = SiegeChart.Of(ship.War).Steps(ship.Point, goal);
        Refusal.Unless(ship.Goal == 0 && steps > 0);
        return new Voyage(ShipTable.Instance.Find(ship.Ship) ?? throw new Refusal(DEF.DB_NODATA), steps);
    }

    /// <summary>Starts a voyage. If no other manned ship of the same owner stays at the planet, the owner gives it up.</summary>
    public void Sail(Vessel ship, uint goal, bool isBoost, DateTime time)
    {
        var voyage = Plan(ship, goal);
        ship.Departure = time.AddTicks(-(time.Ticks % TimeSpan.TicksPerSecond));
        (ship.Goal, ship.Speed, ship.Arrival) = (goal, voyage.SecondsPerTile(isBoost), ship.Departure.AddSeconds(voyage.Seconds(isBoost)));
        if (HoldOf(ship.Point).Owner == ship.Owner && Guard(ship.Point) is null)
            Hand(ship.Point, 0, time, "MAIL_SIEGE_LEFT");
    }

    public static void Land(Vessel ship) => (ship.Point, ship.Goal, ship.Speed) = (ship.Goal, 0, 0);

    /// <summary>The units on a ship, in the order of their seats. On the server's captains' ships these are all their units.</summary>
    public List<SUnitInfo> Crew(Vessel ship)
    {
        var units = m_call.Ledger.Of<Barracks>(ship.Owner).Units;
        return ship.Restless is null
            ? [.. units.Where(unit => unit.UnitInfo.ShipRef == ship.Ship).OrderBy(unit => unit.UnitInfo.ShipPos).Take(SiegeRules.MaxUnits)]
            : Seat(units, ship.Ship);
    }

    public static List<SUnitInfo> Seat(List<SUnitInfo> units, string ship) =>
        [.. units.Select((unit, seat) => unit with { UnitInfo = unit.UnitInfo with { ShipRef = ship, ShipPos = (uint)seat } })];

    public static double Strength(List<SUnitInfo> crew) => crew.Sum(unit => unit.UnitInfo.Lev + 5.0);

    // ---------- planets ----------

    public Hold HoldOf(uint point) => State.Holds.GetValueOrDefault(point) ?? new Hold();

    /// <summary>The strongest of the owner's ships at a planet; null when the planet has a garrison instead.</summary>
    public Vessel? Guard(uint point) => State.Ships
        .Where(ship => ship.Owner == HoldOf(point).Owner && ship.Point == point && ship.Goal == 0)
        .Select(ship => (Ship: ship, Strength: Strength(Crew(ship))))
        .Where(guard => guard.Strength > 0)
        .OrderByDescending(guard => guard.Strength)
        .FirstOrDefault().Ship;

    /// <summary>Gives a planet to a new owner. The last owner gets the remaining tribute by mail.</summary>
    public void Hand(uint point, ulong owner, DateTime time, string farewell)
    {
        var old = HoldOf(point);
        if (old.Owner != 0)
        {
            var tribute = Tribute(old, SiegeChart.Point(point), time);
            // An owner who was defeated always gets a mail, with a consolation prize if there is no tribute.
            if (tribute.Count == 0 && owner != 0)
                tribute = Spoils(SiegeChart.Point(point), "lose", 1);
            Honours(old.Owner, tribute);
            Post(old.Owner, farewell, tribute);
        }

        State.Holds[point] = new Hold { Owner = owner, Wins = owner == 0 ? 0u : 1, Since = time, PaidUntil = time };
        Truce(point, time);
    }

    /// <summary>Keeps the server's captains away from a planet for a while.</summary>
    public void Truce(uint point, DateTime time)
    {
        var hold = State.Holds[point] = HoldOf(point);
        var until = time + (hold.Owner != 0 && IsPlayer(hold.Owner) ? s_playersTruce : s_captainsTruce);
        if (until > hold.TruceUntil)
            hold.TruceUntil = until;
    }

    /// <summary>The seconds since the last tribute, up to the most that can be collected.</summary>
    public static int Earned(Hold hold, DateTime time) =>
        hold.Owner == 0 ? 0 : (int)Math.Clamp((time - hold.PaidUntil).TotalSeconds, 0, SiegeRules.RewardStepSeconds * SiegeRules.RewardSteps);

    /// <summary>Returns the tribute for all complete intervals. The time of an incomplete one still counts for the next tribute.</summary>
    public static List<(string Article, uint Amount)> Tribute(Hold hold, SiegewarPoint planet, DateTime time)
    {
        var (shares, begun) = Math.DivRem(Earned(hold, time), SiegeRules.RewardStepSeconds);
        hold.PaidUntil = time.AddSeconds(-begun);
        return Spoils(planet, "held", (uint)shares);
    }

    /// <summary>What a planet pays. The occasion is a column of "content/server/siege-spoils.txt".</summary>
    public static List<(string Article, uint Amount)> Spoils(SiegewarPoint planet, string occasion, uint times) =>
    [
        .. SiegewarRewardTable.Instance.GetList(occasion == "lose" ? planet.Reward_Lose : planet.Reward_Win)
            .Select(reward => (reward.ArticleId, Amount: s_spoils[reward.ArticleId].Number(occasion) * planet.Grade * times))
            .Where(reward => reward.Amount > 0),
    ];

    // ---------- rankings ----------

    /// <summary>Adds the siege honours among the articles to a player's scores of the day, the week and the whole war.</summary>
    public void Honours(ulong captain, List<(string Article, uint Amount)> earned)
    {
        // Captains played by the server never sleep, so they get half.
        var amount = earned.Find(reward => reward.Article == Honour).Amount / (IsPlayer(captain) ? 1u : 2);
        if (amount == 0)
            return;
        var score = State.Scores[captain] = State.Scores.GetValueOrDefault(captain) ?? new Honours();
        (score.Total, score.Day, score.Week) = (score.Total + amount, score.Day + amount, score.Week + amount);
    }

    /// <summary>All who have a score, best first. Equal scores share a rank.</summary>
    public List<(ulong Captain, uint Rank, uint Score)> Ranking(EPOINT_RANK_TYPE type)
    {
        var ranks = new List<(ulong Captain, uint Rank, uint Score)>();
        foreach (var (captain, score) in State.Scores.Select(s => (s.Key, Score: s.Value.Of(type))).Where(s => s.Score > 0).OrderByDescending(s => s.Score))
            ranks.Add((captain, ranks.Count > 0 && ranks[^1].Score == score ? ranks[^1].Rank : (uint)ranks.Count + 1, score));
        return ranks;
    }

    public static int DayOf(DateTime time) => (int)(time - DateTime.UnixEpoch).TotalDays;

    /// <summary>The number of the week since 1970. Weeks begin on Monday.</summary>
    public static int WeekOf(int day) => (day + 3) / 7;

    /// <summary>Closes the rankings of the day and the week when these are over.</summary>
    public void TurnDays(DateTime time)
    {
        var day = DayOf(time);
        if (day <= State.Day)
            return;
        Close(EPOINT_RANK_TYPE.DAILY_SGW_POINT_RANK, "MAIL_SIEGE_DAY", score => score.Day = 0);
        if (WeekOf(day) != WeekOf(State.Day))
            Close(EPOINT_RANK_TYPE.WEEKLY_SGW_POINT_RANK, "MAIL_SIEGE_WEEK", score => score.Week = 0);
        State.Day = day;
    }

    private void Close(EPOINT_RANK_TYPE type, string text, Action<Honours> clear)
    {
        var brackets = SiegewarRankingRewardTable.Instance.GetList((uint)type);
        foreach (var (captain, rank, _) in Ranking(type))
        {
            Post(captain, text, [.. brackets.Where(b => b.Min <= rank && rank <= b.Max).Select(b => (b.Article, b.Amount))]);
            clear(State.Scores[captain]);
        }
    }

    // ---------- mail ----------

    /// <summary>Sends articles by mail.</summary>
    public void Post(ulong captain, string text, List<(string Article, uint Amount)> things)
    {
        if (!IsPlayer(captain))
            return;
        foreach (var mail in Mailbox.Write(m_call, text, things))
            Mailbox.Post(m_call, captain, mail);
    }

    private bool IsPlayer(ulong captain) => !m_call.Ledger.Shared<Social.Neighbourhood>().Captains.Contains(captain);
}
