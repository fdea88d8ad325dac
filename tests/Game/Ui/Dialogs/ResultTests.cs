/*
 * Opens each result dialog twice, once with three REPAIR items and once with no rewards, and
 * compares the texts that can be read in it. Texts hides the differences between the dialogs: it
 * opens one by name, fills it in the way its type needs, waits, collects the texts and closes it
 * again. The tables are loaded first, since item names come from there.
 */
using Common;
using HttpRecvData;
using OVMod.Engine.Content;
using OVMod.Engine.Ui;
using OVMod.UI;
using OVMod.UI.RvR;

namespace OVMod.Tests.Game.Ui.Dialogs;

public sealed class ResultTests : DialogTest
{
    public ResultTests() => Data.TableManager.LoadAll(ContentFolder.Locate() ?? throw new InvalidOperationException("Build the content first"));

    [Theory]
    [InlineData("PLAY_MISSION_SUCCESS_DIALOG")]
    [InlineData("PLAY_DAILY_MODE_RESULT_DIALOG")]
    [InlineData("PLAY_RANK_PVP_RESULT_DIALOG")]
    [InlineData("PLAY_RVR_TEAM_MODE_RESULT_DIALOG")]
    [InlineData("PLAY_RVR_SHIP_MODE_RESULT_DIALOG")]
    [InlineData("SIEGEWAR_RESULT_DIALOG")]
    public void A_result_names_its_rewards_or_says_that_there_are_none(string name)
    {
        var paid = Texts(name, new SAsset { AddItemInfo = new() { ["REPAIR"] = 3 } });

        // Something must be said only when there are no rewards; equal texts in both cases would
        // leave nothing here.
        Assert.NotEmpty(Texts(name, new SAsset()).Except(paid));
        Assert.Contains(paid, static text => text.Contains(Data.ItemTable.Instance.Find("REPAIR")!.Name)); // told while the mouse rests on the picture
    }

    private static List<string> Texts(string name, SAsset rewards)
    {
        var dialog = DialogManager.Open(name)!;
        // The last arm casts, so a dialog of an unexpected type fails the test instead of being
        // passed over.
        Action show = dialog switch
        {
            AdvenureResultDialog won => () => won.SetResultInfo(null, new SPveEndRecv { Reward = rewards }),
            DailyModeResultDialog won => () => won.SetResultInfo(null!, rewards),
            PvPResultDialog won => () => won.SetResultInfo(null!, new SPvPEndRecv { Reward = rewards }),
            RvRResultDialog won => () => won.SetResultInfo(null!, ERESULT_TYPE.Win, rewards),
            _ => () => ((SiegeWarResultDialog)dialog).UpdateInfo((int)ERESULT_TYPE.Win, rewards),
        };
        show();
        Frames(200);
        // Labels count only while they are active, so a hidden message about missing rewards is
        // not mistaken for a shown one.
        List<string> texts = [.. dialog.Node.GetAllBelow<Label>().Where(static label => label.Node.IsActive).Select(static label => label.Text)];
        texts.AddRange(dialog.Node.GetAllBelow<Hint>().Select(static hint => hint.Text));
        // Closed and given time to go, because the same name is opened again with other rewards.
        dialog.Close();
        Frames(50);
        return texts;
    }
}
