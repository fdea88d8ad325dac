/*
 * Answers the requests that spend a player's items or money on the realm war: supplies for points
 * and technologies, cannon shots and explorations. The handlers check the request against the
 * point, technology or unit, take the payment, change the state and answer with the new values.
 * Donations earn honour through Thank, and a cannon shot earns a fixed amount. An exploration
 * takes two requests: Explore writes the destination and completion time into the unit, and Return
 * reads them, pays out the reward and clears them.
 */
using OVMod.Data;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.Units;

namespace OVMod.Server.Api.RealmWar;

/// <summary>Requests for supplies, technologies, cannons and explorations.</summary>
public static class RealmSupplyRequests
{
    private const double CannonShot = 350, CannonScore = 60, LeastDurability = 0.1;

    /// <summary>Gives supplies to a point. Takes only as many as it has room for.</summary>
    [Request<ANS_RVRSUPPLYTOPOINT>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrSupplyPoint)]
    public static byte[] SupplyPoint(Call call)
    {
        var request = call.Read<REQ_RVRSUPPLYTOPOINT>();
        var war = new War(call);
        var point = war.Point(request.PointId);
        // The slot is an index into the point's three supply slots and into the row's SlotMax and
        // SlotType.
        Refusal.Unless(request.Slot < Holding.Slots);
        var (row, stores) = (point.Row(), point.Of(war.MyRealm).Supplies);
        // The inner Min keeps the unsigned subtraction from wrapping: a store of 120 with a
        // maximum of 100 has room 0, not a huge number.
        var room = row.SlotMax[request.Slot] - Math.Min(stores[request.Slot], row.SlotMax[request.Slot]);
        var each = point.Spot == Spots.DoubleSupplies ? 2u : 1u;
        // Rounds up, so that the last item may overfill the slot. With room for 5 and items that
        // count double, (5 + 1) / 2 takes 3 items.
        var count = Math.Min(request.Count, (room + each - 1) / each);
        Refusal.Unless(count > 0);
        var used = call.My<Bag>().TakeKind(row.SlotType[request.Slot], count);
        var worth = count * each;
        // The store gets no more than its room, but honour counts the full worth: in the example
        // above, 5 are stored and 6 are thanked.
        stores[request.Slot] += Math.Min(worth, room);
        Thank(war, worth);
        return Answer.Of(new ANS_RVRSUPPLYTOPOINT { RankInfo = war.Standing(), RvRBattlePointInfo = point.Record() }, null, null, used);
    }

    /// <summary>Gives supplies to a technology. Takes only as many as it needs for its highest level.</summary>
    [Request<ANS_RVRSUPPLYTOREALM>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrSupplyRealm)]
    public static byte[] SupplyRealm(Call call)
    {
        var request = call.Read<REQ_RVRSUPPLYTOREALM>();
        var war = new War(call);
        var tech = war.State.Tech(war.MyRealm);
        var given = tech.GetValueOrDefault(request.TechId);
        // There is no next row at the highest level, so a finished technology is refused.
        var next = RealmTechTable.Instance.Find(request.TechId, War.TechLevel(request.TechId, given) + 1);
        Refusal.Unless(next is not null && request.Count > 0);
        // An unlimited donation yields the highest level, whose row holds the cap on the total
        // given. With a cap of 1000 and 950 given, a request for 80 takes 50.
        var last = RealmTechTable.Instance.Find(request.TechId, War.TechLevel(request.TechId, uint.MaxValue))!;
        var count = Math.Min(request.Count, (uint)last.DonationMaxCount - given);
        // The item kind comes from the next level's row, even when the donation reaches past that
        // level.
        var used = call.My<Bag>().TakeKind(next!.Donation, count);
        // Runs before the new total is stored, so a donation cannot raise the bonus on its own
        // honour.
        Thank(war, count);
        tech[request.TechId] = given + count;
        return Answer.Of(new ANS_RVRSUPPLYTOREALM { RankInfo = war.Standing() }, war.Technologies(war.MyRealm), null, null, used);
    }

    /// <summary>Fires a cannon at a planet. The realm must hold enough of the cannon, and the planet must be in its range.</summary>
    [Request<ANS_RVRACTIVATECANNON>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrActiveCannon)]
    public static byte[] FireCannon(Call call)
    {
        var war = new War(call);
        var target = war.Point(call.Read<REQ_RVRACTIVATECANNON>().Destination);
        var (realm, permit) = (war.MyRealm, Configure.Instance.GetSingle("RVR_CANNON_PERMIT_FACTOR", 0.4f));
        Refusal.Unless(target.Row().IsBattlePoint && target.Share(realm) < 1);
        // One cannon is enough, wherever the player's ship is. An empty route does not count as in
        // range.
        Refusal.Unless(war.State.Points.Values.Any(cannon =>
            cannon.Row().IsCannonPoint && cannon.Share(realm) >= permit && RealmChart.Route(cannon.Id, target.Id).Count is > 0 and <= RvR.Map.CannonRange));
        var used = call.My<Bag>().TakeKind(Settings.Text("RVR_CANNON_REQUIRED_ITEM_ID"), Settings.Number("RVR_CANNON_REQUIRED_ITEM_COUNT", 0));
        // Capture limits the gain to what the realm does not hold yet. A bonus of 0.1 makes the
        // shot 385, but with 100 points open it wins 100.
        target.Capture(realm, CannonShot * (1 + war.Bonus(ERVR_TECH_TYPE.TECH_BEAMCANNON_INCREASE_DMG)));
        war.Honour(call.User, CannonScore);
        return Answer.Of(new ANS_RVRACTIVATECANNON { RankInfo = war.Standing(), RvRBattlePointInfo = target.Record() }, null, null, used);
    }

    /// <summary>Starts an exploration. The server computes the duration and ignores that of the request.</summary>
    [Request<ANS_RVRPERFORMEXPLORE>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrPerformExplore)]
    public static byte[] Explore(Call call)
    {
        var request = call.Read<REQ_RVRPERFORMEXPLORE>();
        var war = new War(call);
        var (point, barracks) = (war.Point(request.Destination), call.My<Barracks>());
        var (row, at) = (point.Row(), barracks.At(request.UnitId));
        var unit = barracks.Units[at];
        Refusal.Unless(row.ExploreReward.Length > 0 && RealmChart.Distance(war.Mine, point.Id, call.Now) <= RvR.Map.ExploreRange);
        Refusal.Unless(point.Share(war.MyRealm) >= Configure.Instance.GetSingle("RVR_DEFAULT_EXPLORE_SHARERATE", 0));
        Refusal.Unless(barracks.IsFree(at) && !call.My<Teams>().Contains(request.UnitId));
        // Counts this player's own units at the point; other players' explorers take no slots.
        Refusal.Unless(barracks.Units.Count(u => u.UnitInfo.ExploreDestination == point.Id) < Settings.Number("EXPLORE_SLOT_COUNT_IN_BATTLEPOINT", 3));
        // The 1 gives some leeway: with a maximum of 100 the limit is 10, so a durability of 9 is
        // refused and 9.5 passes.
        Refusal.Unless(UnitRules.Durability(call, unit) + 1 > LeastDurability * UnitRules.MostDurability(unit.UnitInfo), DEF.NOTENOUGH_UNIT_DURBILITY);
        var paid = call.My<Wallet>().Pay(EPOINT_TYPE.GAME_POINTS, row.Cost);
        var seconds = BattlePointTable.Instance.CalculateExploreTime(
            row.Key!,
            UnitRules.Stats(call, unit).GetStatValue(OVMod.Stats.Type.EXPLORE_DEC, OVMod.Stats.ClampType.RAWFLOAT),
            war.Bonus(ERVR_TECH_TYPE.TECH_EXPLORATION_DECREASE_TIME));
        var done = ServerClock.Text(call.Now.AddSeconds(seconds));
        // The same text is stored and sent, and Return measures the remaining time from it.
        barracks.Set(at, unit.UnitInfo with { ExploreDestination = point.Id, ExploreCompletionTime = done });
        return Answer.Of(new ANS_RVRPERFORMEXPLORE { UnitId = request.UnitId, Destination = point.Id, CompletionTime = done }, null, paid);
    }

    /// <summary>
    /// Brings a unit back from an exploration. Before the time is over this costs crystals; afterwards it is free, even if
    /// the request offers to pay.
    /// </summary>
    [Request<ANS_RVRRETURNFROMEXPLORE>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrReturnFromExplore)]
    public static byte[] Return(Call call)
    {
        var request = call.Read<REQ_RVRRETURNFROMEXPLORE>();
        var war = new War(call);
        var barracks = call.My<Barracks>();
        var at = barracks.At(request.UnitId);
        var unit = barracks.Units[at].UnitInfo;
        var point = war.Point(unit.ExploreDestination);
        var left = (ServerClock.Parse(unit.ExploreCompletionTime) - call.Now).TotalSeconds;
        var delivery = new Delivery(call);
        // Time within the slack counts as over, and the price leaves it out too: only the seconds
        // beyond it are charged.
        if (left > ServerClock.Slack)
        {
            Refusal.Unless(request.Immediately != 0);
            delivery.Pay(EPOINT_TYPE.CASH_POINTS, Prices.ExplorerNow(left - ServerClock.Slack));
        }

        // A player who is not enlisted can still bring a unit home, but without the realm's bonus.
        var luck = war.State.Soldiers.ContainsKey(call.User) ? war.Luck(ERVR_TECH_TYPE.TECH_EXPLORATION_DOUBLE_REWARD) : 1;
        // The point's event is read on return, so what counts is the event at that moment and not
        // the one at the start.
        for (var draws = point.Spot == Spots.RichExploring ? 3 : 2; draws > 0; draws--)
            War.Draw(delivery, ExploreRewardTable.Instance.FindGroup(point.Row().ExploreReward), luck);
        // Clearing the destination also frees the unit's slot in the count that Explore makes.
        unit = UnitRules.Learn(unit with { ExploreDestination = 0, ExploreCompletionTime = "" }, point.Row().Exp, call.Now);
        barracks.Set(at, unit);
        return Answer.Of(
            new ANS_RVRRETURNFROMEXPLORE { UnitId = request.UnitId },
            [.. delivery.Lists, new List<UNITLEVEL_INFO> { new() { UnitIdx = unit.Idx, Exp = unit.Exp, Level = unit.Lev } }]);
    }

    /// <summary>
    /// Honour grows with the amount given: 20 supplies with a bonus of 0.1 earn 22.
    /// </summary>
    private static void Thank(War war, uint supplies) => war.Honour(war.Call.User, supplies * (1 + war.Bonus(ERVR_TECH_TYPE.TECH_DONATION_INCREASE_EXP)));
}
