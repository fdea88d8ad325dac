/*
 * Repeats the same attack at 20, 25 and 30 ticks per second and demands nearly the same number of
 * hits. CountHits stages one fight and removes both actors afterwards, and IsUnequal judges the
 * three counts. Both tests gather all faults in a list and assert only at the end, so one run
 * names each attack and distance that differs.
 */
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
        // Guards against a filter that finds too little, as an empty list would pass without
        // testing anything.
        Assert.True(units.Count >= 14);
        var faults = new List<string>();
        foreach (var row in units)
            foreach (var distance in new[] { 1.6f, 4, 7, 8.5f, 10 })
            {
                // Each tick rate gets a new unit, so ammunition and cool times never carry over.
                var hits = s_ticks.Select(tick =>
                {
                    var unit = m_field.Add(row.Id, Vector3.Zero, control: ControlType.MANUAL);
                    return CountHits(unit, distance, tick, Seconds, act: () => unit.ActiveWeapon(true));
                }).ToArray();
                if (IsUnequal(hits))
                    faults.Add($"{row.Id} at {distance} m: {string.Join(", ", hits)}");
            }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void So_do_enemies_and_techniques()
    {
        var faults = new List<string>();
        foreach (var distance in new[] { 1.8f, 4, 7 })
        {
            // Enemies attack by themselves, so nothing is passed to set them off, and they get 40
            // s instead of 20.
            foreach (var id in new[] { "npc-scrapper", "npc-gunner", "npc-mortar", "npc-turret", "npc-rogue", "boss-organist" })
                Compare(id, distance, tick => CountHits(Battlefield.AddNpc(id, Vector3.Zero), distance, tick, 2 * Seconds));
            foreach (var id in new[] { "WHIRL", "SPARKS", "MERIDIAN", "COMET", "SCATTER", "GONG" })
                Compare(id, distance, tick =>
                {
                    var unit = m_field.Add("unit-thunderboxG2", Vector3.Zero, control: ControlType.MANUAL, technique: "TQ_" + id);
                    return CountHits(unit, distance, tick, 8, () => unit.ActivateTechnique(unit.GetTechnique("TECH_" + id)!, true));
                });
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));

        void Compare(string attack, float distance, Func<float, int> count)
        {
            var hits = s_ticks.Select(count).ToArray();
            if (IsUnequal(hits))
                faults.Add($"{attack} at {distance} m: {string.Join(", ", hits)}");
        }
    }

    /// <summary>
    /// One hit of difference is always allowed, for larger counts 15 percent. With 20 as the
    /// highest, 17 still passes and 16 does not; with 5 the limit is 1, so 4 passes and 3 does not.
    /// </summary>
    private static bool IsUnequal(int[] hits) => hits.Max() - hits.Min() > Math.Max(1, 0.15 * hits.Max());

    /// <summary>The hits of so many seconds at a foe that stands still.</summary>
    private int CountHits(Actor unit, float distance, float tick, float seconds, System.Action? begin = null, System.Action? act = null)
    {
        // The same seed before each count keeps chance from making the difference between the
        // rates.
        GameRandom.Seed(1);
        // The target takes the side opposite to the attacker: an enemy for a player's unit, a
        // friend for an NPC.
        var foe = m_field.Add("unit-terrapinG2", new(0, 0, distance), isEnemy: unit is Entity.Character, control: ControlType.MANUAL);
        foe.IsSimulating = true;
        var hits = 0;
        foe.AddHitCallback((_, _) => hits++);
        // Waking up is waited for separately, so that it does not use up part of the measured
        // seconds.
        Loop.RunUntil(() => unit.IsWakeUp && foe.IsWakeUp, 5, tick);
        unit.OnUpdateTarget(foe);
        begin?.Invoke();
        var (here, there) = (unit.Node.WorldPosition, foe.Node.WorldPosition);
        Loop.RunUntil(() =>
        {
            (unit.Node.WorldPosition, foe.Node.WorldPosition) = (here, there); // neither recoil nor hits move them
            // Begin is called once, act in each step: a weapon is kept firing, and a technique is
            // tried again whenever it may be ready.
            act?.Invoke();
            return false;
        }, seconds, tick);
        unit.Node.DestroyNow();
        foe.Node.DestroyNow();
        return hits;
    }
}
