/*
 * Plays real stages through the keyboard and checks what becomes of units, enemies and the marks
 * on the screen. HeadlessGame.Until calls its delegate again and again until it returns true or
 * the time is up, so a delegate that always returns false serves to do something at each tick for
 * a fixed time. A pressed key stays down until it is released, which is why the tests release
 * their keys between two steps or fights.
 */
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.Entity;
using OVMod.Scene;
using OVMod.UI;

namespace OVMod.Tests.Game.Battle.Field;

/// <summary>Fights by hand in real stages, as somebody does who knows only the attack key and the way to his enemy.</summary>
public sealed class ManualControlTests : StageTest
{
    [Theory]
    [InlineData("100203", "unit-shrike")] // a sniper, who keeps away
    [InlineData("100203", "unit-fletcher")] // against pistols
    [InlineData("100208", "unit-lamplighter")]
    [InlineData("100305", "unit-mistral")] // mortars
    [InlineData("100308", "unit-oracle")]
    public void Who_walks_until_somebody_is_in_reach_and_then_only_holds_the_attack_key_hurts_somebody(string stage, string machine)
    {
        BeginFight(stage, machine: machine);
        var walker = new Walker();
        Assert.True(HeadlessGame.Until(() =>
        {
            var nearest = Foes(Utils.FloatMaxValue).MinBy(Unit.CalculateDistanceToTarget);
            // With no enemy about, the walker gets a zero way and has nowhere to go.
            walker.Go(Unit, nearest is null ? Vector3.Zero : nearest.GetPosition() - Unit.GetPosition());
            return Unit.Aim.CanStrike(nearest) && Unit.CalculateDistanceToTarget(nearest!) <= Unit.ActionTable!.MaxRange;
        }, 60), "nobody comes into reach");
        Keyboard.ReleaseAll();
        Keyboard.Press(Key.Space);

        var (life, idle, longest) = (0L, 0f, 0f);
        HeadlessGame.Until(() =>
        {
            Unit.IsSimulating = true;
            var left = Foes(14).Sum(static foe => (long)foe.Life);
            // Adds up the time in which the life of all enemies within 14 m stays the same. A
            // change of the sum, or nobody in range, starts it anew. Each call counts as 0.04
            // seconds, so the limit of 10 seconds below is reached after about 250 calls without
            // an effect.
            idle = left == 0 || left != life ? 0 : idle + 0.04f;
            (life, longest) = (left, Math.Max(longest, idle));
            return Battle.Phase > 0;
        }, 40);
        Assert.InRange(longest, 0, 10);

        // The list can be null, which counts as empty here. Items turn up among the enemies, too,
        // but striking them would not show that the unit fights.
        IEnumerable<Actor> Foes(float range) => Unit.FindNearestEnemyList(range)?.Where(static foe => foe is not Item) ?? [];
    }

    /// <summary>The target is in reach, as its frame says.</summary>
    [Theory]
    [InlineData("unit-mistral", 1.15f)]
    [InlineData("unit-fletcher", 1.2f)]
    [InlineData("unit-oracle", 1.2f)]
    [InlineData("unit-shrike", 1)]
    [InlineData("unit-terrapin", 1)]
    public void Who_steps_aside_with_the_attack_key_held_goes_on_striking(string machine, float reach)
    {
        BeginFight("100203", machine: machine);
        Battle.PhaseController!.EnableNPCAI(false);
        var foe = Unit.FindNearestFoe(100)!;
        var (place, hits) = (Unit.GetPosition(), 0);
        foe.AddHitCallback((_, _) => hits++);
        var distance = Unit.ActionTable!.MaxRange * reach;
        Unit.Target = foe;
        var standing = Fight(isStepping: false);

        // Stepping aside may cost up to half of the hits. With no hits at all the bound would be 0
        // and this check would hold for nothing, hence the next one.
        Assert.InRange(Fight(isStepping: true), standing / 2, int.MaxValue);
        Assert.NotEqual(0, standing);

        int Fight(bool isStepping)
        {
            (hits, var tick) = (0, 0);
            Keyboard.Press(Key.Space);
            HeadlessGame.Until(() =>
            {
                Unit.IsSimulating = foe.IsSimulating = true;
                // Measured from the place where the unit began and not from where it has stepped
                // to, so the steps change the real distance.
                foe.SetPosition(place + new Vector3(0, 0, distance + 0.5f));
                // The direction changes every 15 ticks: at tick 15 the unit turns to A, at tick 30
                // back to D. So it swings about its place instead of walking off.
                if (isStepping && ++tick % 15 == 0)
                {
                    Keyboard.Release(tick % 30 == 0 ? Key.A : Key.D);
                    Keyboard.Press(tick % 30 == 0 ? Key.D : Key.A);
                }
                return false;
            }, 8);
            Keyboard.ReleaseAll();
            Unit.SetPosition(place);
            // The hits are read only after this second, so a strike that is still on its way when
            // the key is released counts as well.
            Wait(1);
            return hits;
        }
    }

