using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Engine.Ui;
using OVMod.Entity;
using OVMod.Instance;
using OVMod.UI;

namespace OVMod.Tests.Game.Battle.Field;

/// <summary>Presses keys in a real stage, mostly at moments when the unit cannot obey yet.</summary>
public sealed class EarlyKeyTests : StageTest
{
    private bool IsUsingTechnique => Unit.Node.GetBelow<TechBooster>(true)!.Techniques.Any(static own => own.CurStatus == OVMod.Stats.Technique.Status.INVOKE);

    private bool HasActed(Key key) => key switch
    {
        Key.Q or Key.G => IsUsingTechnique,
        Key.F => Unit.IsAIMode,
        Key.Escape => DialogManager.IsOpen("PLAY_PAUSE_DIALOG"),
        Key.Shift => Unit.IsInvokedCharacteristic,
        _ => Unit.ActionTable!.IsProgress,
    };

    [Theory]
    [InlineData(Key.Space)]
    [InlineData(Key.Shift)]
    [InlineData(Key.Q)]
    public void A_key_held_since_the_introduction_acts_when_the_fight_begins(Key key)
    {
        Begin("100104");
        Assert.True(HeadlessGame.Until(() => Battle.CurStateName == "introduce"));
        Keyboard.Press(key);
        Assert.True(HeadlessGame.Until(() => Battle.IsPhasePlaying));

        Assert.True(HeadlessGame.Until(() => HasActed(key), 3));
    }

    [Theory]
    [InlineData("100104", Key.Space)]
    [InlineData("100104", Key.F)]
    [InlineData("200101", Key.Escape)]
    public void So_does_a_key_that_was_only_tapped(string stage, Key key)
    {
        Begin(stage);
        Assert.True(HeadlessGame.Until(() => Battle.CurStateName == "introduce"));
        Keyboard.Tap(key);
        Assert.True(HeadlessGame.Until(() => HasActed(key), 9));
        Wait(0.3f);

        Assert.False(key == Key.Escape && OVFadeController.IsCovered); // a fade that stands still would hide the menu
    }

    /// <summary>The question asks whether the unit shall fight on its own. "F" before "Yes" wishes the same, and must not switch it off again.</summary>
    [Fact]
    public void A_key_tapped_behind_the_question_does_not_undo_the_answer()
    {
        Begin("100104");
        PlayRecordManager.Initialize("", []);
        PlayRecordManager.Update("100104", 60, 2);
        Assert.True(HeadlessGame.Until(static () => DialogManager.Instance?.ModalDialog.Alive() == true));
        Wait(0.5f);
        Keyboard.Tap(Key.F);
        Wait(0.5f);
        Keyboard.Tap(Key.Enter);
        Assert.True(HeadlessGame.Until(() => Battle.IsPhasePlaying));
        Wait(2);
        PlayRecordManager.Reset();

        Assert.True(Unit.IsAIMode);
    }

    [Theory]
    [InlineData(Key.Space)]
    [InlineData(Key.Shift)]
    public void A_key_tapped_in_the_shot_of_an_ultimate_acts_afterwards(Key key)
    {
        BeginFight("100404");
        var ultimate = Unit.Node.GetBelow<TechBooster>(true)!.Techniques[^1];
        Keyboard.Tap(Key.G);
        Wait(0.5f);
        Keyboard.Tap(key);
        Assert.True(HeadlessGame.Until(() => ultimate.CurStatus == OVMod.Stats.Technique.Status.COOLING, 5));

        Assert.True(HeadlessGame.Until(() => HasActed(key), 0.5f));
    }

    [Theory]
    [InlineData("STUNNED", Key.Shift, true)]
    [InlineData("STUNNED", Key.Space, true)]
    [InlineData("", Key.Space, true)] // while the unit flinches
    [InlineData("", Key.Q, true)]
    [InlineData("PUSHED", Key.Q, true)]
    [InlineData("STUNNED", Key.Q, false)]
    public void A_key_tapped_while_the_unit_cannot_act_acts_afterwards_but_no_technique_outlasts_a_state(string state, Key key, bool acts)
    {
        BeginFight("100104");
        if (state.Length > 0)
            Unit.AddBuff(BuffTable.Instance.Find(state)!);
        else
            Unit.OnHit(Loop.FindAll<NPC>().First(static foe => foe.IsAttackable()), 1, default, default, null);
        Wait(0.04f);
        Assert.False(Unit.IsControlable);
        Keyboard.Tap(key);

        Assert.Equal(acts, HeadlessGame.Until(() => HasActed(key), 4));
    }

