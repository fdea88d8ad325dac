using OVMod.Env.Path2d;
using OVMod.Instance;

namespace OVMod.RvR;

/// <summary>The board of the realm war and the battle points on it.</summary>
public sealed class Map : Env.Path2d.Map<Tile>
{
    /// <summary>Units of the board from one cell's centre to the next.</summary>
    public const float CellWidth = 173.20508f;

    /// <summary>How far from the battleship a team may fight, and a unit explore, in units of the board.</summary>
    public const float DispatchRange = 500, ExploreRange = 800;

    /// <summary>In cells.</summary>
    public const int CannonRange = 5;

    private readonly OrderedDictionary<uint, BattlePoint> m_battlePointTable = [];

    /// <summary>Seconds that a battleship needs for a cell.</summary>
    public static float TimePerTile => (float)Configure.Instance.GetDouble("RVR_TIME_PER_TILE", 5);

    /// <summary>Creates the map from the reference tables.</summary>
    public static Map FromTable()
    {
        var (map, table) = (new Map(), Data.MapTable.Instance);
        map.Initialize(new Size(table.Column, table.Rows), table.Data ?? new int[0, 0]);
        return map;
    }

    public override void Initialize(Size size, int[,] mapTable)
    {
        base.Initialize(size, mapTable);
        m_battlePointTable.Clear();
        foreach (var tile in this)
            if (tile.BattlePoint is { } point && !m_battlePointTable.TryAdd(point.Id, point))
                Logger.Error($"Battle point {point.Id} stands twice on the map");
    }

    /// <summary>A new list, in the order of the cells.</summary>
    public List<BattlePoint> GetBattlePointList() => [.. m_battlePointTable.Values];

    public BattlePoint? GetBattlePoint(uint id) => m_battlePointTable.GetValueOrDefault(id);

    public BattlePoint? GetBattlePoint(Point location) => GetTile(location) is { Value: > 0 } tile ? GetBattlePoint((uint)tile.Value) : null;

    /// <summary>Applies the records without sending a message.</summary>
    public void UpdateBattlePoints(List<CRvRBattlePoint> battlePoints)
    {
        foreach (var record in battlePoints)
            GetBattlePoint(record.pointId)?.Update(record);
    }

    public void UpdateBattlePoint(CRvRBattlePoint? point)
    {
        if (point is null || GetBattlePoint(point.pointId) is not { } battlePoint)
            return;
        battlePoint.Update(point);
        Bus.Send(Message.RVR_UPDATE_BATTLE_POINT_STATUS, battlePoint);
    }

    public uint GetTotalPoints(out uint redPoints, out uint bluePoints)
    {
        redPoints = bluePoints = 0;
        foreach (var point in m_battlePointTable.Values)
        {
            redPoints += point.RedPoint;
            bluePoints += point.BluePoint;
        }
        return redPoints + bluePoints;
    }

    /// <summary>A realm's share of all points that both realms hold. Any realm but red gets blue's share.</summary>
    public float GetShareRate(EREALM_TYPE realm)
    {
        var total = GetTotalPoints(out var red, out var blue);
        return total == 0 ? 0 : (float)(realm == EREALM_TYPE.REALM_RED ? red : blue) / total;
    }

    public double CalculateMovingTime(BattlePoint? start, BattlePoint? dest, float speedIncrease) => start is null || dest is null
        ? 0
        : (TimePerTile + TimePerTile * speedIncrease) * PathNodeLine(start.Location, dest.Location).Count;

    public double CalculateMovingTime(uint startPoint, uint destPoint, float speedIncrease) =>
        CalculateMovingTime(GetBattlePoint(startPoint), GetBattlePoint(destPoint), speedIncrease);

    public BattlePoint GetBase(EREALM_TYPE realm) => m_battlePointTable.Values.First(point => point.Reference is { IsBase: true } row && row.Realm == realm);

    /// <summary>The first planet or cannon before a path's end of which a realm holds too little to pass; null when the path is free.</summary>
    public BattlePoint? FindBlockade(List<Point> path, Func<BattlePoint, float> share) =>
        path.SkipLast(1).Select(GetBattlePoint).FirstOrDefault(point => IsBarred(point, share));

    /// <summary>The points that a realm reaches from its base without passing a point where it holds too little.</summary>
    public List<BattlePoint> GetOpenPoints(EREALM_TYPE realm, Func<BattlePoint, float> share)
    {
        var open = new List<BattlePoint>();
        var reached = new HashSet<Point> { GetBase(realm).Location };
        for (var cells = new Queue<Point>(reached); cells.TryDequeue(out var cell);)
        {
            var point = GetBattlePoint(cell);
            if (point is not null)
                open.Add(point);
            for (var side = 0; side < Hex.Sides && !IsBarred(point, share); side++)
                if (Hex.Neighbour(cell, side) is var next && !IsBlocked(next) && reached.Add(next))
                    cells.Enqueue(next);
        }
        return open;
    }

    private static bool IsBarred(BattlePoint? point, Func<BattlePoint, float> share) =>
        point is { Reference.IsContested: true } && share(point) < Configure.Instance.GetSingle("RVR_PASSABLE_VALUE", 0.5f);
}
