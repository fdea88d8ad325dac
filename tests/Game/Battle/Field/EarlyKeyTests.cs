using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Engine.Ui;
using OVMod.Entity;
using OVMod.Instance;
using OVMod.Scene;
using OVMod.Tools.Arena;
using OVMod.UI;

namespace OVMod.Tests.Game.Battle.Field;

/// <summary>Presses keys in a real stage at moments when the unit cannot obey yet. Each must act as soon as it can.</summary>
public sealed class EarlyKeyTests : StageTest
{
    private const float Tick = 0.04f;

    private Play m_scene = null!;

    private Entity.Character Unit => m_scene.Participant!.GetActivatedCharacterEntity()!;

    private bool IsUsingTechnique => Unit.Node.GetBelow<TechBooster>(true)!.Techniques.Any(static own => own.CurStatus == OVMod.Stats.Technique.Status.INVOKE);

    private static void Wait(float seconds) => HeadlessGame.Until(static () => false, seconds);

    private void Begin(int leader = 0, string stage = "100104")
    {
        GameRandom.Seed(1);
        m_scene = StageTrial.Begin(StageTable.Instance.Find(stage)!, leader);
    }

    private void BeginFight(int leader = 0, string stage = "100104")
    {
        Begin(leader, stage);
        Assert.True(HeadlessGame.Until(() => m_scene.IsPhasePlaying));
        Assert.True(HeadlessGame.Until(() => !Unit.IsInvincible, 10));
        Unit.IsSimulating = true;
        if (Unit.IsAIMode)
            Keyboard.Tap(Key.F);
        Wait(0.2f);
        Assert.False(Unit.IsAIMode);
    }

    [Theory]
    [InlineData(Key.Space)]
    [InlineData(Key.Shift)]
    [InlineData(Key.Q)]
    public void A_key_held_since_the_introduction_acts_when_the_fight_begins(Key key)
    {
        Begin();
        Assert.True(HeadlessGame.Until(() => m_scene.CurStateName == "introduce"));
        Keyboard.Press(key);
        Assert.True(HeadlessGame.Until(() => m_scene.IsPhasePlaying));

        Assert.True(HeadlessGame.Until(() => key == Key.Shift ? Unit.IsInvokedCharacteristic : key == Key.Q ? IsUsingTechnique : Unit.ActionTable!.IsProgress, 3));
    }

    [Theory]
    [InlineData("100104", Key.Space)]
    [InlineData("100104", Key.F)]
    [InlineData("200101", Key.Escape)]
    [InlineData("200101", Key.Q)] // not in the moment before the boss's entrance, which would end the technique
    public void So_does_a_key_that_was_only_tapped(string stage, Key key)
    {
        Begin(stage: stage);
        Prefs.SetInt(Prefs.Type.Player, "AUTO_MODE", 0);
        Assert.True(HeadlessGame.Until(() => m_scene.CurStateName == "introduce"));
        Keyboard.Tap(key);
        Assert.True(HeadlessGame.Until(HasActed, 9));
        Wait(0.3f);

        Assert.True(key != Key.Q || IsUsingTechnique);
        Assert.False(key == Key.Escape && OVFadeController.IsCovered); // a fade that stands still would hide the menu

        bool HasActed() => key switch
        {
            Key.Q => IsUsingTechnique,
            Key.F => Unit.IsAIMode,
            Key.Escape => DialogManager.IsOpen("PLAY_PAUSE_DIALOG"),
            _ => Unit.ActionTable!.IsProgress,
        };
    }

    /// <summary>The question asks whether the unit shall fight on its own. "F" before "Yes" wishes the same, and must not switch it off again.</summary>
    [Fact]
    public void A_key_tapped_behind_the_question_does_not_undo_the_answer()
    {
        Prefs.SetInt(Prefs.Type.Player, "AUTO_MODE", 0);
        Begin();
        PlayRecordManager.Initialize("", []);
        PlayRecordManager.Update("100104", 60, 2);
        Assert.True(HeadlessGame.Until(static () => DialogManager.Instance?.ModalDialog.Alive() == true));
        Wait(0.5f);
        Keyboard.Tap(Key.F);
        Wait(0.5f);
        Keyboard.Tap(Key.Enter);
        Assert.True(HeadlessGame.Until(() => m_scene.IsPhasePlaying));
        Wait(2);
        PlayRecordManager.Reset();

        Assert.True(Unit.IsAIMode);
    }

