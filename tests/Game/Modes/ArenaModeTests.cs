/*
 * Plays the arena's team and tag battles through the user interface and checks their bookkeeping:
 * tickets, gold, fought and lost battles. Each test starts at the arena screen that the
 * constructor opens, picks a card and lets a search for an opponent finish before it fights. Some
 * steps go around the screen, by setting up server failures or by felling units directly, so that
 * a rare case happens at a known moment.
 */
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.Participant;
using OVMod.Scene;
using OVMod.UI;

namespace OVMod.Tests.Game.Modes;

public sealed class ArenaModeTests : IDisposable
{
    /// <summary>
    /// Waiting for the dialog to appear first matters: "gone" alone would succeed before the search
    /// had even opened.
    /// </summary>
    private static readonly string[] s_search = ["wait OPPONENT_SEARCH_DIALOG", "gone OPPONENT_SEARCH_DIALOG"];

    private readonly HeadlessGame m_game = new("middle");

    public ArenaModeTests()
    {
        m_game.Start();
        m_game.Play("play ways/veteran.txt", "click Arena");
    }

    public void Dispose() => m_game.Dispose();

    [Fact]
    public void Every_request_of_a_battle_can_fail_and_leaves_a_way_on()
    {
        m_game.Play(["click Cards/Team", "click Ready", .. s_search, "key Escape", "gone DECK_PVP_TEAMPLAY_DIALOG", "run 1"]);
        PlayerManager.ClearPvPTeamInfo(); // as after a restart: only the server knows the opponent
        // A refusal is set up before the click that causes the request, and it is used up by that
        // one request: the next search below succeeds without a reset.
        m_game.Play(["server refuse?path=matchingpvp&code=100", "click Ready", .. s_search, "click Confirm", "run 1"]);
        Assert.Null(PlayerManager.PvPTeamOpponentPlayer);

        // The search for the first opponent is free.
        m_game.Play(["expect Search/Face/Price \"0\"", "click Sides/Search", .. s_search, "expect Gold/Amount \"80,000\""]);
        // The name is kept because the next search is refused, and a refused search must leave the
        // present opponent in place.
        var opponent = PlayerManager.PvPTeamOpponentPlayer!.Name;
        m_game.Play(["server refuse?path=matchingpvp&code=100", "click Sides/Search", .. s_search, "click Confirm", "run 1", $"expect Foe/Captain/Name \"{opponent}\""]);

        // A refused launch must not cost a ticket, so all 5 are still there.
        m_game.Play("server refuse?path=pvpstage&code=100", "click Fight", "expect Screen \"refused the launch\"", "run 3", "expect Tickets/Amount \"5\"");
        m_game.Play("click Fight", "wait Tactics/Title 60", "server cut?path=pvpstage&code=8", "wait Ledger/Again 200");
        // The lost answer was requested again, and the battle counts only once.
        m_game.Play("run 2", "expect Fought/Value \"1\"");
    }

    [Fact]
    public void In_a_tag_match_the_fallen_are_replaced_until_nobody_is_left()
    {
        m_game.Play(["click Cards/Tag", "click Ready", .. s_search, "click Fight", "wait Controls/Attack 60", "key F"]);
        var battle = (PvPTagmatch)Play.Instance!;
        var (own, other) = ((TagmatchParticipant)battle.Participant!, (TagmatchParticipant)battle.OpponentParticipant!);

        Fell(other);
        Assert.True(HeadlessGame.Until(() => other.GetActivatedCharacterEntity()?.IsWakeUp == true, 5));
        Assert.Same(own.GetActivatedCharacterEntity()!.Node, RadarDialog.Center);
        // One fallen fighter lowers the team's total below its maximum, but those still waiting
        // keep it above zero.
        Assert.InRange(other.CurTotalHp, 1u, other.MaxTotalHp - 1);

        var unit = own.GetActivatedCharacterEntity()!;
        Assert.True(HeadlessGame.Until(() => unit is { IsInvincible: false, IsControlable: true }, 5));
        // The stun holds the unit back, so the key tapped next is still unanswered when the unit
        // dies. The wait above makes sure the unit could otherwise have obeyed.
        unit.AddBuff(Data.BuffTable.Instance.Find("STUNNED")!);
        Keyboard.Tap(Key.Shift);
        HeadlessGame.Until(() => false, 0.1f);
        unit.OnDeath();
        // Passes only if the full 1.5 seconds go by without the replacement using its
        // characteristic. That time also brings the replacement onto the field for the loop below.
        Assert.False(HeadlessGame.Until(() => own.GetActivatedCharacterEntity() is { IsInvokedCharacteristic: true } next && next != unit, 1.5f)); // the key was not meant for him

        // The first unit fell above, so these two are the last of three. The battle must still be
        // running before each of them falls.
        for (var i = 0; i < 2; i++)
        {
            Assert.True(battle.IsPlaying);
            Fell(own);
        }
        m_game.Play("wait Ledger/Lose 20", "run 2", "expect Fought/Value \"1\"", "expect Won/Value \"0\"", "click Ledger/Again", "reach DECK_PVP_TAGMATCH_DIALOG COMMON_GUIDE_DIALOG LEVEL_UP_NOTI_DIALOG");
        m_game.Play("wait Foe/Captain", "expect Tickets/Amount \"4\"");
        // Defeat in the arena is not lasting: the fallen units are usable again afterwards.
        Assert.All(PlayerManager.LocalPlayer!.ActiveTeam!.GetList(), unit => Assert.False(unit.IsDie));
        Assert.Empty(m_game.Errors);
    }

