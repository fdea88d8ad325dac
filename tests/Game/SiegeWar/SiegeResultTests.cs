/*
 * Opens the result dialog of a siege with a given outcome and reward, and checks which part of the
 * ledger appears.
 */
using Common;
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod.Tests.Game.SiegeWar;

public sealed class SiegeResultTests : DialogTest
{
    [Theory]
    [InlineData(ERESULT_TYPE.Win, 3, false)]
    [InlineData(ERESULT_TYPE.Win, 0, true)]
    [InlineData(ERESULT_TYPE.Lose, 0, true)]
    public void The_result_shows_its_rewards_or_says_why_there_are_none(ERESULT_TYPE result, int plates, bool isExplained)
    {
        var dialog = DialogManager.Open<SiegeWarResultDialog>("SIEGEWAR_RESULT_DIALOG")!;
        dialog.UpdateInfo((int)result, new SAsset { AddItemInfo = plates > 0 ? new() { ["PLATE"] = plates } : [] });
        Frames(100);
        // A missing node counts as hidden. Exactly one of the two may show, and a victory without
        // rewards is explained like a defeat.
        Assert.Equal((isExplained, !isExplained), (dialog.Node.Find("Ledger/Unpaid") is { IsActive: true }, dialog.Node.Find("Ledger/Loot") is { IsActive: true }));
    }
}