    /// <summary>The same fight with and without the key. The autopilot's note names the other units only while there are some.</summary>
    [Fact]
    public void Under_automatic_control_the_attack_key_changes_nothing()
    {
        // Compares the exact place and the enemies' remaining life, which works only if two runs
        // of the same fight go the same way.
        Assert.Equal(Fight(false), Fight(true));

        var note = Loop.FindFirst<UnitPlayHud>()!.Node.Find("Auto/On/Yours")!;
        Assert.True(note.IsActive);
        Battle.Participant!.GetCharacter(1)!.IsDie = Battle.Participant.GetCharacter(2)!.IsDie = true;
        Wait(0.1f);
        Assert.False(note.IsActive);

        (Vector3 Place, long Left) Fight(bool isHeld)
        {
            BeginFight("100203", machine: "unit-fletcher");
            Keyboard.Tap(Key.F);
            Wait(0.1f);
            Assert.True(Unit.IsAIMode);
            if (isHeld)
                Keyboard.Press(Key.Space);
            Wait(8);
            Keyboard.ReleaseAll();
            return (Unit.GetPosition(), Battle.PhaseController!.GetCurrentPhase()!.Enemies.Sum(static foe => (long)foe.Life));
        }
    }

    [Fact]
    public void A_unit_that_is_handed_to_the_player_on_its_way_stands_still()
    {
        BeginFight("100101");
        Keyboard.Tap(Key.F);
        var (place, walked) = (Vector3.Zero, 0);
        Assert.True(HeadlessGame.Until(() =>
        {
            // Counts the ticks in a row in which the phase is cleared and the unit has moved since
            // the last one; a single stop sets it back to 0. More than 10 show that the unit is on
            // its way by itself.
            walked = walked > 10 ? walked : Battle.PhaseController!.GetCurrentPhase()!.IsClearPhase() && Unit.GetPosition() != place ? walked + 1 : 0;
            place = Unit.GetPosition();
            return walked > 10;
        }, 180), "it never leads the way");
        Keyboard.Tap(Key.F);
        // Gives the unit time to stop; its place is measured only after that.
        Wait(0.5f);
        Assert.False(Unit.IsAIMode);
        place = Unit.GetPosition();
        Wait(3);

        Assert.InRange(Vector3.Distance(place, Unit.GetPosition()), 0, 0.1f);
    }

    [Fact]
    public void Who_comes_in_attacks_the_same_enemy_and_the_mark_stays_on_him()
    {
        BeginFight("100102");
        Assert.True(HeadlessGame.Until(() => Unit.FindNearestEnemyList(0)?.Exists(static foe => foe is not Item) == true, 20));
        var (left, foe) = (Unit, Unit.FindNearestEnemyList(0)!.First(static foe => foe is not Item));
        // Leaves one enemy on this layer, so that the newcomer cannot choose another one.
        foreach (var other in Loop.FindAll<NPC>().Where(npc => npc != foe && npc.Node.Layer == foe.Node.Layer))
            other.Node.SetActive(false);
        foe.SetControlType(ControlType.NONE);
        foe.SetPosition(left.GetPosition() + left.Node.Forward * 1.8f);
        foe.IsSimulating = true;
        left.Target = foe;
        // The key is tapped at each tick, as a single tap may not bring the other unit in. The
        // wait ends when the newcomer is awake and has taken over the target.
        Assert.True(HeadlessGame.Until(() =>
        {
            Keyboard.Tap(Key.D2);
            return Current() is { IsWakeUp: true } unit && unit != left && unit.Target == foe;
        }, 12));
        left.Target = null; // a wreck still hears of its enemies
        Keyboard.Press(Key.Space);

        // Has to time out: for 2 seconds the target must stay the same, with exactly one indicator
        // shown.
        Assert.False(HeadlessGame.Until(() => Current()?.Target != foe || TargetIndicatorDriver.Instance!.Active.Count != 1, 2));

        static Entity.Character? Current() => Play.Instance!.Participant!.GetActivatedCharacterEntity();
    }

    [Fact]
    public void The_frame_tells_whether_the_target_can_be_struck_and_no_button_covers_it()
    {
        BeginFight("100101", 1);
        var foe = Unit.FindNearestFoe(100)!;
        Battle.PhaseController!.EnableNPCAI(false);
        var place = Unit.GetPosition() + new Vector3(0, 0, 7);
        foreach (var distance in (float[])[9, 16, 22])
            for (var angle = 0f; angle < 6; angle += 0.5f)
            {
                HeadlessGame.Until(() =>
                {
                    Unit.SetPosition(place);
                    foreach (var other in Unit.FindNearestEnemyList(100) ?? [])
                        other.SetPosition(place + (other == foe ? new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle)) * distance : new Vector3(0, 0, 45)));
                    Unit.Target = foe;
                    // Runs for the full 0.2 seconds, so that the frame can follow to the new place
                    // before it is looked at.
                    return false;
                }, 0.2f);
                var frame = Loop.FindFirst<TargetIndicator>()!.Node;
                // Aim decides what is right at each place. The frame has two looks, and exactly
                // one of them may be active.
                Assert.Equal(Unit.Aim.CanStrike(foe), frame.Find("Closed")!.IsActive);
                Assert.NotEqual(frame.Find("Closed")!.IsActive, frame.Find("Open")!.IsActive);
                // Nothing under the frame is fine as well: the pick is then null, and so is the
                // button.
                Assert.Null(Picker.PickWidget(Pointer.PixelOf(frame))?.Get<Button>());
            }
    }
}