    [Fact]
    public void A_battle_that_outlasts_its_clock_is_lost_and_so_is_one_that_is_left()
    {
        m_game.Play(["click Cards/Team", "click Ready", .. s_search, "click Fight", "wait Tactics/Title 60"]);
        // With everybody asleep nobody can win, so only the clock ends the battle, at about 180
        // seconds.
        Bus.Send(Message.OV_MESSAGE_SLEEP_ALL_ACTORS);

        m_game.Play("wait Ledger/Lose 190");
        Assert.InRange(Play.Instance!.PlayTime, 179, 181);

        m_game.Play("click Ledger/Again", "reach DECK_PVP_TEAMPLAY_DIALOG COMMON_GUIDE_DIALOG", "wait Foe/Captain", "run 1", "click Fight", "wait Tactics/Title 60", "run 1");
        m_game.Play("key Escape", "click Leave", "reach PVP_TEAMPLAY_RANKING COMMON_GUIDE_DIALOG");
        // Two losses: one by the clock and one by leaving.
        m_game.Play("expect Standing/Lost/Value \"2\"");

        // Who has fought finds pay in his mail a week later, and the ranking says so.
        m_game.Play("click TopNavigationBar/Back", "gone PVP_TEAMPLAY_RANKING", "later 604800", "run 1", "click Cards/Team", "expect Notice \"in your mail\"", "run 1");
        Assert.Equal(MailSystem.Instance!.GetMailList().Count, (int)MailSystem.Instance.Count);
    }

    [Fact]
    public void In_a_team_battle_every_fighter_stays_in_the_picture()
    {
        m_game.Play(["click Cards/Team", "click Ready", .. s_search, "click Fight", "wait Tactics/Title 60", "run 2"]);
        var (ticks, outside) = (0, 0);
        // Runs until the battle ends or 60 seconds pass, and either is fine. The loop is there to
        // look at each frame.
        HeadlessGame.Until(() =>
        {
            var eye = Cam.Controller.Active!.m_camera!;
            ticks++;
            // A frame counts once, however many units are outside, and units that can't be
            // attacked are ignored. Of 1000 frames, fewer than 60 may count; the demand for more
            // than 100 frames keeps a battle that ends at once from passing.
            outside += Loop.FindAll<Entity.Character>().Exists(unit => unit.IsAttackable() && eye.ToViewport(unit.GetPosition()) is not { X: > 0 and < 1, Y: > 0 and < 1 }) ? 1 : 0;
            return !Play.Instance!.IsPlaying;
        }, 60);
        // Whoever is thrown far can be outside for a second.
        Assert.True(ticks > 100 && outside < 0.06f * ticks, $"somebody was outside in {outside} of {ticks} frames");
    }

    /// <summary>
    /// Needs a fighter on the field. The wait has a condition that is never true, so it lasts the
    /// full 1.5 seconds, enough for the next one to step in.
    /// </summary>
    private static void Fell(TagmatchParticipant side)
    {
        side.GetActivatedCharacterEntity()!.OnDeath();
        HeadlessGame.Until(() => false, 1.5f);
    }
}
