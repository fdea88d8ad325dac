using System.Collections.Concurrent;
using System.Numerics;
using OVMod.Env.Path2d;
using BattlePoint = OVMod.Instance.BattlePoint;

namespace OVMod.Server.Api.RealmWar;

/// <summary>Routes and distances on the realm war's map, computed with the game's own map.</summary>
public static class RealmChart
{
    private static readonly ConcurrentDictionary<(uint, uint), List<Point>> s_routes = new();

    public static RvR.Map Map => field ??= RvR.Map.FromTable();

    /// <summary>A point by its id. Refuses the request when it is not on the map.</summary>
    public static BattlePoint At(uint id)
    {
        var point = Map.GetBattlePoint(id);
        Refusal.Unless(point?.Reference is not null);
        return point!;
    }

    public static uint Base(EREALM_TYPE realm) => Map.GetBase(realm).Id;

    public static List<Point> Route(uint from, uint to) => s_routes.GetOrAdd((from, to), _ => Map.PathNodeLine(At(from).Location, At(to).Location));

    /// <summary>How near a point is to a realm's base: 1 at its own base, 0 at the enemy's.</summary>
    public static float Nearness(EREALM_TYPE realm, uint point)
    {
        var (home, away) = (Route(Base(realm), point).Count, Route(Base(War.Enemy(realm)), point).Count);
        return (float)away / (home + away);
    }

    /// <summary>The distance from a ship to a point, in tiles of the map. A travelling ship is measured from the tile that it has reached.</summary>
    public static float Distance(in REALM_INFO ship, uint point, DateTime now)
    {
        var to = At(point).Location;
        if (ship.DstPoint == 0)
            return Between(At(ship.CurPoint).Location, to);
        if (ServerClock.Parse(ship.ArrivalTime) <= now)
            return Between(At(ship.DstPoint).Location, to);
        var route = Route(ship.CurPoint, ship.DstPoint);
        var step = (int)Math.Clamp((now - ServerClock.Parse(ship.DepartureTime)).TotalSeconds / ship.MoveSpeed, 0, route.Count - 1);
        return Math.Max(0, Between(route[step], to) - RvR.Map.CellWidth);
    }

    private static float Between(Point a, Point b) => Vector2.Distance(Hex.Centre(a), Hex.Centre(b)) * RvR.Map.CellWidth;
}
