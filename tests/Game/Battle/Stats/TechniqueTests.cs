/*
 * Checks the cooling of a technique and the strengthening of units by a stage. Cooling depends on
 * the game clock, so the constructor resets the loop and Pass moves it in ticks. Time passing is
 * not enough for a technique: its Update has to run before the new state can be read.
 */
using OVMod.Engine;
using OVMod.Entity;
using OVMod.Stats;
using Type = OVMod.Stats.Type;

namespace OVMod.Tests.Game.Battle.Stats;

public class TechniqueTests
{
    public TechniqueTests()
    {
        SmallDatabase.Load("""
            tb_technique: ID IID COOLTIME TARGET
            BLAST BLAST0 2.0 ENEMY
            tb_stage: _ID _CATEGORY _DIFF _NPC_LEVEL _NPC_HP _NPC_ATK _PB_HP _PB_ATK _SB_HP _SB_ATK
            "100101" PVE 1 7 1.5 1.0 1.0 1.2 0.0 1.0
            """);
        Loop.Reset();
        Pass(1);
    }

    /// <summary>
    /// Ticks of 0.1 seconds: Pass(1) makes ten, Pass(0.1f) makes one.
    /// </summary>
    private static void Pass(float seconds)
    {
        for (var tick = 0; tick < seconds * 10; tick++)
            Loop.Tick(0.1f);
    }

    [Fact]
    public void A_technique_cools_also_from_one_battle_to_the_next()
    {
        var owned = new Instance.Technique(Data.TechniqueTable.Instance.Find("BLAST", 0)!, 2);
        var technique = new Technique(owned.Reference, owned, null);
        var ready = 0;
        technique.SetHandler(null, null, () => ready++);
        Assert.True(technique.IsAvailable);

        technique.Invoke();
        technique.End();
        // Half of the 2.0 seconds has passed, hence a progress of 0.5.
        Pass(1);
        technique.Update();
        Assert.Equal((false, 1, 0.5f), (technique.IsAvailable, ready, MathF.Round(technique.CoolingProgress, 2)));

        // The second technique shares the owned instance and so starts out cooling. IgnoreCooltime
        // takes effect at its next update and leaves the first technique cooling.
        var next = new Technique(owned.Reference, owned, null) { IgnoreCooltime = true };
        Assert.Equal(Technique.Status.COOLING, next.CurStatus);
        Pass(0.1f);
        next.Update();
        technique.Update();
        Assert.Equal((true, false), (next.IsAvailable, technique.IsAvailable));
        // 2.1 seconds in total, just over the cooling time.
        Pass(1);
        technique.Update();
        Assert.Equal((true, 2), (technique.IsAvailable, ready));
    }

    [Fact]
    public void A_stage_makes_its_own_units_stronger()
    {
        var booster = new Node("Booster").Add<Booster>();
        booster.SetAbility(Data.StageTable.Instance.Find("100101"));
        Assert.Equal((1, 7), (booster.Diff, booster.Level));
        // The stage's factor 1.5 joins the unit's own 0.1 as an increase of 0.5: 100 x (1 + 0.1 +
        // 0.5) = 160.
        var npc = DamageTests.Unit("MLI:100 MLII:0.1");
        npc.SetInstantStats(booster.GetCollection(NpcBooster.Type.Melee));
        Assert.Equal(160u, npc.MaxLife);
        // A factor of 1.0 adds no DIC entry at all, while 1.2 gives 0.2.
        Assert.Null(booster.GetCollection(NpcBooster.Type.Range).Find(Type.DIC));
        Assert.Equal(0.2f, booster.GetCollection(NpcBooster.Type.PhaseBoss).GetValue(Type.DIC), 4);

        npc.LifeRefill();
        npc.UpgradeStats(0.5f);
        // 150 x (1 + 0.6 x 1.5), and unhurt as before
        Assert.Equal((285u, 285u), (npc.MaxLife, npc.Life));
    }
}
