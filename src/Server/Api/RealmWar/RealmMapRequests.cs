/*
 * Answers the requests that enlist a player, move the player's ship over the realm map, and list
 * points, stationed players and rankings. Each handler builds a War from the call and reads or
 * changes the realm war through it; the caller's ship is war.Mine, which Moor and SetSail receive
 * by reference. A voyage takes two requests: Move sets sail, and Report, once the ship has a berth
 * again, draws an event with MeetEvent and moors the ship. Teleport moors at once for a price and
 * draws no event.
 */
using OVMod.Server.Api.Player;
using OVMod.Server.Api.Social;

namespace OVMod.Server.Api.RealmWar;

/// <summary>Requests that join the realm war, show its map, and move the player's ship.</summary>
public static class RealmMapRequests
{
    private const int RankedAtMost = 100;
    private const double VoyageEventChance = 0.4;

    private static readonly TimeSpan s_betweenVoyageEvents = TimeSpan.FromMinutes(8);
    /// <summary>
    /// MeetEvent reads the columns event, article, toll, weight, min and max, so each line of the
    /// sheet needs them.
    /// </summary>
    private static readonly List<Dictionary<string, string>> s_voyageEvents = ServerContent.Sheet("voyages.txt");
    private static readonly (string Article, uint Amount)[] s_welcome = [("SUPPLY_FOOD", 20), ("SUPPLY_ARMS", 20), ("SUPPLY_MEDS", 20), ("CANNON_SHELL", 1)];

