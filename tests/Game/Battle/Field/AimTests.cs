/*
 * Plays real stages without a screen to check whom a unit attacks while Space is held, and when it
 * walks instead. A test starts a stage through StageTrial, takes the activated unit out of AI
 * mode, places it and its enemies at chosen distances and presses keys. HeadlessGame.Until then
 * runs the game until a condition holds or the time is up, and tells which. FaceOne prepares the
 * common case of a single idle enemy within reach. The random seed is set before each stage so
 * that runs repeat.
 */
using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Engine.Ui;
using OVMod.Entity;
using OVMod.Scene;
using OVMod.Tools.Arena;
using OVMod.UI;
using Boss = OVMod.Entity.Boss;
using Character = OVMod.Entity.Character;
using Item = OVMod.Entity.Item;

namespace OVMod.Tests.Game.Battle.Field;

/// <summary>Whom a unit attacks while the attack key is held.</summary>
public sealed class AimTests : StageTest
{
    /// <summary>
    /// The two numbers are gaps between the bodies, not between their centres, for the target and
    /// for the other enemy. In the third case the other is nearer by only 0.1, which is not enough
    /// to change the target. A boss keeps his place even at 6.5 against 1.2.
    /// </summary>
    [Theory]
    [InlineData("100104", 1, 5, 2.5f, false)] // the far one attacks the generator
    [InlineData("100104", 1, 2.8f, 1.8f, false)] // both are near
    [InlineData("100104", 1, 1.9f, 1.8f, true)]
    [InlineData("200101", 0, 2.4f, 1.2f, true)] // a blow of the boss has pushed the unit back
    [InlineData("200101", 0, 6.5f, 1.2f, true)] // and off its deck
    public void A_nearer_enemy_takes_the_place_of_a_farther_one_but_not_of_a_boss(string stage, int leader, float targetAt, float otherAt, bool stays)
    {
        GameRandom.Seed(1);
        var scene = StageTrial.Begin(StageTable.Instance.Find(stage)!, leader);
        Assert.True(HeadlessGame.Until(() => scene.IsPhasePlaying));
        var unit = scene.Participant!.GetActivatedCharacterEntity()!;
        Assert.True(HeadlessGame.Until(() => !unit.IsInvincible, 10));
        unit.IsSimulating = true;
        if (Loop.FindFirst<Boss>() is { } boss)
        {
            // The call for help matters here, since the test needs a second enemy besides the
            // boss.
            boss.Life = (uint)(0.3f * boss.MaxLife);
            boss.OnHit(unit, 1, default, default, null); // it calls for help
        }
        // Tapped only in AI mode, because the unit must obey the keys from here on.
        if (unit.IsAIMode)
            Keyboard.Tap(Key.F);
        List<Actor> foes = [];
        // Assigns foes on every check, so the list is the one that met the condition. Crates count
        // as enemies in the search and are taken out. No list at all is read as an empty one.
        Assert.True(HeadlessGame.Until(() => (foes = [.. unit.FindNearestEnemyList(Utils.FloatMaxValue)?.Where(static foe => foe is not Item) ?? []]).Count > 1, 20));
        var target = foes.Find(static foe => foe is Boss) ?? foes[0];
        var other = foes.Find(foe => foe != target)!;
        // Turns the target to somebody other than the unit, such as the generator, so that it is
        // not the unit's own attacker.
        if (!stays)
            target.Target = Loop.FindAll<NPC>().First(npc => npc.Node.Layer == unit.Node.Layer || !foes.Contains(npc));
        // Moves all of them out of the way first, so that only the two placed next are close.
        foreach (var foe in foes)
            foe.SetPosition(unit.GetPosition() + new Vector3(0, 0, 9));
        target.SetPosition(unit.GetPosition() + new Vector3(0, 0, targetAt + Size(target)));
        other.SetPosition(unit.GetPosition() + new Vector3(otherAt + Size(other), 0, 0));
        unit.Target = target;
        Keyboard.Press(Key.Space);
        // A condition that is never true makes this a plain wait.
        HeadlessGame.Until(static () => false, 0.3f);

        Assert.Same(stays ? target : other, unit.Target);

        // Runs for the first case too, as its gap is 5. There the other enemy is the target
        // already, and only the return of the first one is new.
        if (targetAt > 4) // a boss who keeps away for long makes room for who attacks the unit, until he comes near again
        {
            Assert.True(HeadlessGame.Until(() =>
            {
                // Both move by themselves between checks, so they are put back each time.
                // Otherwise the gap would close before the boss has been away long enough.
                target.SetPosition(unit.GetPosition() + new Vector3(0, 0, targetAt + Size(target)));
                other.SetPosition(unit.GetPosition() + new Vector3(otherAt + Size(other), 0, 0));
                other.Target = unit;
                return unit.Target == other;
            }, 6));
            target.SetPosition(unit.GetPosition() + new Vector3(0, 0, 1 + Size(target)));
            Assert.True(HeadlessGame.Until(() => unit.Target == target, 1));
        }

        // The part of the distance that the two bodies take up: with centres 9 apart and a gap of
        // 8 it is 1, so a wanted gap of 5 needs centres 6 apart.
        float Size(Actor foe) => Vector3.Distance(foe.GetPosition(), unit.GetPosition()) - unit.CalculateDistanceToTarget(foe);
    }

