/*
 * Lets units fight in a headless field and checks that duels end and can be repeated, that damage
 * follows the formula, that stage foes can strike and fall, and that a large battle allocates next
 * to nothing. Clock, random numbers and Battlefield.Run are static, so fields are opened one after
 * another, each disposed before the next. Hit callbacks count or log the blows, and
 * Battlefield.Run plays on until its condition holds or the time is up.
 */
using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Entity;

namespace OVMod.Tests.Game.Battle.Units;

public class DuelTests
{
    /// <summary>
    /// Returns one line per blow with its time, the unit struck and the damage. Because the time is
    /// part of the text, two fights are equal only if their blows also land at the same moments.
    /// </summary>
    private static string Fight(int seed, string left, string right)
    {
        using var field = new Battlefield(seed);
        Entity.Character one = field.Add(left, new(-5, 0, 0)), two = field.Add(right, new(5, 0, 0), isEnemy: true);
        var story = new List<string>();
        foreach (var unit in new[] { one, two })
            unit.AddHitCallback((struck, damage) => story.Add($"{GameTime.Now:0.00} {(struck == one ? "one" : "two")} {damage}"));
        // Arguments are evaluated from left to right, so the message is put together after the
        // fight and holds the whole story.
        Assert.True(Battlefield.Run(90, () => !one.IsLive() || !two.IsLive()), $"{left} against {right} does not end: {string.Join(", ", story)}");
        Assert.Empty(field.Errors);
        Assert.Contains(story, line => line.Contains("one"));
        Assert.Contains(story, line => line.Contains("two"));
        return string.Join('\n', story);
    }

    [Theory]
    [InlineData("unit-shrikeG1", "unit-terrapinG1")] // two light blades against mace and shield
    [InlineData("unit-piledriverG1", "unit-mistralG1")] // a great blade against one heavy shot at a time
    [InlineData("unit-fletcherG1", "unit-cindermothG1")] // two pistols against claws
    [InlineData("unit-thunderboxG1", "unit-dockhandG1")] // a gun against bare fists
    public void Every_weapon_finds_its_mark_and_the_same_seed_gives_the_same_blows(string left, string right) =>
        Assert.Equal(Fight(7, left, right), Fight(7, left, right));

    [Fact]
    public void Damage_is_what_the_formula_says_for_the_blow()
    {
        using var field = new Battlefield();
        Entity.Character one = field.Add("unit-shrikeG1", new(0, 0, 0)), two = field.Add("unit-terrapinG1", new(0, 0, 1.2f), isEnemy: true, ControlType.NONE);
        Battlefield.Run(0.1f);
        var blows = new List<int>();
        two.AddHitCallback((_, damage) => blows.Add(damage));
        one.SetControlType(ControlType.NONE);
        var hit = new Entity.Helper.Hit { Generator = one, PowerIncrease = 0.6f };

        GameRandom.Seed(5);
        hit.OnHit(one.Node, two);
        // Seeding again replays the random numbers of the blow. IsDodge is called for the numbers
        // it draws, as the blow rolls for a dodge before it works out the damage; without this
        // call the formula would get different ones.
        GameRandom.Seed(5);
        _ = two.IsDodge(one);
        var expected = OVMod.Stats.Controller.CalculateDamage(one.StatController!, two.StatController!, 0.6f, out _);

        Assert.Equal([expected], blows);
        Assert.Equal(two.MaxLife - (uint)expected, two.Life);
    }

