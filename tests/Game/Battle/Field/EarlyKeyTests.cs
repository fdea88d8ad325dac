/*
 * Pins down how keys become deeds: a held key acts once the unit can obey, a tapped one acts at
 * once or is lost, and an attack goes before the special move. Tests enter a stage with Begin or
 * BeginFight, work the simulated keyboard and let time pass with Wait or HeadlessGame.Until. Until
 * tells whether its condition came true within the given time, so a false result is the proof that
 * nothing happened. Unit is whoever fights at the moment it is read, so tests that change units
 * keep the former one in a local.
 */
using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Engine.Ui;
using OVMod.Entity;
using OVMod.Entity.Helper;
using OVMod.Instance;
using OVMod.UI;

namespace OVMod.Tests.Game.Battle.Field;

/// <summary>Presses keys in a real stage, mostly at moments when the unit cannot obey yet.</summary>
public sealed class EarlyKeyTests : StageTest
{
    /// <summary>
    /// Q and G both show here, so one running technique cannot be told from another.
    /// </summary>
    private bool IsUsingTechnique => Unit.Node.GetBelow<TechBooster>(true)!.Techniques.Any(static own => own.CurStatus == OVMod.Stats.Technique.Status.INVOKE);

    /// <summary>
    /// Maps a key to the visible sign that it was obeyed. D2 has none of its own, because a change
    /// shows only against the former unit, which the caller must compare. Keys not listed count as
    /// an attack, so a movement key would give a wrong answer.
    /// </summary>
    private bool HasActed(Key key) => key switch
    {
        Key.Q or Key.G => IsUsingTechnique,
        Key.F => Unit.IsAIMode,
        Key.Escape => DialogManager.IsOpen("PLAY_PAUSE_DIALOG"),
        Key.Shift => Unit.IsInvokedCharacteristic,
        Key.D2 => false,
        _ => Unit.ActionTable!.IsProgress,
    };

    [Theory]
    [InlineData(Key.Space)]
    [InlineData(Key.Shift)]
    public void A_key_held_since_the_introduction_acts_when_the_fight_begins(Key key)
    {
        Begin("100104");
        Assert.True(HeadlessGame.Until(() => Battle.CurStateName == "introduce"));
        // Pressed and not released, so it is still down when the fight begins.
        Keyboard.Press(key);
        Assert.True(HeadlessGame.Until(() => Battle.IsPhasePlaying));

        Assert.True(HeadlessGame.Until(() => HasActed(key), 3));
    }

