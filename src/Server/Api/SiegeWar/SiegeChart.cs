using System.Collections.Concurrent;
using OVMod.Data;
using OVMod.SubSystem;

namespace OVMod.Server.Api.SiegeWar;

/// <summary>The points of a war and the lengths of the ways between them, computed once with the game's own board.</summary>
public sealed class SiegeChart
{
    private static readonly ConcurrentDictionary<uint, SiegeChart> s_all = [];

    private readonly Dictionary<(uint From, uint To), int> m_steps = [];

    private SiegeChart(uint id)
    {
        var war = SiegewarTable.Instance.Find(id);
        var board = war is null ? null : SiegeWarSystem.BuildTileMap(war);
        Refusal.Unless(board is not null, DEF.DB_NODATA);
        War = war!;
        var places = board!.Where(tile => tile.Info is SiegewarPoint).Select(tile => (Cell: tile.Point, Row: tile.GetInfo<SiegewarPoint>()!)).ToList();
        Points = places.ConvertAll(place => place.Row);
        foreach (var from in places)
            foreach (var to in places)
                m_steps[(from.Row.Id, to.Row.Id)] = board!.PathNodeLine(from.Cell, to.Cell).Count;
    }

    public Siegewar War { get; }

    public List<SiegewarPoint> Points { get; }

    /// <summary>The chart of a war. Refuses the request when there is no such war.</summary>
    public static SiegeChart Of(uint war) => s_all.GetOrAdd(war, id => new SiegeChart(id));

    /// <summary>A point by its id. Refuses the request when there is no such point.</summary>
    public static SiegewarPoint Point(uint id) => SiegewarPointTable.Instance.Find(id) ?? throw new Refusal(DEF.DB_NODATA);

    /// <summary>The length of the way between two points in tiles; 0 when there is none.</summary>
    public int Steps(uint from, uint to) => m_steps.GetValueOrDefault((from, to));
}
