/*
 * Builds battleships, picks the active one, and upgrades ships and their modules. Each of these
 * three jobs is a pair of requests: the first checks that no such job is running, pays a Bill and
 * stores the end time in the Fleet; the second charges for the time left through Hurry and then
 * applies the result. The jobs keep separate fields, so one kind does not block another.
 */
using OVMod.Data;
using OVMod.Server.Api.Player;

namespace OVMod.Server.Api.Ships;

/// <summary>
/// Requests for battleships. A player can have one of each model. One ship can be built at a time, and one upgrade of the
/// ship and one of a module can run.
/// </summary>
public static class ShipRequests
{
    [Request<ANS_SHIPBUILDSTART>(EHttpVer.POST, HttpNetworkManager.Cmd_BuildShip)]
    public static byte[] Build(Call call)
    {
        var model = Model(call.Read<REQ_SHIPBUILDSTART>().ShipRefID);
        var fleet = Fleet.Current(call);
        Refusal.Unless(string.IsNullOrEmpty(fleet.Building) && !fleet.Ships.Exists(s => s.RefId == model.Id));
        Refusal.Unless(call.My<Profile>().Lev >= model.BuildLevel);
        var bill = new Bill().Add(model.BuildCostTye, model.BuildCostValue);
        foreach (var material in model.BuildMaterials)
            bill.Add(material);
        var (points, used) = bill.Pay(call);
        // A negative time becomes 0 before the cast, which could otherwise turn it into a huge
        // number of minutes.
        var minutes = (uint)Math.Max(0, model.BuildTime);
        (fleet.Building, fleet.BuildTime) = (model.Id, call.Now.AddMinutes(minutes));
        return Answer.Of(new ANS_SHIPBUILDSTART { ShipRefID = model.Id, LifeTime = minutes }, points, used);
    }

    /// <summary>Adds the ship that is being built. It is free when the time is over; before that it costs crystals for each minute left.</summary>
    [Request<ANS_SHIPBUILDEND>(EHttpVer.DELETE, HttpNetworkManager.Cmd_BuildShip)]
    public static byte[] EndBuild(Call call)
    {
        var id = call.Read<REQ_SHIPBUILDEND>().ShipRefID;
        var fleet = call.My<Fleet>();
        // Building may be empty when nothing is being built, so without the length check an empty
        // id could match it.
        Refusal.Unless(id.Length > 0 && fleet.Building == id);
        var points = Hurry(call, fleet.BuildTime, Prices.ShipNow);
        fleet.Launch(call.Now);
        // Ships[^1] is the new ship only as long as Launch adds it at the end of the list.
        return Answer.Of(new ANS_SHIPBUILDEND { ShipRefID = id }, points, new List<BATTLESHIP_INFO> { fleet.Ships[^1] });
    }

    [Request<ANS_SHIPACTIVE>(EHttpVer.POST, HttpNetworkManager.Cmd_ActiveShip)]
    public static byte[] Activate(Call call)
    {
        var id = call.Read<REQ_SHIPACTIVE>().ShipRefID;
        var fleet = Fleet.Current(call);
        fleet.At(id);
        // Active holds the id, not the position that At returns.
        fleet.Active = id;
        return Answer.Of(new ANS_SHIPACTIVE { ShipRefID = id });
    }

    [Request<ANS_SHIPUPGRADE>(EHttpVer.POST, HttpNetworkManager.Cmd_UpgradeShip)]
    public static byte[] Upgrade(Call call)
    {
        var fleet = Fleet.Current(call, ServerClock.Slack);
        var at = fleet.At(call.Read<REQ_SHIPUPGRADE>().ShipRefID);
        var ship = fleet.Ships[at];
        // The row is looked up by the level the ship has now, while modules use the level they go
        // to. Without a row there is no further step, and the request is refused.
        var step = ShipUpgradeTable.Instance.Find(ship.RefId, ship.Upgrade);
        Refusal.Unless(step is not null && ship.UpgradeTarget == 0);
        var (points, used) = new Bill().Add(step!).Pay(call);
        var minutes = (uint)step!.Time;
        fleet.Ships[at] = ship with { UpgradeTarget = ship.Upgrade + 1, UpgradeCompletionTime = ServerClock.Text(call.Now.AddMinutes(minutes)) };
        // The local ship still holds the values from before the change, so Upgrade is the old
        // level here: a ship going from 2 to 3 answers 2.
        return Answer.Of(new ANS_SHIPUPGRADE { ShipRefID = ship.RefId, Upgrade = ship.Upgrade, CompletTime = minutes }, points, used);
    }

