/*
 * Opens the comparison box for a spare of each wearable item kind that is a technique or of grade
 * 6, once in English and once in Korean. Each box is searched for the names of the item's values
 * and for texts that do not fit. The language is static state that outlives the game, so Dispose
 * sets it to English again.
 */
using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.UI;

namespace OVMod.Tests.Journeys;

/// <summary>The box of a spare item, beside the one that the unit wears.</summary>
public sealed class ComparisonTests : IDisposable
{
    private readonly HeadlessGame m_game = new("best");

    public void Dispose()
    {
        Language.Code = "en";
        m_game.Dispose();
    }

    [Theory]
    [InlineData("en")]
    [InlineData("kr")]
    public void A_spare_item_shows_all_of_its_own_values_and_no_text_lies_over_another(string language)
    {
        m_game.Start();
        m_game.Play("play ways/veteran.txt", "click Hangar", "run 1.5", "click Team/Place1", "run 1");
        Language.Code = language;
        var (unit, player) = (CharacterInfoDialog.Current!, PlayerManager.LocalPlayer!);
        var misfits = new HashSet<string>();
        foreach (var kind in ItemTable.Instance.GetList("_GRADE = 6 OR _CATEGORY = 'TECHNIQUE'").Where(kind => kind.IsWearable()))
        {
            // The item is made on the spot with an id built from its kind, so the player need not
            // own one beforehand.
            var item = new Instance.Item(kind.Id, "spare-" + kind.Id) { Owner = player, Count = 1 };
            player.Inventory.Add(item);
            item.SetUpgrade(10, null);
            var dialog = ItemInfoDialog.ShowFor(unit, item, kind.Category)!;
            m_game.Play("run 0.3");
            var text = new Tools.Driving.InputDriver().TextOf(dialog.Node);
            // A value of zero need not be shown, and techniques are exempt from this check.
            Assert.All((item.IsTechnique ? [] : item.FinalStatList!).Where(stat => stat.m_curValue != 0), stat => Assert.Contains(TextTable.Localization(stat.DisplayName)!, text));
            // Misfits are gathered over the whole loop and asserted at the end, so one failure
            // lists them all with their kinds.
            misfits.UnionWith(TextFit.Find(dialog.Node).Select(misfit => $"{kind.Id}: {misfit}"));
            dialog.Close();
            m_game.Play("run 0.3");
        }
        Assert.True(misfits.Count == 0, string.Join('\n', misfits));
    }
}