    /// <summary>
    /// Keys act now or not at all, whether the battle has not begun, the controls are locked or the unit cannot obey. Those of
    /// techniques and units stay down here.
    /// </summary>
    [Theory]
    [InlineData("introduction", Key.Space, Key.Shift, Key.Q, Key.F, Key.Escape)]
    [InlineData("entrance", Key.Space, Key.Shift, Key.Q, Key.D2, Key.Escape)]
    [InlineData("ultimate", Key.Space, Key.Shift, Key.Q, Key.D2)]
    [InlineData("flinch", Key.Space, Key.Q)]
    [InlineData("stun", Key.Space, Key.Shift, Key.Q)]
    [InlineData("relief", Key.Space, Key.Shift, Key.Q)]
    [InlineData("fall", Key.Space, Key.Shift, Key.Q, Key.D2)]
    public void A_key_pressed_in_vain_does_nothing_later(string moment, params Key[] keys)
    {
        // These two moments come before the fight, so the stage is only begun and its state
        // awaited; the entrance needs another stage for its camera state. The other moments need a
        // running fight.
        if (moment is "introduction" or "entrance")
        {
            Begin(moment == "entrance" ? "200101" : "100104");
            Assert.True(HeadlessGame.Until(() => Battle.CurStateName == (moment == "entrance" ? "camera" : "introduce"), 40));
        }
        else
        {
            BeginFight("100404");
        }
        switch (moment)
        {
            case "ultimate":
                Keyboard.Tap(Key.G);
                Wait(0.5f);
                break;
            case "flinch":
                Unit.OnHit(Loop.FindAll<NPC>().First(static foe => foe.IsAttackable()), 1, default, default, null);
                break;
            case "stun":
                Unit.AddBuff(BuffTable.Instance.Find("STUNNED")!);
                break;
            case "relief":
                Keyboard.Tap(Key.D2);
                // Short enough that the keys below fall into the change of units.
                Wait(0.12f);
                break;
            case "fall":
                Fall(true);
                break;
        }
        Wait(0.04f);
        // Makes sure that the unit really cannot obey, as otherwise the keys would not have been
        // pressed in vain. Shift is missing from the flinch case because a dash may break out of a
        // flinch, as a later test expects.
        Assert.False(moment is "flinch" or "stun" && Unit.IsControlable);
        var first = Unit;
        foreach (var key in keys)
        {
            Keyboard.Press(key);
            // Most keys are let go, since a held one would rightly act later. Q and D2 stay down
            // and must still do nothing.
            if (key is not (Key.Q or Key.D2))
                Keyboard.Release(key);
        }
        Wait(0.5f);
        if (moment == "fall")
            Fall(false);
        // The watch may start only when the unit could obey again. The technique begun by G must
        // be over too, or it would be taken for the deed of Q.
        Assert.True(HeadlessGame.Until(() => Battle.IsPhasePlaying && Unit.IsControlable && !IsUsingTechnique, 15));

        // The change of units counts only if D2 was among the keys, as && binds before ||.
        Assert.False(HeadlessGame.Until(() => keys.Any(HasActed) || keys.Contains(Key.D2) && Unit != first, 3));

        void Fall(bool hasFallen)
        {
            // Only the flag and the lock of a defeat are set, so that it can be undone and the
            // unit watched afterwards.
            Battle.Participant!.GetCharacter(0)!.IsDie = hasFallen;
            Loop.FindFirst<UnitPlayHud>()!.LockControl(hasFallen, true);
        }
    }