    [Fact]
    public void A_picked_enemy_far_away_stays_the_target_of_who_walks_but_does_not_keep_who_stands_from_striking()
    {
        GameRandom.Seed(1);
        var scene = StageTrial.Begin(StageTable.Instance.Find("100102")!, 0);
        Assert.True(HeadlessGame.Until(() => scene.IsPhasePlaying));
        var unit = scene.Participant!.GetActivatedCharacterEntity()!;
        unit.IsSimulating = true;
        if (unit.IsAIMode)
            Keyboard.Tap(Key.F);
        // Two enemies have to be near, as one is picked and sent away and the other must be left
        // to strike.
        Assert.True(HeadlessGame.Until(() => unit.FindNearestEnemyList(10)?.Count > 1, 20));
        Keyboard.Tap(Key.Tab);
        HeadlessGame.Until(static () => false, 0.1f);
        var picked = unit.Target!;
        picked.SetPosition(unit.GetPosition() + new Vector3(0, 0, 15));

        Keyboard.Press(Key.Space);
        Keyboard.Press(Key.W);
        HeadlessGame.Until(static () => false, 0.5f);
        Assert.Same(picked, unit.Target);

        Keyboard.Release(Key.W);
        // The loss of life proves a blow. A change of target alone would not.
        Assert.True(HeadlessGame.Until(() => unit.Target is { } other && other != picked && other.Life < other.MaxLife, 5));
    }

    /// <summary>
    /// The number is how far the distance to the enemy should grow, with a tolerance of 1.5. For S
    /// it must grow by 1.5 to 12, and for the other keys it may change by 1.5 at most.
    /// </summary>
    [Theory]
    [InlineData(Key.S, 3)] // away from him
    [InlineData(Key.W, 0)] // towards him
    [InlineData(Key.D, 0)] // past him
    public void Who_steers_away_from_his_target_retreats_though_the_attack_key_is_held(Key way, float metres)
    {
        var (unit, foe, ahead) = FaceOne("100102");
        Keyboard.Press(Key.Space);
        // Lets the attack begin first, so that the steering has to break off a fight that is under
        // way.
        HeadlessGame.Until(static () => false, 0.4f);
        Assert.True(foe.Life < foe.MaxLife);
        foe.IsSimulating = true;
        Keyboard.Press(way);
        HeadlessGame.Until(static () => false, 2);

        var gone = Vector3.Distance(unit.GetPosition(), foe.GetPosition()) - ahead.Length();
        Assert.InRange(gone, metres - 1.5f, metres > 0 ? 12 : 1.5f);
    }

    [Fact]
    public void Who_cannot_get_away_from_his_target_strikes_it()
    {
        var (unit, foe, ahead) = FaceOne("100102");
        Keyboard.Press(Key.Space);
        Keyboard.Press(Key.S);
        HeadlessGame.Until(static () => false, 5);
        // Puts him back within reach with full life after the long retreat, so that any loss now
        // comes from a new blow while S is still held.
        foe.SetPosition(unit.GetPosition() + ahead);
        foe.Life = foe.MaxLife;

        Assert.True(HeadlessGame.Until(() => foe.Life < foe.MaxLife, 2));
    }

    [Fact]
    public void Who_stands_with_the_attack_key_held_walks_round_the_thing_to_guard()
    {
        var (unit, foe, ahead) = FaceOne("100104");
        var ward = Loop.FindAll<NPC>().First(static npc => npc.Node.Layer == Layers.Index("NPC"));
        // The two stand on opposite sides of the thing to guard, 1.8 from it and so 3.6 from each
        // other. No blow can land until the unit has walked round.
        unit.SetPosition(ward.GetPosition() - ahead);
        foe.SetPosition(ward.GetPosition() + ahead);
        Keyboard.Press(Key.Space);

        Assert.True(HeadlessGame.Until(() => foe.Life < foe.MaxLife, 4));
    }

