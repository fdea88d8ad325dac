namespace OVMod.Server.Api.Player;

[Stored("Fleet")]
public sealed class Fleet
{
    public List<BATTLESHIP_INFO> Ships = [];

    /// <summary>The ship that fights in the realm war; the ship that is being built, and the time when it is finished.</summary>
    public string Active = "", Building = "";
    public DateTime BuildTime;

    /// <summary>
    /// The sender's ships. Finishes upgrades whose time is over, because the game sends no request for that. A new ship is
    /// added only when the player collects it.
    /// </summary>
    /// <param name="ahead">Finishes also those that end within so many seconds</param>
    public static Fleet Current(Call call, double ahead = 0)
    {
        var (fleet, now) = (call.My<Fleet>(), call.Now.AddSeconds(ahead));
        for (var at = 0; at < fleet.Ships.Count; at++)
        {
            var ship = fleet.Ships[at];
            if (ship.UpgradeTarget != 0 && ServerClock.Parse(ship.UpgradeCompletionTime) <= now)
                ship = Upgraded(ship);
            if (ship.UpModCategory != 0 && ServerClock.Parse(ship.UpModCompletionTime) <= now)
                ship = ModuleUpgraded(ship);
            fleet.Ships[at] = ship;
        }

        return fleet;
    }

    /// <summary>The index of a ship. Refuses the request when the player does not have it.</summary>
    public int At(string id)
    {
        var at = Ships.FindIndex(s => s.RefId == id);
        Refusal.Unless(at >= 0, DEF.DB_NODATA);
        return at;
    }

    /// <summary>Adds the ship that was being built.</summary>
    public void Launch(DateTime now)
    {
        Ships.Add(new BATTLESHIP_INFO { RefId = Building, DurValue = 100, DurUpdatedTime = ServerClock.Text(now) });
        (Building, BuildTime) = ("", default);
    }

    public static BATTLESHIP_INFO Upgraded(BATTLESHIP_INFO ship) => ship with { Upgrade = ship.UpgradeTarget, UpgradeTarget = 0, UpgradeCompletionTime = "" };

    public static BATTLESHIP_INFO ModuleUpgraded(BATTLESHIP_INFO ship)
    {
        ModuleLevel(ref ship, ship.UpModCategory, ship.UpModSlot)++;
        return ship with { UpModCategory = 0, UpModSlot = 0, UpModDuration = 0, UpModCompletionTime = "" };
    }

    public static ref uint ModuleLevel(ref BATTLESHIP_INFO ship, byte category, byte slot)
    {
        Refusal.Unless(slot < 3);
        switch ((ESHIP_MODULE_CATEGORY)category)
        {
            case ESHIP_MODULE_CATEGORY.SHIP_MODULE_WEAPON:
                if (slot == 0)
                    return ref ship.WMod1Upgrade;
                if (slot == 1)
                    return ref ship.WMod2Upgrade;
                return ref ship.WMod3Upgrade;
            case ESHIP_MODULE_CATEGORY.SHIP_MODULE_DEFENCE:
                if (slot == 0)
                    return ref ship.DMod1Upgrade;
                if (slot == 1)
                    return ref ship.DMod2Upgrade;
                return ref ship.DMod3Upgrade;
            default:
                if (slot == 0)
                    return ref ship.SMod1Upgrade;
                if (slot == 1)
                    return ref ship.SMod2Upgrade;
                return ref ship.SMod3Upgrade;
        }
    }
}