    [Fact]
    public void A_short_tap_is_enough_for_a_dash_out_of_an_attack()
    {
        BeginFight("100104");
        Keyboard.Press(Key.Space);
        Assert.True(HeadlessGame.Until(() => Unit.ActionTable!.IsProgress, 3));
        Keyboard.Release(Key.Space);
        Keyboard.Tap(Key.Shift);

        Assert.True(HeadlessGame.Until(() => Unit.IsInvokedCharacteristic, 1.2f));
        Assert.False(Unit.ActionTable!.IsProgress); // the blow is over
    }

    [Fact]
    public void A_dash_tapped_while_the_attack_key_is_held_does_not_come_later()
    {
        BeginFight("100104");
        Keyboard.Press(Key.Space);
        Assert.True(HeadlessGame.Until(() => Unit.ActionTable!.IsProgress, 3));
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
        Keyboard.Release(Key.Shift);
        Keyboard.Tap(Key.Escape);
        Assert.True(HeadlessGame.Until(() => !Unit.IsInvokedCharacteristic, 0.6f));
    }

    [Theory]
    [InlineData(Key.Shift, 0.12f)]
    [InlineData(Key.Q, 0.12f)]
    [InlineData(Key.Q, 0.12f, true)]
    [InlineData(Key.Q, 0.8f)]
    public void What_is_pressed_during_a_relief_is_for_the_unit_that_comes_in(Key key, float after, bool isSpent = false)
    {
        BeginFight("100104", 2);
        if (isSpent) // the technique of the unit that leaves
        {
            Keyboard.Tap(key);
            Assert.True(HeadlessGame.Until(() => IsUsingTechnique, 1) && HeadlessGame.Until(() => !IsUsingTechnique, 10));
        }
        Keyboard.Tap(Key.D2);
        Wait(after);
        Keyboard.Tap(key);
        Assert.True(HeadlessGame.Until(() => HasActed(key), 3));
        Assert.Equal("unit-shrike", Unit.RefCharacter!.Reference!.Id[..^2]);
    }

    /// <summary>The unit cannot obey because its technique cools, because it is stunned, or because it flinches. The next one must not do it instead.</summary>
    [Theory]
    [InlineData(Key.Q, "")]
    [InlineData(Key.G, "")]
    [InlineData(Key.Q, "STUNNED")]
    [InlineData(Key.Shift, "STUNNED")]
    [InlineData(Key.Space, "STUNNED")]
    [InlineData(Key.Q, "FLINCH")]
    public void What_was_pressed_in_vain_ends_with_its_unit(Key key, string state)
    {
        BeginFight("100404");
        if (state.Length == 0)
        {
            Keyboard.Tap(key);
            Assert.True(HeadlessGame.Until(() => IsUsingTechnique, 1));
            Assert.True(HeadlessGame.Until(() => !IsUsingTechnique && Unit.IsControlable, 10));
        }
        else if (state == "FLINCH")
            Unit.OnHit(Loop.FindAll<NPC>().First(static foe => foe.IsAttackable()), 1, default, default, null);
        else
            Unit.AddBuff(BuffTable.Instance.Find(state)!);
        Wait(0.04f);
        var first = Unit;
        Keyboard.Tap(key);
        Keyboard.Tap(Key.D2);

        Assert.False(HeadlessGame.Until(() => HasActed(key), 4));
        Assert.NotSame(first, Unit);
    }

    [Fact]
    public void What_is_pressed_while_nobody_fights_is_not_for_the_revived_unit()
    {
        BeginFight("100104");
        Fall(true);
        Keyboard.Tap(Key.Shift);
        Keyboard.Tap(Key.Q);
        Wait(0.5f);
        Fall(false);

        Assert.False(HeadlessGame.Until(() => HasActed(Key.Shift) || HasActed(Key.Q), 2));

        void Fall(bool hasFallen)
        {
            Battle.Participant!.GetCharacter(0)!.IsDie = hasFallen;
            Loop.FindFirst<UnitPlayHud>()!.LockControl(hasFallen, true);
        }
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
        Assert.False(HeadlessGame.Until(() => Unit != unit || Unit.IsInvokedCharacteristic || HasMoved(), 1));

        hud.LockControl(false, false);
        Assert.True(HeadlessGame.Until(HasMoved, 1));

        bool HasMoved() => Vector3.Distance(place, Unit.GetPosition()) > 0.1f;
    }

