/*
 * Lets players bring ships into a war, crew them, sail them and take them out again. The shared
 * state keeps a Vessel for each ship in a war: with goal 0 it rests at its point, otherwise it is
 * on the way from that point to the goal. Move and Teleport both start a voyage through Depart,
 * which also drops the ship's open attack; Teleport lands the ship at once, while Arrive lands it
 * when its time has come. Joining, leaving and changing the crew are bound to stations.
 */
using OVMod.Server.Api.Player;
using OVMod.SubSystem;

namespace OVMod.Server.Api.SiegeWar;

/// <summary>Requests for the ships in the siege war and their crews. Times and speeds in the requests are ignored.</summary>
public static class SiegeShipRequests
{
    /// <summary>Lists all the player's ships, also those outside the war, so that the game updates its own state of them.</summary>
    [Request<ANS_SGWSHIPLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwList)]
    public static byte[] List(Call call)
    {
        var siege = Siege.Open(call);
        return Answer.Of(default(ANS_SGWSHIPLIST), Fleet.Current(call).Ships.ConvertAll(owned =>
        {
            // A ship outside the war is sent as an empty vessel, with war, point and goal 0 and no
            // times, which replaces whatever the game still remembers of it.
            var ship = siege.Find(call.User, owned.RefId) ?? new Vessel();
            var move = Record(ship);
            return new SGW_SHIP_INFO
            {
                szRefId = owned.RefId,
                szDepartureTime = move.szDepartureTime,
                szArrivalTime = move.szArrivalTime,
                MapId = ship.War,
                PointId = ship.Point,
                DstPoint = ship.Goal,
                MoveSpeed = ship.Speed,
            };
        }));
    }

    /// <summary>Adds a ship to the war. The first one can start at any station, others only where a ship of the player is.</summary>
    [Request<ANS_SGWJOINSHIP>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwJon)]
    public static byte[] Join(Call call)
    {
        var request = call.Read<REQ_SGWJOINSHIP>();
        Unlocks.Require(call, "SYSTEM_UNLOCK_SIEGEWAR");
        var station = SiegeChart.Point(request.PointId);
        var siege = Siege.Open(call);
        // Only ships in the same war count, so the limit and the starting place below apply to
        // each war separately.
        var mine = siege.State.Ships.FindAll(ship => ship.Owner == call.User && ship.War == station.SiegewarId);
        Fleet.Current(call).At(request.ShipRefID);
        // If the stage has no row, the required level is null, the comparison is false and the
        // request is refused.
        Refusal.Unless(call.My<Profile>().Lev >= Data.StageTable.Instance.Find(SiegeRules.Stage)?.RequireLevel);
        // The search is not limited to this war, so a ship that is already in another one is
        // refused too. With a ShipCount of 3, a player who has two ships here can add one, and a
        // player who has three cannot.
        Refusal.Unless(station.IsStation && siege.Find(call.User, request.ShipRefID) is null && mine.Count < SiegeChart.Of(station.SiegewarId).War.ShipCount);
        // A ship that has departed from this station still has it as its point, so the goal must
        // be 0 for the ship to count as being there.
        Refusal.Unless(mine.Count == 0 || mine.Exists(ship => ship.Point == station.Id && ship.Goal == 0));
        siege.State.Ships.Add(new Vessel { Owner = call.User, Ship = request.ShipRefID, War = station.SiegewarId, Point = station.Id });
        return Answer.Of(default(ANS_SGWJOINSHIP));
    }

    /// <summary>
    /// Takes a ship out of the war. It must rest at a station, and its crew goes ashore with it.
    /// </summary>
    [Request<ANS_SGWLEAVESHIP>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwLeave)]
    public static byte[] Leave(Call call)
    {
        var siege = Siege.Open(call);
        var ship = siege.Mine(call.Read<REQ_SGWLEAVESHIP>().ShipRefID);
        Refusal.Unless(ship.Goal == 0 && SiegeChart.Point(ship.Point).IsStation);
        siege.State.Ships.Remove(ship);
        // Units refer to their ship by its id. Without this loop they would stay assigned to a
        // ship that is no longer in the war.
        var barracks = call.My<Barracks>();
        for (var at = 0; at < barracks.Units.Count; at++)
            if (barracks.Units[at].UnitInfo.ShipRef == ship.Ship)
                barracks.Set(at, barracks.Units[at].UnitInfo with { ShipRef = "", ShipPos = 0 });
        return Answer.Of(new ANS_SGWLEAVESHIP { ShipRefID = ship.Ship });
    }

    /// <summary>Moves a unit onto a ship or off it. The ship must be at a station, or on its way from one.</summary>
    [Request<ANS_SHIPBOARD>(EHttpVer.POST, HttpNetworkManager.Cmd_OnBoardShip)]
    public static byte[] Board(Call call)
    {
        var request = call.Read<REQ_SHIPBOARD>();
        var siege = Siege.Open(call);
        var barracks = call.My<Barracks>();
        var at = barracks.At(request.UnitIdx);
        var unit = barracks.Units[at].UnitInfo;
        // An empty ship id means that the unit goes ashore.
        if (request.ShipRefId.Length == 0)
        {
            // A unit whose ship is not in the war may always leave. Otherwise the ship's point
            // must be a station, which is also true while the ship is sailing away from one.
            Refusal.Unless(siege.Find(call.User, unit.ShipRef) is not { } left || SiegeChart.Point(left.Point).IsStation);
            request.ShipPos = 0;
        }
        else
        {
            var ship = siege.Mine(request.ShipRefId);
            Refusal.Unless(SiegeChart.Point(ship.Point).IsStation && barracks.IsFree(at));
            // Positions count from 0: a ship that holds 5 units has positions 0 to 4. A ship
            // without a table row gives null, which makes the comparison false, so the request is
            // refused. Two units cannot share a position.
            Refusal.Unless(request.ShipPos < Data.ShipTable.Instance.Find(ship.Ship)?.LoadageChar && !siege.Crew(ship).Exists(u => u.UnitInfo.ShipPos == request.ShipPos));
        }

        barracks.Set(at, unit with { ShipRef = request.ShipRefId, ShipPos = request.ShipPos });
        return Answer.Of(new ANS_SHIPBOARD { UnitIdx = request.UnitIdx, ShipRefId = request.ShipRefId, ShipPos = request.ShipPos });
    }

    [Request<ANS_SGWSHIPMOVE>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwShipMove)]
    public static byte[] Move(Call call)
    {
        var request = call.Read<REQ_SGWSHIPMOVE>();
        var isBoost = request.bBoost != 0;
        var siege = Siege.Open(call);
        var ship = siege.Mine(request.ShipRefId);
        // The cost is planned before Depart changes the ship, and it depends on the boost. If the
        // rules name no fuel for this kind of voyage, nothing is taken and the list is empty.
        var used = SiegeRules.Fuel(isBoost) is { } fuel ? call.My<Bag>().TakeKind(fuel.Id, Siege.Plan(ship, request.PointId).Cost(isBoost)) : [];
        Depart(call, siege, ship, request.PointId, isBoost);
        return Answer.Of(new ANS_SGWSHIPMOVE { MoveInfo = Record(ship) }, used);
    }

    [Request<ANS_SGWSHIPTELEPORT>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwShipTeleport)]
    public static byte[] Teleport(Call call)
    {
        var request = call.Read<REQ_SGWSHIPTELEPORT>();
        var siege = Siege.Open(call);
        var ship = siege.Mine(request.ShipRefId);
        // The price must be worked out while the ship is still at its old point, because the plan
        // starts from the ship's present state.
        var points = call.My<Wallet>().Pay(EPOINT_TYPE.CASH_POINTS, Siege.Plan(ship, request.PointId).TeleportCost);
        // The jump is an ordinary voyage that is landed at once. Going through Depart also drops
        // an open attack of the ship, and after landing the answer contains the new point.
        Depart(call, siege, ship, request.PointId, isBoost: false);
        Siege.Land(ship);
        return Answer.Of(new ANS_SGWSHIPTELEPORT { MoveInfo = Record(ship) }, points);
    }

    /// <summary>Answers with the ship's position. The ship arrives by time, with or without this request.</summary>
    [Request<ANS_SGWSHIPARRIVE>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwShipArrive)]
    public static byte[] Arrive(Call call)
    {
        var ship = Siege.Open(call).Mine(call.Read<REQ_SGWSHIPARRIVE>().szShipRefId);
        // The slack allows for a game clock that runs ahead. If it were 5 seconds, a ship due at
        // 12:00:05 could land from 12:00:00 on. A ship that has already landed passes as well, so
        // a repeated request just gets its point again.
        Refusal.Unless(ship.Goal == 0 || ship.Arrival <= call.Now.AddSeconds(ServerClock.Slack));
        if (ship.Goal != 0)
            Siege.Land(ship);
        return Answer.Of(new ANS_SGWSHIPARRIVE { PointId = ship.Point });
    }

    /// <summary>
    /// Sends the ships of others that are under way in one war. The player's own ships are not
    /// among them; they come from List.
    /// </summary>
    [Request<ANS_SGWSAILSHIPLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwSailShipList)]
    public static byte[] Sailing(Call call) =>
        Answer.Of(default(ANS_SGWSAILSHIPLIST), UnderWay(call, Siege.Open(call), SiegeChart.Of(call.Read<REQ_SGWSAILSHIPLIST>().MapId)));

    /// <summary>The travelling ships of all other players and captains.</summary>
    public static List<SGW_SAILSHIP_INFO> UnderWay(Call call, Siege siege, SiegeChart chart) =>
    [
        .. siege.State.Ships.Where(ship => ship.War == chart.War.Id && ship.Goal != 0 && ship.Owner != call.User).Select(ship => new SGW_SAILSHIP_INFO
        {
            szRefId = ship.Ship,
            szDepartureTime = ServerClock.Text(ship.Departure),
            szArrivalTime = ServerClock.Text(ship.Arrival),
            CurPoint = ship.Point,
            DstPoint = ship.Goal,
            MoveSpeed = ship.Speed,
            UserIdx = ship.Owner,
        }),
    ];

    /// <summary>Starts a voyage. An unfinished attack of the ship ends without a result.</summary>
    private static void Depart(Call call, Siege siege, Vessel ship, uint goal, bool isBoost)
    {
        // Only an attack by this very ship is dropped, so one that another ship of the player has
        // open stays valid. With the point at 0, End refuses a late result, and the next Start
        // does not count the dropped attack as a win for the holder.
        siege.Sail(ship, goal, isBoost, call.Now);
        if (call.My<SiegeLog>().Ship == ship.Ship)
            call.My<SiegeLog>().Point = 0;
    }

    /// <summary>
    /// At rest, both times are empty texts and the goal is 0. The stored dates are not sent then,
    /// because they do not describe a current voyage.
    /// </summary>
    private static SGW_SHIPMOVE_INFO Record(Vessel ship) => new()
    {
        szDepartureTime = ship.Goal == 0 ? "" : ServerClock.Text(ship.Departure),
        szArrivalTime = ship.Goal == 0 ? "" : ServerClock.Text(ship.Arrival),
        CurPoint = ship.Point,
        DstPoint = ship.Goal,
        MoveSpeed = ship.Speed,
    };
}