    [Fact]
    public void Every_unit_of_the_stages_can_fight_and_fall()
    {
        var faults = new List<string>();
        // The list of foes is read before the first field exists, so the tables have to be loaded
        // here.
        TableManager.LoadAll(HeadlessGame.Content);
        string[] peaceful = ["npc-relay", "npc-nest", "npc-ward", "npc-dynamo", "npc-ally"];
        foreach (var id in NPCTable.Instance.GetList("LEVEL = 1 AND DIFF = 0 AND (ID LIKE 'npc-%' OR ID LIKE 'boss-%')").Select(row => row.Id).Except(peaceful))
        {
            using var field = new Battlefield();
            var unit = field.Add("unit-mammothG3", new(-4, 0, 0));
            var foe = Battlefield.AddNpc(id, new(4, 0, 0));
            // Simulating units lose no life, so neither can fall before the foe has had 30 s to
            // land a blow.
            unit.IsSimulating = foe.IsSimulating = true;
            var struck = 0;
            unit.AddHitCallback((_, _) => struck++);
            if (!Battlefield.Run(30, () => struck > 0))
                faults.Add(id + " strikes nobody");
            foe.IsSimulating = false;
            // One point at most is left, so the first blow that does damage is enough. Min keeps a
            // life of 0 from being raised.
            foe.Life = Math.Min(foe.Life, 1);
            if (!Battlefield.Run(30, () => !foe.IsLive()))
                faults.Add(id + " does not fall");
            Battlefield.Run(4);
            // Four seconds after the fall the body must be gone if m_isDestroyCorpse is set, and
            // still be there if not.
            if (foe.IsDestroyed != foe.m_isDestroyCorpse)
                faults.Add(id + (foe.IsDestroyed ? " leaves no wreck" : " stays for ever"));
            faults.AddRange(field.Errors.Select(error => $"{id}: {error}"));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void Supplies_break_at_the_first_blow()
    {
        using var field = new Battlefield();
        field.Add("unit-lynxG1", new(0, 0, 0));
        var crate = Battlefield.AddNpc("item-crate", new(0, 0, 3));
        var drum = Battlefield.AddNpc("item-drum", new(2, 0, 3));
        Assert.True(Battlefield.Run(15, () => crate.IsDestroyed && drum.IsDestroyed));

        // Drums that only stand about distract nobody from the enemies.
        var unit = field.Add("unit-lynxG1", new(9, 0, 0), control: ControlType.MANUAL);
        var fuel = Battlefield.AddNpc("drum", new(9, 0, 1.5f));
        Battlefield.Run(1);
        Assert.Null(unit.Target);
        // The weapon is used without a target, and the blow must still reach the drum 1.5 m ahead.
        unit.ActiveWeapon(true);
        Assert.True(Battlefield.Run(3, () => fuel.IsDestroyed));
        Assert.Empty(field.Errors);
    }

    [Fact]
    public void Forty_units_fight_without_garbage()
    {
        using var field = new Battlefield(3);
        string[] rows = ["unit-shrikeG1", "unit-lynxG1", "unit-piledriverG1", "unit-mistralG1", "unit-fletcherG1", "unit-thunderboxG1", "unit-terrapinG1", "unit-cindermothG1"];
        var hits = 0;
        for (var i = 0; i < 40; i++)
        {
            // Pairs share a row of the table and face each other 12 m apart: i = 0 and 1 are both
            // shrikes at Z -14, i = 38 and 39 stand at Z 12.6.
            var unit = field.Add(rows[i / 2 % rows.Length], new(i % 2 == 0 ? -6 : 6, 0, i / 2 * 1.4f - 14), isEnemy: i % 2 == 1);
            unit.IsSimulating = true; // nobody dies
            unit.AddHitCallback((_, _) => hits++);
        }
        // The first 15 s are left out of the count, so what is allocated once at the start of a
        // fight does not weigh on the result.
        Battlefield.Run(15);
        hits = 0;
        var before = GC.GetAllocatedBytesForCurrentThread();
        Battlefield.Run(10);
        // Ten seconds hold 10 / Tick ticks, so multiplying by Tick and dividing by 10 gives the
        // bytes per tick.
        var aTick = (GC.GetAllocatedBytesForCurrentThread() - before) * Battlefield.Tick / 10;
        Assert.True(hits > 200 && aTick < 64, $"{hits} hits, {aTick} bytes a tick");
    }
}