    [Fact]
    public void A_dash_tapped_while_the_attack_key_is_held_does_not_come_later()
    {
        BeginFight("100104");
        Keyboard.Press(Key.Space);
        Assert.True(HeadlessGame.Until(() => Unit.ActionTable!.IsProgress, 3));
        // The attack key goes first, so this tap is refused. It must not be kept until Space is
        // released.
        Keyboard.Tap(Key.Shift);
        Wait(0.3f);
        Keyboard.Release(Key.Space);

        Assert.False(HeadlessGame.Until(() => Unit.IsInvokedCharacteristic, 1.5f));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void A_short_tap_is_enough_for_a_blow(int leader)
    {
        BeginFight("100104", leader);
        // Waits for an idle unit, so that the action seen after the tap comes from the tap.
        Assert.True(HeadlessGame.Until(() => !Unit.ActionTable!.IsProgress && Unit.IsControlable, 3));
        Keyboard.Tap(Key.Space);

        Assert.True(HeadlessGame.Until(() => Unit.ActionTable!.IsProgress, 0.3f));
    }

    [Theory]
    [InlineData(0)] // a dash
    [InlineData(2)] // a guard, which an attack ends
    public void Attack_goes_before_the_special_move(int leader)
    {
        BeginFight("100104", leader);
        Keyboard.Press(Key.Space);
        Keyboard.Press(Key.Shift);
        // With both keys down the special move must stay away for 2 s. Shift is not let go, so it
        // takes effect below as soon as Space is released.
        Assert.False(HeadlessGame.Until(() => Unit.IsInvokedCharacteristic, 2));

        Keyboard.Release(Key.Space);
        Assert.True(HeadlessGame.Until(() => Unit.IsInvokedCharacteristic, 1.5f)); // when the blow is over

        Keyboard.Press(Key.Space);
        Assert.True(HeadlessGame.Until(() => !Unit.IsInvokedCharacteristic && Unit.ActionTable!.IsProgress, 1));
    }

    [Fact]
    public void A_guard_whose_key_is_let_go_in_the_pause_ends_with_the_pause()
    {
        BeginFight("100104", 2);
        Keyboard.Press(Key.Shift);
        Assert.True(HeadlessGame.Until(() => Unit.IsInvokedCharacteristic, 1));
        Keyboard.Tap(Key.Escape);
        Wait(1);
        // Let go while the pause dialog is up. The guard must still end soon after it closes, or
        // the unit would go on guarding with no key down.
        Keyboard.Release(Key.Shift);
        Keyboard.Tap(Key.Escape);
        Assert.True(HeadlessGame.Until(() => !Unit.IsInvokedCharacteristic, 0.6f));
    }

    [Fact]
    public void Locked_controls_steer_nobody_and_end_a_guard()
    {
        BeginFight("100104", 2);
        var hud = Loop.FindFirst<UnitPlayHud>()!;
        Keyboard.Press(Key.Shift);
        Assert.True(HeadlessGame.Until(() => Unit.IsInvokedCharacteristic, 1));
        var (unit, place) = (Unit, Unit.GetPosition());
        hud.LockControl(true, false);
        Keyboard.Tap(Key.D2);
        Keyboard.Press(Key.W);
        // Shift is still down, so it is the lock that must have ended the guard. The tapped D2 and
        // the held W must have no effect either.
        Assert.False(HeadlessGame.Until(() => Unit != unit || Unit.IsInvokedCharacteristic || HasMoved(), 1));

        hud.LockControl(false, false);
        // W was held all through the lock and takes effect once it is lifted.
        Assert.True(HeadlessGame.Until(HasMoved, 1));

        bool HasMoved() => Vector3.Distance(place, Unit.GetPosition()) > 0.1f;
    }

    [Fact]
    public void Only_who_has_a_special_move_has_a_button_for_it()
    {
        // The unit that leads here has no special move, but its relief has one, so the button must
        // follow whoever fights.
        BeginFight("100104", machine: "unit-cindermoth");
        var (first, button) = (Unit, Loop.FindFirst<UnitPlayHud>()!.Node.Find("Controls/Special")!);
        Assert.False(button.IsActive);

        Keyboard.Tap(Key.D2);
        Assert.True(HeadlessGame.Until(() => Unit != first && button.IsActive, 3));
    }

    [Theory]
    [InlineData(0, true)] // a dash
    [InlineData(2, false)] // a guard, in which the unit could not do anything else until it is exhausted
    public void A_technique_acts_at_once_and_ends_a_guard(int leader, bool goesOn)
    {
        BeginFight("100104", leader);
        Keyboard.Press(Key.Shift);
        Assert.True(HeadlessGame.Until(() => Unit.IsInvokedCharacteristic, 1));
        Keyboard.Tap(Key.Q);
        Wait(0.08f);
        // For the dash both must be true together, which shows that the technique began within the
        // dash and did not wait for its end.
        Assert.Equal((true, goesOn), (IsUsingTechnique, Unit.IsInvokedCharacteristic));
    }

    [Fact]
    public void A_dash_is_not_steered()
    {
        BeginFight("100104");
        Keyboard.Press(Key.A);
        Keyboard.Tap(Key.Shift);
        Assert.True(HeadlessGame.Until(() => Unit.IsInvokedCharacteristic, 0.3f));
        Keyboard.Release(Key.A);
        Keyboard.Press(Key.W);
        var (start, ahead) = (Unit.GetPosition(), Battle.m_mainCamera!.Node.Right);
        // A quarter turn of the camera's right on the ground gives the way W points: (1, 0, 0)
        // becomes (0, 0, 1). The dash goes left, so at most 0.2 along this axis means that W did
        // not steer it.
        ahead = new Vector3(-ahead.Z, 0, ahead.X);
        Assert.True(HeadlessGame.Until(() => !Unit.IsInvokedCharacteristic, 2));
        Assert.InRange(MathF.Abs(Vector3.Dot(Unit.GetPosition() - start, ahead)), 0, 0.2f);
    }

    [Theory]
    [InlineData("blow", 0)]
    [InlineData("attack key", 0)]
    [InlineData("attack key", 1)]
    [InlineData("freeze before it", 0)]
    public void A_dash_covers_its_whole_way(string disturbance, int leader)
    {
        // The undisturbed dash is the measure. The other runs in a new fight with the same set-up
        // and may differ by 0.5 at most.
        var plain = Dash("");
        Assert.InRange(Dash(disturbance), plain - 0.5f, plain + 0.5f);

        float Dash(string what)
        {
            BeginFight("100104", leader);
            // Keeps the foes from adding blows of their own, which would disturb the measure as
            // well.
            Battle.PhaseController!.EnableNPCAI(false);
            var (foe, start) = (Unit.FindNearestFoe(100)!, Unit.GetPosition());
            foe.SetPosition(start + new Vector3(0, 0, 6));
            Unit.Target = foe;
            // With no push the blow only stiffens the unit, so the distance is not changed by the
            // blow itself.
            if (what == "freeze before it")
                Strike(0);
            Keyboard.Press(Key.D);
            Keyboard.Tap(Key.Shift);
            Assert.True(HeadlessGame.Until(() => Unit.IsInvokedCharacteristic, 0.3f));
            // The direction is needed only to start the dash. Letting go here leaves the
            // disturbance below as the one difference between the runs.
            Keyboard.ReleaseAll();
            Wait(0.1f);
            if (what == "blow")
                Strike(0.5f);
            else if (what == "attack key")
                Keyboard.Press(Key.Space);
            Assert.True(HeadlessGame.Until(() => !Unit.IsInvokedCharacteristic, 2));
            Keyboard.ReleaseAll();
            return Vector3.Distance(start, Unit.GetPosition());

            void Strike(float push) => new Hit { Generator = foe, PowerIncrease = 1, m_pushIntensity = push, m_stiffen = true }.OnHit(foe.Node, Unit);
        }
    }

    [Fact]
    public void A_technique_that_begins_in_a_dash_protects_until_it_ends()
    {
        BeginFight("100104");
        Keyboard.Tap(Key.Shift);
        Assert.True(HeadlessGame.Until(() => Unit.IsInvokedCharacteristic, 1));
        Keyboard.Tap(Key.Q);
        // The dash must end while the technique still runs, so that the protection seen below is
        // no longer that of the dash.
        Assert.True(HeadlessGame.Until(() => !Unit.IsInvokedCharacteristic, 1));
        Assert.True(IsUsingTechnique);

        Assert.False(HeadlessGame.Until(() => IsUsingTechnique && !Unit.IsInvincible, 3));
        // The 3 s above have to outlast the technique, since the protection must be gone by now.
        Assert.False(Unit.IsInvincible);
    }

    [Theory]
    [InlineData("")] // while the technique cools
    [InlineData("STUNNED")]
    public void A_technique_pressed_in_vain_does_not_go_off_when_it_could_a_moment_later(string state)
    {
        BeginFight("100104");
        var technique = Unit.Techniques[0];
        if (state.Length > 0)
        {
            Unit.AddBuff(BuffTable.Instance.Find(state)!);
            // Leaves 0.4 s of the state, so the key comes just before the unit can obey again. The
            // other branch does the same with the cooling time.
            Wait(BuffTable.Instance.Find(state)!.Duration - 0.4f);
            Assert.False(Unit.IsControlable);
        }
        else
        {
            Keyboard.Tap(Key.Q);
            Assert.True(HeadlessGame.Until(() => technique.CurStatus == OVMod.Stats.Technique.Status.COOLING && technique.RemainedCoolingTime < 0.4f, 40));
        }
        Keyboard.Tap(Key.Q);

        Assert.False(HeadlessGame.Until(() => IsUsingTechnique, 2));
        // Proves that the technique could have gone off by now, so its absence is not due to the
        // state or the cooling.
        Assert.True(Unit.IsControlable && technique.IsAvailable);
    }

    [Theory]
    [InlineData(Key.A, -1, false)]
    [InlineData(Key.D, 1, false)]
    [InlineData(Key.D, 1, true)]
    public void A_dash_goes_where_the_key_points_that_is_pressed_with_it(Key key, int side, bool isFlinching)
    {
        BeginFight("100104");
        var (start, right) = (Unit.GetPosition(), Battle.m_mainCamera!.Node.Right);
        if (isFlinching)
            Unit.OnHit(Loop.FindAll<NPC>().First(static foe => foe.IsAttackable()), 1, default, default, null);
        Keyboard.Press(key);
        Keyboard.Press(Key.Shift);
        Assert.True(HeadlessGame.Until(() => Unit.IsInvokedCharacteristic, 0.3f));
        Wait(0.15f);
        // The sign of side lets one check serve both directions: 2 to the left gives -2 * -1 = 2,
        // which is above 0.5.
        Assert.True(Vector3.Dot(Unit.GetPosition() - start, right) * side > 0.5f);
    }

    [Fact]
    public void A_second_change_of_units_within_a_second_is_refused_without_a_word()
    {
        BeginFight("100104");
        var second = Battle.Participant!.GetCharacter(1);
        Keyboard.Tap(Key.D2);
        Wait(0.8f);
        // Comes 0.8 s after the first change, within the second in which another is refused.
        Keyboard.Tap(Key.D3);
        Wait(0.2f);
        Assert.DoesNotContain(Loop.FindAll<Label>(), static label => label.Text == TextTable.Localization("CHARACTER_DIE_NO_CHANGE"));
        Wait(3);
        // The fighting unit is the member at index 0, so finding the second there shows that D2
        // worked and D3 did not.
        Assert.Same(second, Battle.Participant.GetCharacter(0));

        Keyboard.Tap(Key.D2); // who has just left rests, and the player is told
        Assert.True(HeadlessGame.Until(static () => Loop.FindAll<Label>().Exists(static label => label.Text == TextTable.Localization("CHARACTER_DIE_NO_CHANGE")), 0.5f));
        // The refusal of D2 must not hold up a change to the third unit, which is ready.
        Keyboard.Tap(Key.D3);
        Assert.True(HeadlessGame.Until(() => Battle.Participant.GetCharacter(0) != second, 0.2f));
    }

    [Theory]
    [InlineData(Key.Space)]
    [InlineData(Key.Shift)]
    [InlineData(Key.W)]
    public void A_held_key_outlasts_a_relief_and_a_pause(Key key)
    {
        BeginFight("100104", 1); // the relief, a defender, guards as long as the key is down
        Keyboard.Press(key);
        Wait(0.3f);
        Keyboard.Tap(Key.D2);
        // The key is still down while the change runs its course, so the relief has to take it up
        // without a new press.
        Wait(2);
        var start = Unit.GetPosition();
        Assert.True(HeadlessGame.Until(Obeys, 3), "after a relief");
        Keyboard.Tap(Key.Escape);
        Wait(1);
        Assert.True(DialogManager.IsOpen("PLAY_PAUSE_DIALOG"));
        Keyboard.Tap(Key.Escape);
        Wait(1);
        Assert.False(DialogManager.IsOpen("PLAY_PAUSE_DIALOG"));
        // Obeys reads this variable itself, so from here on the way is measured from after the
        // pause.
        start = Unit.GetPosition();
        Assert.True(HeadlessGame.Until(Obeys, 3), "after a pause");

        // W shows only in the way covered since start, so start must be set again before each
        // watch.
        bool Obeys() => key == Key.Space ? Unit.ActionTable!.IsProgress : key == Key.Shift ? Unit.IsInvokedCharacteristic : Vector3.Distance(start, Unit.GetPosition()) > 0.5f;
    }
}
