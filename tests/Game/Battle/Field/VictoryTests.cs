/*
 * Skips a stage to its last phase, brings about the decisive moment by direct calls, then waits
 * for the battle's state. One test lets the boss fall among other enemies, the other lets the
 * guarded one fall right after the victory. BeginFight must come first, as it sets the Battle that
 * the helpers and Unit read.
 */
using OVMod.Engine;
using OVMod.Entity;

namespace OVMod.Tests.Game.Battle.Field;

/// <summary>The moments around the fall of a stage's last enemy.</summary>
public sealed class VictoryTests : StageTest
{
    /// <summary>
    /// Phases are skipped, not fought. After each step the loop runs until an uncompleted phase is
    /// current, before the next one is asked for.
    /// </summary>
    private void GoToLastPhase()
    {
        var phases = Battle.PhaseController!;
        while (phases.IsAvailableNextPhase(phases.GetCurrentPhase()))
        {
            phases.NextPhase();
            Assert.True(HeadlessGame.Until(() => phases.GetCurrentPhase() is { IsCompleted: false }, 20));
        }
    }

    [Theory]
    [InlineData("120111")]
    [InlineData("200101")]
    public void With_a_boss_everybody_falls_and_nobody_comes_any_more(string stage)
    {
        BeginFight(stage);
        GoToLastPhase();
        var boss = Loop.FindAll<Actor>(inactiveToo: true).Find(static foe => foe.Node.GetBelow<NpcBooster>(true) is { m_type: NpcBooster.Type.StageBoss })!;
        Assert.True(HeadlessGame.Until(() => boss.IsAttackable() && Battle.IsPhasePlaying, 20));
        boss.Life = boss.MaxLife / 2;
        boss.OnHit(Unit, 1, boss.GetPosition(), default, null); // that calls his guards, whom the next wave follows
        Battlefield.AddNpc("npc-scrapper", Unit.GetPosition() + new Vector3(0, 0, 5)); // a pursuer, who belongs to no phase
        Wait(3);
        Assert.True(Loop.FindAll<NPC>().Count(static foe => foe.IsLive()) > 1);

        boss.OnDeath();

        Assert.True(HeadlessGame.Until(() => Battle.CurStateName == "clear" && !IsAnyoneLeft(), 5));
        // Until gives false only when the time runs out, so this watches the full 9 seconds for
        // newcomers.
        Assert.False(HeadlessGame.Until(IsAnyoneLeft, 9));

        static bool IsAnyoneLeft() => Loop.FindAll<NPC>().Exists(static foe => foe.IsLive());
    }

    [Theory]
    [InlineData("100106")] // a hauler
    [InlineData("100107")] // a generator
    [InlineData("210101")] // survival, where nobody is revived
    public void A_shot_that_is_still_in_the_air_takes_nobody_the_victory(string stage)
    {
        BeginFight(stage);
        GoToLastPhase();
        Wait(2);
        var phases = Battle.PhaseController!;
        // Whose death matters depends on the stage: an escorted object, else the phase's ward,
        // else the player's own unit.
        var guarded = phases.m_specifyEscortObject.OrNull() ?? phases.GetCurrentPhase()!.Ward ?? Unit;

        // No frame runs between these two calls, so the death comes right behind the victory and
        // must not turn it into a defeat.
        phases.NextPhase();
        guarded.OnDeath();

        Assert.True(HeadlessGame.Until(() => Battle.CurStateName is "clear" or "fail", 5));
        Assert.Equal("clear", Battle.CurStateName);
    }
}
