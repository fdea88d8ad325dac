/*
 * Answers requests about the planets of a war: who holds them, what they yield, the attacks on
 * them and the rankings. An attack takes up to three requests that share the player's SiegeLog:
 * Info stores the owner it shows, Start compares that owner with the present one and stores the
 * planet and the ship, and End accepts a result only for that stored attack. A victory hands the
 * planet over, while any other result counts as a win for its holder. Collect and End both pay
 * through Pay, which also credits the ranking points, and Record describes the planet in the
 * answers to Info, Collect, Start and End.
 */
using OVMod.Data;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.Progress;
using OVMod.Server.Api.Stages;
using OVMod.Server.Api.Units;
using OVMod.SubSystem;

namespace OVMod.Server.Api.SiegeWar;

/// <summary>Requests for the planets of the siege war, the battles for them, and the rankings.</summary>
public static class SiegePlanetRequests
{
    /// <summary>
    /// Limits only Ranking. Standings searches the whole ranking, so a player at rank 101 still
    /// sees his own rank there.
    /// </summary>
    private const int RankedAtMost = 100;

    [Request<ANS_SGWPLANETLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwPlanetList)]
    public static byte[] List(Call call)
    {
        var chart = SiegeChart.Of(call.Read<REQ_SGWPLANETLIST>().MapId);
        var siege = Siege.Open(call);
        // A point with owner 0 is left out, so the game gets no entry for a planet that its
        // garrison holds.
        List<SGW_PLANET_INFO> held =
        [
            .. chart.Points.Select(point => (point.Id, siege.HoldOf(point.Id).Owner)).Where(planet => planet.Owner != 0)
                .Select(planet => new SGW_PLANET_INFO { PointId = planet.Id, UserIdx = planet.Owner, szName = call.Server.Accounts.Name(planet.Owner) }),
        ];
        return Answer.Of(default(ANS_SGWPLANETLIST), held, SiegeShipRequests.UnderWay(call, siege, chart));
    }

    /// <summary>Sends the owner of a planet. For a garrison the answer contains only the level and the ship.</summary>
    [Request<ANS_SGWPLANETINFO>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwPlanetInfo)]
    public static byte[] Info(Call call)
    {
        var planet = Planet(call.Read<REQ_SGWPLANETINFO>().PointId);
        var siege = Siege.Open(call);
        var holder = Record(call, siege, planet);
        // A garrison's record leaves UserIdx at 0, which is also the value that Start uses for a
        // planet without a guard, so the two can be compared.
        call.My<SiegeLog>().ToldOwners[planet.Id] = holder.UserIdx;
        return Answer.Of(new ANS_SGWPLANETINFO { PlanetInfo = holder }, siege.Guard(planet.Id) is { } guard ? siege.Crew(guard) : []);
    }

    /// <summary>
    /// Pays the tribute that a planet has earned for its owner. The record in the answer is built
    /// after the payment, so it shows the hold as the payment left it.
    /// </summary>
    [Request<ANS_SGWPLANETREWARD>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwPlanetReward)]
    public static byte[] Collect(Call call)
    {
        var planet = Planet(call.Read<REQ_SGWPLANETREWARD>().PointId);
        var siege = Siege.Open(call);
        var hold = siege.HoldOf(planet.Id);
        // The sender must hold the planet, and at least one full reward step must have been
        // earned. The game sees the same number of seconds as RewardTime in the record.
        Refusal.Unless(hold.Owner == call.User && Siege.Earned(hold, call.Now) >= SiegeRules.RewardStepSeconds);
        var delivery = Pay(call, siege, Siege.Tribute(hold, planet, call.Now));
        return Answer.Of(new ANS_SGWPLANETREWARD { PlanetInfo = Record(call, siege, planet) }, [.. delivery.Lists, null]);
    }

    /// <summary>
    /// Starts an attack, unless the planet has another owner than the player was told. The durabilities in the request are
    /// ignored.
    /// </summary>
    [Request<ANS_SGWBATTLESTART>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwBattleStart)]
    public static byte[] Start(Call call)
    {
        var request = call.Read<REQ_SGWBATTLESTART>();
        var planet = Planet(request.PointId);
        var siege = Siege.Open(call);
        var ship = siege.Mine(request.szShipRefId);
        var crew = siege.Crew(ship);
        // A travelling ship keeps the point it departed from, so the point alone does not prove
        // that the ship is there; the goal must be 0 too. Nobody can attack his own planet.
        Refusal.Unless(ship.Point == planet.Id && ship.Goal == 0 && siege.HoldOf(planet.Id).Owner != call.User);
        var log = call.My<SiegeLog>();
        var owner = siege.Guard(planet.Id)?.Owner ?? 0;
        // If the player was told owner 7 and the planet now belongs to 9, the attack is refused.
        // If he never asked about this planet, the present owner is the default and the check
        // passes.
        Refusal.Unless(log.ToldOwners.GetValueOrDefault(planet.Id, owner) == owner);
        Refusal.Unless(crew.TrueForAll(unit => UnitRules.Durability(call, unit) >= SiegeRules.Durability), DEF.NOTENOUGH_UNIT_DURBILITY);
        var stage = StageTable.Instance.Find(SiegeRules.Stage) ?? throw new Refusal(DEF.DB_NODATA);
        var (_, worn) = Sortie.Begin(call, stage, crew.ConvertAll(unit => unit.UnitInfo.Idx));
        // This must run before the log is overwritten, because it needs the planet of the previous
        // attack. End and Depart set the point to 0, so an attack that was reported or sailed away
        // from is not counted here. A garrison, owner 0, keeps no wins.
        if (log.Point != 0 && siege.HoldOf(log.Point) is { Owner: not 0 } winner)
            winner.Wins++; // the player has left his last attack without a report, which counts like a defeat
        (log.Point, log.Ship) = (planet.Id, ship.Ship);

        var holder = Record(call, siege, planet);
        var (units, items, hull) = Defenders(call, siege, planet);
        // For a guarded planet the items are the owner's whole bag, so the answer is narrowed down
        // to what the defending units wear. Units without equipment may have a null list.
        var wears = units.SelectMany(unit => unit.EquipInfo ?? []).Select(worn => worn.EquipId).ToHashSet();
        return Answer.Of(
            new ANS_SGWBATTLESTART
            {
                PointId = planet.Id,
                // A garrison has no account. The game expects the attacker's own id then.
                UserIdx = holder.UserIdx == 0 ? call.User : holder.UserIdx,
                szName = holder.szName,
                szIcon = holder.szIcon,
                Lev = holder.Lev,
            },
            items.FindAll(item => wears.Contains(item.Idx)),
            new List<BATTLESHIP_INFO> { hull },
            units,
            worn);
    }

    /// <summary>
    /// Ends an attack. Each week, only the first victory and the first defeat at a planet pay the attacker, so that it pays
    /// more to hold a planet than to conquer it again and again.
    /// </summary>
    [Request<ANS_SGWBATTLEEND>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwBattleEnd)]
    public static byte[] End(Call call)
    {
        var request = call.Read<REQ_SGWBATTLEEND>();
        var log = call.My<SiegeLog>();
        // Point 0 means that no attack is open, so an end without a start, or a second end, is
        // refused. The ship must be the one that started the attack.
        Refusal.Unless(log.Point != 0 && log.Ship == request.szShipRefId && request.Result <= (byte)ERESULT_TYPE.Draw);
        var (stage, sortie) = Sortie.End(call, SiegeRules.Stage);
        var isWon = request.Result == (byte)ERESULT_TYPE.Win;
        if (isWon)
            sortie.RequireFought(call, stage);
        var planet = Planet(log.Point);
        log.Point = 0;

        var siege = Siege.Open(call);
        if (isWon)
        {
            // Only ships that the server plays have a Restless time. The guard is looked up before
            // Hand, while the planet still belongs to the loser, and its next action is set to 20
            // seconds from now.
            if (siege.Guard(planet.Id) is { Restless: not null } beaten)
                beaten.Restless = call.Now.AddSeconds(20);
            siege.Hand(planet.Id, call.User, call.Now, "MAIL_SIEGE_LOST");
        }
        else if (siege.HoldOf(planet.Id) is { Owner: not 0 } hold)
        {
            // A draw ends up here as well and counts as a successful defence.
            hold.Wins++;
        }

        // The week comes from the day of the current rankings and not from the clock, so the limit
        // on paid battles changes together with the rankings.
        var week = Siege.WeekOf(siege.State.Day);
        // After a victory paid in week 5, another one in week 5 gives no spoils (5 < 5 is false),
        // but one in week 6 does. Defeats are tracked separately, and a draw is paid as a defeat.
        var spoils = log.Pays(planet.Id, isWon, week) ? Siege.Spoils(planet, isWon ? "win" : "lose", 1) : [];
        var delivery = Pay(call, siege, spoils.ConvertAll(thing => (thing.Article, ResearchState.Earned(call, thing.Article, thing.Amount))));
        (isWon ? log.WinPaid : log.LossPaid)[planet.Id] = week;
        // The log is already updated, so after a victory the record says Reward 0.
        return Answer.Of(new ANS_SGWBATTLEEND { Result = request.Result, PlanetInfo = Record(call, siege, planet) }, [.. delivery.Lists, null]);
    }

    [Request<ANS_SGWRANKLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwRankList)]
    public static byte[] Ranking(Call call)
    {
        var type = (EPOINT_RANK_TYPE)call.Read<REQ_SGWRANKLIST>().Type;
        // The cast accepts any number, so a type that the enum does not define has to be refused
        // here.
        Refusal.Unless(Enum.IsDefined(type));
        return Answer.Of(default(ANS_SGWRANKLIST), Siege.Open(call).Ranking(type).Take(RankedAtMost).Select(line => new SGW_RANKER_INFO
        {
            UserIdx = line.Captain,
            szName = call.Server.Accounts.Name(line.Captain),
            szIcon = call.Ledger.Of<Profile>(line.Captain).Icon,
            Rank = line.Rank,
            Score = line.Score,
        }).ToList());
    }

    /// <summary>Sends the player's ranks. The rewards for them come by mail when a ranking closes.</summary>
    [Request<ANS_SGWRANKREWARD>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwRankReward)]
    public static byte[] Standings(Call call)
    {
        var siege = Siege.Open(call);
        // A ranking in which the player does not appear adds no entry, so the list can be empty.
        return Answer.Of(default(ANS_SGWRANKREWARD), Enum.GetValues<EPOINT_RANK_TYPE>()
            .SelectMany(type => siege.Ranking(type).Where(line => line.Captain == call.User)
                .Select(line => new SGW_RANK_INFO { Type = (byte)type, Rank = line.Rank, Score = line.Score }))
            .ToList());
    }

    /// <summary>
    /// An unknown point is refused by SiegeChart.Point with DB_NODATA, and a point that is no
    /// planet with DB_ERROR.
    /// </summary>
    private static SiegewarPoint Planet(uint id) => SiegeChart.Point(id) is { IsPlanet: true } planet ? planet : throw new Refusal(DEF.DB_ERROR);

    /// <summary>
    /// A guarded planet is defended by the guard ship's crew with its owner's items and ship.
    /// Otherwise the garrison musters units and items, and its ship is made up here, because no
    /// player's fleet contains it.
    /// </summary>
    private static (List<SUnitInfo> Units, List<ITEM_INFO> Items, BATTLESHIP_INFO Ship) Defenders(Call call, Siege siege, SiegewarPoint planet)
    {
        if (siege.Guard(planet.Id) is { } guard)
            return (siege.Crew(guard), call.Ledger.Of<Bag>(guard.Owner).Items, call.Ledger.Of<Fleet>(guard.Owner).Ships.Find(ship => ship.RefId == guard.Ship));
        var garrison = Garrison.Of(planet);
        var (units, items) = garrison.Muster(call, planet);
        return (units, items, new BATTLESHIP_INFO { RefId = garrison.Ship, DurValue = 100, DurUpdatedTime = ServerClock.Text(call.Now) });
    }

    private static Delivery Pay(Call call, Siege siege, List<(string Article, uint Amount)> things)
    {
        var delivery = new Delivery(call);
        foreach (var (article, amount) in things)
            delivery.Give(article, amount);
        // The ranking points are based on the same amounts that were just given, so callers must
        // apply any bonus before they call Pay.
        siege.Honours(call.User, things);
        return delivery;
    }

    /// <summary>The owner of a planet. Reward is 1 while the sender's next victory there still pays this week.</summary>
    private static SGW_PLANETOCCUPY_INFO Record(Call call, Siege siege, SiegewarPoint planet)
    {
        var reward = call.My<SiegeLog>().Pays(planet.Id, isWon: true, Siege.WeekOf(siege.State.Day)) ? 1u : 0;
        if (siege.Guard(planet.Id) is not { } guard)
            return new SGW_PLANETOCCUPY_INFO { Lev = Garrison.Of(planet).Level, szShipRefId = Garrison.Of(planet).Ship, Reward = reward };
        var hold = siege.HoldOf(planet.Id);
        var profile = call.Ledger.Of<Profile>(hold.Owner);
        // OccupyTime is in whole seconds and never negative: a planet taken 90.7 seconds ago gives
        // 90, and a start later than now gives 0.
        return new SGW_PLANETOCCUPY_INFO
        {
            UserIdx = hold.Owner,
            szName = call.Server.Accounts.Name(hold.Owner),
            szIcon = profile.Icon,
            szShipRefId = guard.Ship,
            Lev = profile.Lev,
            Win = hold.Wins,
            Reward = reward,
            OccupyTime = (int)Math.Max(0, (call.Now - hold.Since).TotalSeconds),
            RewardTime = Siege.Earned(hold, call.Now),
        };
    }
}
