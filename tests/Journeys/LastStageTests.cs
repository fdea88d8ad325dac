/*
 * Brings a captain through the campaign dialogs into a battle, ends it with a message instead of a
 * fight, and checks what the success dialog says and where Enter leads.
 */
using OVMod.Engine;
using OVMod.Scene;

namespace OVMod.Tests.Journeys;

public sealed class LastStageTests
{
    [Fact]
    public void The_last_victory_says_that_it_is_the_last_and_leads_to_the_lobby()
    {
        using var game = new HeadlessGame("best");
        game.Start();
        game.Play("play ways/veteran.txt", "click Campaign", "run 3", "key Enter", "wait DECK_PVE_ADVENTURE_DIALOG", "run 3", "key Enter", "wait EPISODE_DIALOG/Ok 30", "run 1", "click EPISODE_DIALOG/Ok", "wait OptionalMessageBox 60", "run 1", "key Enter");
        // LEVEL_CLEAR is sent once the phase is playing; OrNull covers the time before a battle
        // exists.
        Assert.True(HeadlessGame.Until(() => Play.Instance.OrNull() is { IsPhasePlaying: true }, 60), "no battle");
        Bus.Send(Message.LEVEL_CLEAR);
        game.Play("wait PLAY_MISSION_SUCCESS_DIALOG 20", "run 4", "expect Ledger/Last \"last stage\"", "gone Ledger/Next", "expect Member1 \"Top level\"", "key Enter", "wait LOBBY_DIALOG/Campaign 60");
        Assert.Empty(game.Errors);
    }
}
