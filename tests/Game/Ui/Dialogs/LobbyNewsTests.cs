/*
 * Plays the game against its server to check two kinds of news: an announcement in the ticker and
 * the notice for a unit that reaches level 30. Play runs scripted steps, while Train calls the
 * network manager directly and waits for its reply.
 */
using OVMod.Network;
using PacketDataDef;

namespace OVMod.Tests.Game.Ui.Dialogs;

public sealed class LobbyNewsTests
{
    [Fact]
    public void Announcements_run_in_the_ticker_and_a_unit_is_named_once_at_level_30()
    {
        using var game = new HeadlessGame("rich");
        game.Start();
        game.Play("play ways/veteran.txt", "click Top/Mail", "wait MAIL_DIALOG", "server say?value=Docks%20close%20[FF0000]early");
        // The announcement arrives over the network in real time, so short stretches of game time
        // are repeated for up to ten real seconds.
        Assert.True(SpinWait.SpinUntil(() => HeadlessGame.Until(() => OVMod.UI.DialogManager.IsOpen("SCROLL_LABEL_DIALOG"), 0.04f), 10_000));
        // The ticker takes no back key from the screen below it, and goes by itself.
        game.Play("expect SCROLL_LABEL_DIALOG \"Docks close [FF0000]early\"", "key Escape", "gone MAIL_DIALOG", "wait SCROLL_LABEL_DIALOG", "gone SCROLL_LABEL_DIALOG 40");

        var player = PlayerManager.LocalPlayer!;
        var unit = player.CharacterInventory.GetList().First(unit => unit is { Level: 1, Reference.MaxLevel: > 30 });
        var kit = player.Inventory.GetList().First(item => item.RefId == "EXP_MEDIUM");
        while (unit.Level < 30)
        {
            Assert.False(OVMod.UI.DialogManager.IsOpen("CHARACTER_LEVEL_NOTI_DIALOG"));
            Train();
        }
        game.Play($"expect CHARACTER_LEVEL_NOTI_DIALOG \"{unit.Name} has reached level 30\"", "gone CHARACTER_LEVEL_NOTI_DIALOG");
        // The unit is now past level 30, and further training must not bring the notice again.
        Train();
        game.Play("run 1", "gone CHARACTER_LEVEL_NOTI_DIALOG 0");

        void Train()
        {
            bool? isDone = null;
            HttpNetworkManager.Instance!.ReqItemUseEXP(unit, [new USEITEM_INFO { Idx = kit.Id, ItemRefId = kit.RefId, Amount = 3 }], result => isDone = result.isSuccess);
            HeadlessGame.Until(() => isDone is not null);
            Assert.True(isDone);
        }
    }
}