    [Theory]
    [InlineData(Key.Space)]
    [InlineData(Key.Shift)]
    [InlineData(Key.Q)]
    public void A_key_tapped_in_the_shot_of_an_ultimate_acts_afterwards(Key key)
    {
        BeginFight(stage: "100404");
        var ultimate = Unit.Node.GetBelow<TechBooster>(true)!.Techniques[^1];
        Keyboard.Tap(Key.G);
        Wait(0.5f);
        Keyboard.Tap(key);
        Assert.True(HeadlessGame.Until(() => ultimate.CurStatus == OVMod.Stats.Technique.Status.COOLING, 5));

        Assert.True(HeadlessGame.Until(() => key == Key.Shift ? Unit.IsInvokedCharacteristic : key == Key.Q ? IsUsingTechnique : Unit.ActionTable!.IsProgress, 0.5f));
    }

    [Theory]
    [InlineData(Key.D2, Key.D3, 2)]
    [InlineData(Key.D3, Key.D2, 1)]
    public void Of_two_units_called_in_a_bosss_entrance_the_last_one_stays(Key key, Key other, int member)
    {
        Begin(stage: "200101");
        Assert.True(HeadlessGame.Until(() => m_scene.CurStateName == "camera"));
        var last = m_scene.Participant!.GetCharacter(member);
        Wait(1);
        Keyboard.Tap(key);
        Wait(0.2f);
        Keyboard.Tap(other);
        Wait(8);

        Assert.Same(last, m_scene.Participant.GetCharacter(0));
    }

    [Theory]
    [InlineData("STUNNED", Key.Q)]
    [InlineData("PUSHED", Key.Q)]
    [InlineData("STUNNED", Key.Shift)]
    [InlineData("STUNNED", Key.Space)]
    [InlineData("", Key.Q)] // while the unit flinches
    [InlineData("", Key.Space)]
    public void A_key_tapped_while_a_state_has_the_unit_acts_afterwards(string state, Key key)
    {
        BeginFight();
        if (state.Length > 0)
            Unit.AddBuff(BuffTable.Instance.Find(state)!);
        else
            Unit.OnHit(Loop.FindAll<NPC>().First(static foe => foe.IsAttackable()), 1, default, default, null);
        Wait(Tick);
        Assert.False(Unit.IsControlable);
        Keyboard.Tap(key);

        Assert.True(HeadlessGame.Until(() => key == Key.Shift ? Unit.IsInvokedCharacteristic : key == Key.Q ? IsUsingTechnique : Unit.ActionTable!.IsProgress, 4));
    }

    [Fact]
    public void A_technique_that_was_wanted_during_a_revival_follows()
    {
        BeginFight();
        Unit.OnDeath();
        Assert.True(HeadlessGame.Until(() => Loop.FindFirst<CharacterDieDialog>() is not null, 5));
        Wait(1);
        Keyboard.Tap(Key.Q);
        Loop.FindFirst<CharacterDieDialog>()!.Close();
        ((Adventure)m_scene).RevivalCharacter();

        Assert.True(HeadlessGame.Until(() => IsUsingTechnique, 3));
    }

    [Fact]
    public void A_short_tap_is_enough_for_a_dash_out_of_an_attack()
    {
        BeginFight();
        Keyboard.Press(Key.Space);
        Assert.True(HeadlessGame.Until(() => Unit.ActionTable!.IsProgress, 3));
        Keyboard.Release(Key.Space);
        Keyboard.Tap(Key.Shift);

        Assert.True(HeadlessGame.Until(() => Unit.IsInvokedCharacteristic, 1.2f)); // when the blow is over
    }

