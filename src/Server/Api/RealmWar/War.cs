using OVMod.Data;
using OVMod.Server.Api.Player;

namespace OVMod.Server.Api.RealmWar;

/// <summary>The realm war during one request. The constructor first catches up with the time since the last request.</summary>
public sealed class War
{
    public War(Call call)
    {
        Call = call;
        State = call.Ledger.Shared<RealmWarState>();
        new Campaign(this).PlayUntil(call.Now);
    }

    public Call Call { get; }

    public RealmWarState State { get; }

    /// <summary>The sender's ship and rank. Refuses the request when the sender has not joined a realm.</summary>
    public ref REALM_INFO Mine
    {
        get
        {
            Refusal.Unless(State.Soldiers.ContainsKey(Call.User));
            return ref Ship(Call.User);
        }
    }

    public EREALM_TYPE MyRealm => (EREALM_TYPE)Mine.Type;

    public Soldier Me
    {
        get
        {
            Refusal.Unless(State.Soldiers.TryGetValue(Call.User, out var soldier));
            return soldier!;
        }
    }

    public static EREALM_TYPE Enemy(EREALM_TYPE realm) => realm == EREALM_TYPE.REALM_RED ? EREALM_TYPE.REALM_BLUE : EREALM_TYPE.REALM_RED;

    public ref REALM_INFO Ship(ulong user) => ref Call.Ledger.Of<Profile>(user).Realm;

    public IEnumerable<ulong> Members(EREALM_TYPE realm) => State.Soldiers.Keys.Where(user => Ship(user).Type == (byte)realm);

    /// <summary>
    /// The state of a point. Refuses the request when the point is not on the map. For bases and holes, which nobody can
    /// hold, it is an empty one.
    /// </summary>
    public Holding Point(uint id) => State.Points.GetValueOrDefault(id) ?? new Holding { Id = RealmChart.At(id).Id };

    /// <summary>Adds a player or captain to a realm, with the ship at the realm's base.</summary>
    public Soldier Enlist(ulong user, EREALM_TYPE realm)
    {
        Ship(user) = new REALM_INFO { Type = (byte)realm, CurPoint = RealmChart.Base(realm) };
        var soldier = State.Soldiers[user] = new Soldier();
        Honour(user, 0);
        return soldier;
    }

    /// <summary>Adds to a score, which may raise the rank.</summary>
    public void Honour(ulong user, double score)
    {
        var (soldier, points) = (State.Soldiers[user], (uint)Math.Round(score));
        soldier.WeekScore += points;
        soldier.SeasonScore += points;
        ref var ship = ref Ship(user);
        ship.Exp += points;
        if (Bracket(ship.Exp) is { } bracket)
            (ship.Rank, ship.Tier) = (bracket.League, (uint)bracket.Tier);
    }

    public static RvRInfo? Bracket(uint score) => RvRInfoTable.Instance.Find(0, 0, 1, score);

    /// <summary>The sender's rank after an action.</summary>
    public RANK_INFO Standing() => Rank(Call.User, 1 + (uint)Members(MyRealm).Count(user => State.Soldiers[user].WeekScore > Me.WeekScore), Mine.Exp);

    public RANK_INFO Rank(ulong user, uint place, uint score) => new()
    {
        UserIdx = user,
        szName = Call.Server.Accounts.Name(user),
        Icon = Call.Ledger.Of<Profile>(user).Icon,
        Rank = place,
        Score = score,
        League = (byte)Ship(user).Rank,
        Tier = (byte)Ship(user).Tier,
    };

    /// <summary>The first point on the way that blocks a realm's ships; 0 when the way is free.</summary>
    public uint Blockade(EREALM_TYPE realm, uint from, uint to) =>
        RealmChart.Map.FindBlockade(RealmChart.Route(from, to), point => Point(point.Id).Share(realm))?.Id ?? 0;

    /// <summary>True when there is a way, and nothing on it blocks the realm's ships.</summary>
    public bool MaySail(EREALM_TYPE realm, uint from, uint to) => RealmChart.Route(from, to).Count > 0 && Blockade(realm, from, to) == 0;

    public static void SetSail(ref REALM_INFO ship, uint to, DateTime now)
    {
        ship.DstPoint = to;
        ship.MoveSpeed = RvR.Map.TimePerTile;
        ship.DepartureTime = ServerClock.Text(now);
        ship.ArrivalTime = ServerClock.Text(ServerClock.Parse(ship.DepartureTime).AddSeconds(RealmChart.Route(ship.CurPoint, to).Count * ship.MoveSpeed));
    }

    public static void Moor(ref REALM_INFO ship, uint at) => ship = ship with { CurPoint = at, DstPoint = 0, DepartureTime = "", ArrivalTime = "" };

    /// <summary>The point where a ship is, even if its arrival has not been reported; 0 while it travels.</summary>
    public uint Berth(in REALM_INFO ship) => ship.DstPoint == 0 ? ship.CurPoint
        : ServerClock.Parse(ship.ArrivalTime) <= Call.Now.AddSeconds(ServerClock.Slack) ? ship.DstPoint : 0;

    public static RVR_MOVE_INFO Voyage(in REALM_INFO ship) => new()
    {
        CurPoint = ship.CurPoint,
        DstPoint = ship.DstPoint,
        MoveSpeed = ship.MoveSpeed,
        DepartureTime = ship.DepartureTime,
        TimeOfArrival = ship.ArrivalTime,
    };

    public static uint TechLevel(string id, uint supplies)
    {
        var level = 0u;
        while (RealmTechTable.Instance.Find(id, level + 1) is { } next && supplies >= next.DonationMaxCount)
            level++;
        return level;
    }

    public List<RVR_TECHNOLOGY_INFO> Technologies(EREALM_TYPE realm) =>
        [.. State.Tech(realm).Select(t => new RVR_TECHNOLOGY_INFO { RefId = t.Key, Exp = t.Value, Level = TechLevel(t.Key, t.Value) })];

    /// <summary>The sum of the bonuses that the technologies of the sender's realm give for an effect.</summary>
    public double Bonus(ERVR_TECH_TYPE effect) => Technologies(MyRealm)
        .Select(t => RealmTechTable.Instance.Find(t.RefId, t.Level))
        .Sum(row => row?.Type == effect ? row.Value : 0);

    /// <summary>Returns 2 with the probability that a technology gives, otherwise 1.</summary>
    public uint Luck(ERVR_TECH_TYPE effect) => Dice.Now.NextDouble() < Bonus(effect) ? 2u : 1u;

    /// <summary>Draws one reward from a group and gives it.</summary>
    public static void Draw(Delivery delivery, RewardGroup? group, uint times)
    {
        if (group?.GetList() is not { Count: > 0 } rewards)
            return;
        var reward = WeightedDraw.Draw(rewards, r => r.Probability);
        delivery.Earn(reward.RewardType, times * (uint)Dice.Now.Next(reward.RewardValueMin, reward.RewardValueMax + 1));
    }
}

/// <summary>The ids of events with a special effect.</summary>
public static class Spots
{
    public const string RichExploring = "AURORA", DoubleSupplies = "MARKET", WeakGarrison = "MUTINY", Salvage = "WRECK";
}