    [Fact]
    public void Who_has_been_hit_stays_the_target_and_crates_wait()
    {
        var (unit, foe, ahead) = FaceOne("100101");
        var other = Loop.FindAll<NPC>().First(npc => npc != foe && npc.Node.Layer == foe.Node.Layer);
        // Half his life stands for the hits he has taken.
        foe.Life /= 2;
        unit.Target = foe;
        other.WakeUp();
        other.SetControlType(ControlType.NONE);
        // Swapping X and Z with one sign changed turns the way by 90 degrees on the ground. At 0.8
        // of 1.8 the other stands 1.44 away, nearer than the target, and still must not replace
        // it.
        other.SetPosition(unit.GetPosition() + (ahead with { X = ahead.Z, Z = -ahead.X }) * 0.8f);
        Keyboard.Press(Key.Space);
        HeadlessGame.Until(static () => false, 0.5f);
        Assert.Same(foe, unit.Target);

        // A crate is given up for an enemy almost at once, even when it was set as the target.
        unit.Target = Loop.FindAll<Item>().First(static item => item.IsWakeUp);
        HeadlessGame.Until(static () => false, 0.1f);
        Assert.IsNotType<Item>(unit.Target);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_marksman_leaves_whom_he_has_hit_only_for_who_attacks_him_at_close_quarters(bool isAttacked)
    {
        var (unit, foe, ahead) = FaceOne("100104", leader: 1);
        var other = Loop.FindAll<NPC>().First(npc => npc != foe && npc.Node.Layer == foe.Node.Layer);
        // Three times 1.8 puts him 5.4 away, within range of a marksman, while the other stands at
        // 1.44.
        foe.SetPosition(unit.GetPosition() + ahead * 3);
        foe.IsSimulating = true;
        foe.Life /= 2;
        unit.Target = foe;
        other.WakeUp();
        other.SetControlType(ControlType.NONE);
        other.SetPosition(unit.GetPosition() + (ahead with { X = ahead.Z, Z = -ahead.X }) * 0.8f);
        // Whom the other attacks is all that differs between the two cases.
        other.Target = isAttacked ? unit : Loop.FindAll<NPC>().First(static npc => npc.Node.Layer == Layers.Index("NPC"));
        Keyboard.Press(Key.Space);
        HeadlessGame.Until(static () => false, 1);

        Assert.Same(isAttacked ? other : foe, unit.Target);
    }

    [Fact]
    public void Who_comes_in_attacks_the_same_enemy_and_the_mark_stays_on_him()
    {
        var (left, foe, _) = FaceOne("100102");
        foe.IsSimulating = true;
        left.Target = foe;
        Assert.True(HeadlessGame.Until(() =>
        {
            // Taps again on each check until the second unit has come in, is awake and has taken
            // over the target.
            Keyboard.Tap(Key.D2);
            return Unit() is { IsWakeUp: true } unit && unit != left && unit.Target == foe;
        }, 12));
        left.Target = null; // a wreck still hears of its enemies
        Keyboard.Press(Key.Space);

        // Until is negated here: at no moment of the wait may the target differ or the number of
        // marks be other than one.
        Assert.False(HeadlessGame.Until(() => Unit()?.Target != foe || TargetIndicatorDriver.Instance!.Active.Count != 1, 2));

        // Asked anew each time, since the activated unit changes during the test.
        static Character? Unit() => Play.Instance!.Participant!.GetActivatedCharacterEntity();
    }

    /// <summary>Leaves the leader, who is Shrike if nobody else is named, alone with one enemy, who does nothing, and returns the way to him, which is the way that W leads.</summary>
    private static (Character Unit, Actor Foe, Vector3 Ahead) FaceOne(string stage, int leader = 0)
    {
        GameRandom.Seed(1);
        var scene = StageTrial.Begin(StageTable.Instance.Find(stage)!, leader);
        Assert.True(HeadlessGame.Until(() => scene.IsPhasePlaying));
        var unit = scene.Participant!.GetActivatedCharacterEntity()!;
        unit.IsSimulating = true;
        if (unit.IsAIMode)
            Keyboard.Tap(Key.F);
        List<Actor> foes = [];
        // Waits for more than one enemy, so that those put to sleep below include the one that
        // some tests wake up again.
        Assert.True(HeadlessGame.Until(() => (foes = [.. unit.FindNearestEnemyList(Utils.FloatMaxValue)?.Where(static foe => foe is not Item) ?? []]).Count > 1, 20));
        foreach (var foe in foes.Skip(1))
        {
            foe.Sleep();
            // Sleep alone would leave them in reach, so they are moved away too.
            foe.SetPosition(unit.GetPosition() + new Vector3(0, 0, 40));
        }
        foes[0].SetControlType(ControlType.NONE);
        foes[0].Life = foes[0].MaxLife;
        // Keys steer relative to the camera, so its view, flattened to the ground, gives the way
        // of W. The length of 1.8 is the measure that tests scale and subtract.
        var ahead = Vector3.Normalize(scene.m_mainCamera!.Node.Forward with { Y = 0 }) * 1.8f;
        foes[0].SetPosition(unit.GetPosition() + ahead);
        return (unit, foes[0], ahead);
    }
}