    [Request<ANS_SHIPUPGRADEEND>(EHttpVer.DELETE, HttpNetworkManager.Cmd_UpgradeShip)]
    public static byte[] EndUpgrade(Call call)
    {
        var fleet = Fleet.Current(call);
        var at = fleet.At(call.Read<REQ_SHIPUPGRADEEND>().ShipRefID);
        Refusal.Unless(fleet.Ships[at].UpgradeTarget != 0);
        var points = Hurry(call, ServerClock.Parse(fleet.Ships[at].UpgradeCompletionTime), Prices.ShipUpgradeNow);
        fleet.Ships[at] = Fleet.Upgraded(fleet.Ships[at]);
        // The ship is read from the list again, so the answer carries the level that Upgraded has
        // set.
        return Answer.Of(new ANS_SHIPUPGRADEEND { ShipRefID = fleet.Ships[at].RefId, Upgrade = fleet.Ships[at].Upgrade }, points);
    }

    [Request<ANS_SHIPMODULEUPGRADE>(EHttpVer.POST, HttpNetworkManager.Cmd_UpgradeShipModule)]
    public static byte[] UpgradeModule(Call call)
    {
        var request = call.Read<REQ_SHIPMODULEUPGRADE>();
        var fleet = Fleet.Current(call, ServerClock.Slack);
        var at = fleet.At(request.ShipRefID);
        var ship = fleet.Ships[at];
        var module = Model(ship.RefId).GetModule((ESHIP_MODULE_CATEGORY)request.Category, request.Slot);
        // Category 0 means that no module upgrade is running. Only this field is tested, so an
        // upgrade of the ship itself does not matter here.
        Refusal.Unless(module is not null && ship.UpModCategory == 0);
        var step = ShipModuleUpgradeTable.Instance.Find(module!, Fleet.ModuleLevel(ref ship, request.Category, request.Slot) + 1);
        Refusal.Unless(step is not null);
        var (points, used) = new Bill().Add(step!).Pay(call);
        var minutes = (uint)step!.Time;
        fleet.Ships[at] = ship with
        {
            UpModCategory = request.Category,
            UpModSlot = request.Slot,
            UpModDuration = minutes * 60,
            UpModCompletionTime = ServerClock.Text(call.Now.AddMinutes(minutes)),
        };
        // CompletTime is in minutes and LifeTime in seconds: an upgrade of 10 minutes gives 10 and
        // 600.
        return Answer.Of(
            new ANS_SHIPMODULEUPGRADE { ShipRefID = ship.RefId, Category = request.Category, Slot = request.Slot, CompletTime = minutes, LifeTime = minutes * 60 },
            points,
            used);
    }

    [Request<ANS_SHIPMODULEUPGRADEEND>(EHttpVer.DELETE, HttpNetworkManager.Cmd_UpgradeShipModule)]
    public static byte[] EndModule(Call call)
    {
        var request = call.Read<REQ_SHIPMODULEUPGRADEEND>();
        var fleet = Fleet.Current(call);
        var at = fleet.At(request.ShipRefID);
        var ship = fleet.Ships[at];
        // Category 0 is refused on its own, or a request with zeros could match a ship that has no
        // module upgrade running.
        Refusal.Unless(ship.UpModCategory != 0 && (ship.UpModCategory, ship.UpModSlot) == (request.Category, request.Slot));
        var points = Hurry(call, ServerClock.Parse(ship.UpModCompletionTime), Prices.ModuleNow);
        fleet.Ships[at] = Fleet.ModuleUpgraded(ship);
        return Answer.Of(new ANS_SHIPMODULEUPGRADEEND { ShipRefID = ship.RefId, Category = request.Category, Slot = request.Slot }, points);
    }

    /// <summary>Takes the price for finishing something now, which depends on the started minutes that are left.</summary>
    private static List<POINT_INFO> Hurry(Call call, DateTime until, Func<double, uint> price)
    {
        // Slack is taken off first, so a request that comes up to that many seconds early is free,
        // and a price leaves these seconds out. If Slack were 5, 65 seconds left would be priced
        // as 60.
        var seconds = (until - call.Now).TotalSeconds - ServerClock.Slack;
        return seconds <= 0 ? [] : call.My<Wallet>().Pay(EPOINT_TYPE.CASH_POINTS, price(seconds));
    }

    private static Data.Ship Model(string id)
    {
        var model = ShipTable.Instance.Find(id);
        Refusal.Unless(model is not null);
        return model!;
    }
}
