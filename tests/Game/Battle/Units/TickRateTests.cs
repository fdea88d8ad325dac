using OVMod.Data;
using OVMod.Engine;
using OVMod.Entity;

namespace OVMod.Tests.Game.Battle.Units;

public sealed class TickRateTests : IDisposable
{
    private const float Seconds = 20;

    private static readonly float[] s_ticks = [1 / 20f, 1 / 25f, 1 / 30f];

    private readonly Battlefield m_field = new();

    public void Dispose() => m_field.Dispose();

    [Fact]
    public void Every_weapon_hits_as_often_at_each_tick_rate_of_the_options()
    {
        var units = CharacterTable.GetList().Where(static row => row is { Grade: 2, IsPublic: true, Category: "NORMAL" }).ToList();
        Assert.True(units.Count >= 14);
        var faults = new List<string>();
        foreach (var row in units)
            foreach (var distance in new[] { 1.6f, 4, 7, 10 })
            {
                var hits = s_ticks.Select(tick => CountHits(row.Id, distance, tick)).ToArray();
                if (hits.Max() - hits.Min() > Math.Max(1, 0.12 * hits.Max()))
                    faults.Add($"{row.Id} at {distance} m: {string.Join(", ", hits)}");
            }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>The hits of so many seconds at a foe that stands still.</summary>
    private int CountHits(string id, float distance, float tick)
    {
        GameRandom.Seed(1);
        var unit = m_field.Add(id, Vector3.Zero, control: ControlType.MANUAL);
        var foe = m_field.Add("unit-terrapinG2", new(0, 0, distance), isEnemy: true, control: ControlType.MANUAL);
        foe.IsSimulating = true;
        var hits = 0;
        foe.AddHitCallback((_, _) => hits++);
        Loop.RunUntil(() => unit.IsWakeUp && foe.IsWakeUp, 5, tick);
        unit.OnUpdateTarget(foe);
        var (here, there) = (unit.Node.WorldPosition, foe.Node.WorldPosition);
        Loop.RunUntil(() =>
        {
            (unit.Node.WorldPosition, foe.Node.WorldPosition) = (here, there); // neither recoil nor hits move them
            unit.ActiveWeapon(true);
            return false;
        }, Seconds, tick);
        unit.Node.DestroyNow();
        foe.Node.DestroyNow();
        return hits;
    }
}