    /// <summary>Joins a realm. The choice is final: a second request is refused, and the answer names the player's realm.</summary>
    [Request<ANS_RVRJOIN>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrJoin)]
    public static byte[] Join(Call call)
    {
        var realm = (EREALM_TYPE)call.Read<REQ_RVRJOIN>().RealmType;
        Refusal.Unless(realm is EREALM_TYPE.REALM_RED or EREALM_TYPE.REALM_BLUE);
        Unlocks.Require(call, "SYSTEM_UNLOCK_RVR");
        var war = new War(call);
        // A repeated request for the player's own realm succeeds, but returns before the letters,
        // so the welcome gifts come once.
        if (war.State.Soldiers.ContainsKey(call.User))
            return Answer.Of(new ANS_RVRJOIN { RealmInfo = war.Mine, Rtn = war.MyRealm == realm ? DEF.SUCCESS : DEF.DB_ERROR });
        // A quarter of eight minutes: the first voyage event is possible two minutes after
        // joining.
        war.Enlist(call.User, realm).NextVoyageEvent = call.Now + (s_betweenVoyageEvents / 4);
        foreach (var (article, amount) in s_welcome)
            Mailbox.Post(call, Mailbox.Write(call, "MAIL_RVR_WELCOME", article, amount));
        return Answer.Of(new ANS_RVRJOIN { RealmInfo = war.Mine });
    }

    /// <summary>Sends the technologies of both realms and all points.</summary>
    [Request<ANS_RVRPOINTLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrPointList)]
    public static byte[] PointList(Call call)
    {
        var war = new War(call);
        return Answer.Of(
            new ANS_RVRPOINTLIST(),
            war.Technologies(EREALM_TYPE.REALM_RED),
            war.Technologies(EREALM_TYPE.REALM_BLUE),
            war.State.Points.Values.Select(point => point.Record()).ToList());
    }

    [Request<ANS_RVRPOINTINFO>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrPointInfo)]
    public static byte[] PointInfo(Call call) =>
        Answer.Of(new ANS_RVRPOINTINFO { Point = new War(call).Point(call.Read<REQ_RVRPOINTINFO>().PointId).Record() });

    /// <summary>Starts a voyage. The speed and time in the request are ignored.</summary>
    [Request<ANS_RVRMOVE>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrMove)]
    public static byte[] Move(Call call)
    {
        var to = call.Read<REQ_RVRMOVE>().PointId;
        var war = new War(call);
        var from = war.Berth(war.Mine);
        // The order matters: a ship without a berth is refused first, and At then refuses a
        // destination that is not on the map.
        Refusal.Unless(from != 0 && war.MaySail(war.MyRealm, from, RealmChart.At(to).Id));
        // The ship may have arrived without a report and still carry its old destination, so it is
        // moored before the new voyage begins. Such a voyage gets no event.
        War.Moor(ref war.Mine, from);
        War.SetSail(ref war.Mine, to, call.Now);
        return Answer.Of(new ANS_RVRMOVE { MoveInfo = War.Voyage(war.Mine) });
    }

    /// <summary>
    /// Moves the ship at once to another point where the player's realm holds enough: with a limit
    /// of 0.5 and a Max of 1000, 500 points suffice and 499 do not. Both checks come before the
    /// payment.
    /// </summary>
    [Request<ANS_RVRTELEPORT>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrTeleport)]
    public static byte[] Teleport(Call call)
    {
        var request = call.Read<REQ_RVRTELEPORT>();
        var war = new War(call);
        Refusal.Unless(war.Berth(war.Mine) != request.PointId);
        Refusal.Unless(war.Point(request.PointId).Share(war.MyRealm) >= Configure.Instance.GetSingle("RVR_TELEPORT_BASE_VALUE", 0.5f));
        var paid = new Delivery(call);
        if (request.UseCashPoint != 0)
            paid.Pay(EPOINT_TYPE.CASH_POINTS, Prices.RealmTeleport);
        else
            paid.Spend(ETICKET_TYPE.TELEPORT_TICKET, 1);
        War.Moor(ref war.Mine, request.PointId);
        return Answer.Of(new ANS_RVRTELEPORT { PointId = request.PointId }, paid.Tickets, paid.Points);
    }

    /// <summary>Ends a voyage whose time is over. If the ship is not travelling, the answer only tells where it is.</summary>
    [Request<ANS_RVRREPORT>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrReport)]
    public static byte[] Report(Call call)
    {
        var war = new War(call);
        var at = war.Berth(war.Mine);
        Refusal.Unless(at != 0);
        var delivery = new Delivery(call);
        // Drawn before Moor, while DstPoint still shows that a voyage brought the ship here.
        var happened = war.Mine.DstPoint != 0 ? MeetEvent(war, at, delivery) : "";
        War.Moor(ref war.Mine, at);
        return Answer.Of(new ANS_RVRREPORT { EventId = happened, Point = at }, delivery.Lists);
    }

    /// <summary>
    /// Lists the players of both realms whose ships are berthed at a point.
    /// </summary>
    [Request<ANS_RVRSTATIONEDLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrStationedList)]
    public static byte[] Stationed(Call call)
    {
        var point = RealmChart.At(call.Read<REQ_RVRSTATIONEDLIST>().PointId).Id;
        var war = new War(call);
        return Answer.Of(new ANS_RVRSTATIONEDLIST { PointId = point }, Of(EREALM_TYPE.REALM_RED), Of(EREALM_TYPE.REALM_BLUE));

        List<RVR_CONSOCIATE_INFO> Of(EREALM_TYPE realm) =>
        [
            .. war.Members(realm).Where(user => war.Berth(war.Ship(user)) == point)
                .Select(user => new RVR_CONSOCIATE_INFO { UserIdx = user, szName = call.Server.Accounts.Name(user), Icon = call.Ledger.Of<Profile>(user).Icon }),
        ];
    }

    [Request<ANS_RVRRANKLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrRankingList)]
    public static byte[] Ranking(Call call)
    {
        var filter = (ERVRRANK_LIST_FILTER)call.Read<REQ_RVRRANKLIST>().Filter;
        // Without this check, an undefined number would reach the last arm of Score and be
        // answered as this week's ranking.
        Refusal.Unless(Enum.IsDefined(filter));
        var war = new War(call);
        return Answer.Of(new ANS_RVRRANKLIST(), Of(EREALM_TYPE.REALM_RED), Of(EREALM_TYPE.REALM_BLUE));

        // This week's list includes players with a score of zero; the two older lists leave them
        // out. Equal scores still get different ranks: 50, 50 and 30 become 1, 2 and 3.
        List<RANK_INFO> Of(EREALM_TYPE realm) =>
        [
            .. war.Members(realm).Where(user => filter == ERVRRANK_LIST_FILTER.RANKLIST_THIS_WEEK || Score(user) > 0)
                .OrderByDescending(Score).Take(RankedAtMost).Select((user, index) => war.Rank(user, (uint)index + 1, Score(user))),
        ];

        uint Score(ulong user) => filter switch
        {
            ERVRRANK_LIST_FILTER.RANKLIST_LAST_WEEK => war.State.Soldiers[user].LastWeekScore,
            ERVRRANK_LIST_FILTER.RANKLIST_LAST_SEASON => war.State.Soldiers[user].LastSeasonScore,
            _ => war.State.Soldiers[user].WeekScore,
        };
    }

    /// <summary>
    /// Draws an event at the end of a voyage, and gives or takes what it names. Returns an empty id for no event. At a wreck
    /// or a hole there is always one.
    /// </summary>
    private static string MeetEvent(War war, uint at, Delivery delivery)
    {
        var isSure = war.Point(at).Spot == Spots.Salvage || RealmChart.At(at).Reference!.IsHole;
        // The waiting time comes first and also holds at wrecks and holes. Elsewhere a draw below
        // 0.4 is needed as well; a failed draw does not restart the wait.
        if (war.Call.Now < war.Me.NextVoyageEvent || (!isSure && Dice.Now.NextDouble() >= VoyageEventChance))
            return "";
        // Set before the event is drawn, so an event that fails for lack of money also uses up the
        // wait.
        war.Me.NextVoyageEvent = war.Call.Now + s_betweenVoyageEvents;
        // At a wreck or hole, lines with a toll weigh nothing, which leaves the gifts.
        var line = WeightedDraw.Draw(s_voyageEvents, l => isSure && l["toll"].Length > 0 ? 0 : (int)l.Number("weight"));
        // Next excludes its upper bound, so the 1 makes max reachable: 5 and 10 give 5 to 10.
        var amount = (uint)Dice.Now.Next((int)line.Number("min"), (int)line.Number("max") + 1);
        if (line["toll"].Length == 0)
        {
            delivery.Give(line["article"], amount);
        }
        else
        {
            // For a toll, the article column holds the name of a currency instead of an item.
            var currency = Enum.Parse<EPOINT_TYPE>(line["article"]);
            // The event's text names the price, so without enough money the event does not happen.
            if (war.Call.My<Wallet>()[currency] < amount)
                return "";
            delivery.Pay(currency, amount);
        }

        return line["event"];
    }
}