    [Fact]
    public void Only_who_has_a_special_move_has_a_button_for_it()
    {
        BeginFight("100104", machine: "unit-cindermoth");
        var (first, button) = (Unit, Loop.FindFirst<UnitPlayHud>()!.Node.Find("Controls/Special")!);
        Assert.False(button.IsActive);

        Keyboard.Tap(Key.D2);
        Assert.True(HeadlessGame.Until(() => Unit != first && button.IsActive, 3));
    }

    [Fact]
    public void A_technique_ends_a_guard()
    {
        BeginFight("100104", 2);
        Keyboard.Press(Key.Shift);
        Assert.True(HeadlessGame.Until(() => Unit.IsInvokedCharacteristic, 1));
        Keyboard.Tap(Key.Q);
        Assert.True(HeadlessGame.Until(() => IsUsingTechnique && !Unit.IsInvokedCharacteristic, 0.5f));
    }

    [Fact]
    public void A_dash_is_not_steered_and_a_technique_waits_for_its_end()
    {
        BeginFight("100104");
        Keyboard.Press(Key.A);
        Keyboard.Tap(Key.Shift);
        Assert.True(HeadlessGame.Until(() => Unit.IsInvokedCharacteristic, 0.3f));
        Keyboard.Release(Key.A);
        Keyboard.Press(Key.W);
        Keyboard.Tap(Key.Q);
        var (start, ahead) = (Unit.GetPosition(), Battle.m_mainCamera!.Node.Right);
        ahead = new Vector3(-ahead.Z, 0, ahead.X);
        Assert.True(HeadlessGame.Until(() => !Unit.IsInvokedCharacteristic || IsUsingTechnique || MathF.Abs(Vector3.Dot(Unit.GetPosition() - start, ahead)) > 0.2f, 2));
        Assert.True(!Unit.IsInvokedCharacteristic && MathF.Abs(Vector3.Dot(Unit.GetPosition() - start, ahead)) < 0.2f);
        Assert.True(HeadlessGame.Until(() => IsUsingTechnique, 0.3f));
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
        Assert.True(Unit.IsControlable && technique.IsAvailable);
    }

    [Theory]
    [InlineData(Key.A, -1)]
    [InlineData(Key.D, 1)]
    public void A_dash_goes_where_the_key_points_that_is_pressed_with_it(Key key, int side)
    {
        BeginFight("100104");
        var (start, right) = (Unit.GetPosition(), Battle.m_mainCamera!.Node.Right);
        Keyboard.Press(key);
        Keyboard.Press(Key.Shift);
        Assert.True(HeadlessGame.Until(() => Unit.IsInvokedCharacteristic, 0.3f));
        Wait(0.15f);
        Assert.True(Vector3.Dot(Unit.GetPosition() - start, right) * side > 0.5f);
    }

    [Fact]
    public void A_second_change_of_units_within_a_second_is_refused_without_a_word()
    {
        BeginFight("100104");
        var second = Battle.Participant!.GetCharacter(1);
        Keyboard.Tap(Key.D2);
        Wait(0.8f);
        Keyboard.Tap(Key.D3);
        Wait(0.2f);
        Assert.DoesNotContain(Loop.FindAll<Label>(), static label => label.Text == TextTable.Localization("CHARACTER_DIE_NO_CHANGE"));
        Wait(3);
        Assert.Same(second, Battle.Participant.GetCharacter(0));

        Keyboard.Tap(Key.D2); // who has just left rests, and the player is told
        Assert.True(HeadlessGame.Until(static () => Loop.FindAll<Label>().Exists(static label => label.Text == TextTable.Localization("CHARACTER_DIE_NO_CHANGE")), 0.5f));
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
        Wait(2);
        var start = Unit.GetPosition();
        Assert.True(HeadlessGame.Until(Obeys, 3), "after a relief");
        Keyboard.Tap(Key.Escape);
        Wait(1);
        Assert.True(DialogManager.IsOpen("PLAY_PAUSE_DIALOG"));
        Keyboard.Tap(Key.Escape);
        Wait(1);
        Assert.False(DialogManager.IsOpen("PLAY_PAUSE_DIALOG"));
        start = Unit.GetPosition();
        Assert.True(HeadlessGame.Until(Obeys, 3), "after a pause");

        bool Obeys() => key == Key.Space ? Unit.ActionTable!.IsProgress : key == Key.Shift ? Unit.IsInvokedCharacteristic : Vector3.Distance(start, Unit.GetPosition()) > 0.5f;
    }
}