    /// <summary>Between two ticks a slow machine collects presses and releases of many keys.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.04f)]
    [InlineData(0.4f)]
    public void A_tap_of_the_special_move_beside_other_held_keys_is_one_dash(float held)
    {
        BeginFight(1);
        var dashes = 0;
        Unit.OnCharacteristic += _ => dashes++;
        Keyboard.Press(Key.W);
        Keyboard.Press(Key.Space);
        Wait(0.5f);
        Keyboard.Press(Key.Shift);
        Wait(held);
        Keyboard.Release(Key.Shift);
        Wait(2);
        Keyboard.Release(Key.Space);
        Keyboard.Release(Key.W);
        Keyboard.Press(Key.D);
        Wait(5);

        Assert.Equal(1, dashes);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void A_short_tap_is_enough_for_a_blow(int leader)
    {
        BeginFight(leader);
        Assert.True(HeadlessGame.Until(() => !Unit.ActionTable!.IsProgress && Unit.IsControlable, 3));
        Keyboard.Tap(Key.Space);

        Assert.True(HeadlessGame.Until(() => Unit.ActionTable!.IsProgress, 0.3f));
    }

    [Theory]
    [InlineData(0, true)] // a dash
    [InlineData(2, false)] // a guard, which Space then ends
    public void Of_the_keys_for_attack_and_special_move_the_later_one_counts(int leader, bool isDash)
    {
        BeginFight(leader);
        Keyboard.Press(Key.Space);
        Assert.True(HeadlessGame.Until(() => Unit.ActionTable!.IsProgress, 3));
        Keyboard.Press(Key.Shift);
        Assert.True(HeadlessGame.Until(() => Unit.IsInvokedCharacteristic, 1.2f));
        if (!isDash)
        {
            Wait(0.5f);
            Assert.True(Unit.IsInvokedCharacteristic);
            Keyboard.Release(Key.Space);
            Keyboard.Press(Key.Space);
        }
        Assert.True(HeadlessGame.Until(() => !Unit.IsInvokedCharacteristic && Unit.ActionTable!.IsProgress, 1));
    }

    [Fact]
    public void A_guard_whose_key_is_let_go_in_the_pause_ends_with_the_pause()
    {
        BeginFight(2);
        Keyboard.Press(Key.Shift);
        Assert.True(HeadlessGame.Until(() => Unit.IsInvokedCharacteristic, 1));
        Keyboard.Tap(Key.Escape);
        Wait(1);
        Keyboard.Release(Key.Shift);
        Keyboard.Tap(Key.Escape);
        Assert.True(HeadlessGame.Until(() => !Unit.IsInvokedCharacteristic, 0.6f));
    }

    [Theory]
    [InlineData(Key.Q)]
    [InlineData(Key.Shift)]
    public void A_key_tapped_during_a_relief_is_for_the_unit_that_comes_in(Key key)
    {
        BeginFight(1);
        Keyboard.Tap(Key.D2);
        Wait(0.12f);
        Keyboard.Tap(key);
        Assert.True(HeadlessGame.Until(() => key == Key.Shift ? Unit.IsInvokedCharacteristic : IsUsingTechnique, 3));
        Assert.Equal("unit-terrapin", Unit.RefCharacter!.Reference!.Id[..13]);
    }

    [Fact]
    public void A_second_relief_follows_the_first_and_a_double_press_changes_once()
    {
        BeginFight();
        var team = Enumerable.Range(0, 3).Select(member => m_scene.Participant!.GetCharacter(member)).ToArray();
        Keyboard.Tap(Key.D2);
        Wait(0.4f);
        Keyboard.Tap(Key.D2);
        Wait(2);
        Assert.Same(team[1], m_scene.Participant!.GetCharacter(0));

        Keyboard.Tap(Key.D3);
        Wait(0.4f);
        Assert.Same(team[2], m_scene.Participant.GetCharacter(0));
    }

    [Fact]
    public void A_relief_called_while_the_controls_are_locked_follows_when_they_are_free()
    {
        BeginFight();
        var (hud, second) = (Loop.FindFirst<UnitPlayHud>()!, m_scene.Participant!.GetCharacter(1));
        hud.LockControl(true, true);
        Keyboard.Tap(Key.D2); // the panel is still fading out
        Wait(1);
        hud.LockControl(false, true);
        Wait(2);

        Assert.Same(second, m_scene.Participant.GetCharacter(0));
    }

    [Fact]
    public void The_third_unit_can_be_called_while_the_second_comes_in()
    {
        BeginFight();
        var third = m_scene.Participant!.GetCharacter(2);
        Keyboard.Tap(Key.D2);
        Wait(0.4f);
        Keyboard.Tap(Key.D3);
        Wait(2);

        Assert.Same(third, m_scene.Participant.GetCharacter(0));
        Assert.Same(third, Unit.RefCharacter);
    }

    [Theory]
    [InlineData(Key.Space)]
    [InlineData(Key.Shift)]
    [InlineData(Key.W)]
    public void A_held_key_outlasts_a_relief_and_a_pause(Key key)
    {
        BeginFight(1); // the relief, a defender, guards as long as the key is down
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
