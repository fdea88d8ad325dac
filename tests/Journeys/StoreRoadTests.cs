/*
 * Lets the player run short of coins, or wait for a product, and follows what the pages say and
 * where they lead. Each test starts its own game and sets the coins directly just before the step
 * that needs them.
 */
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.UI;

namespace OVMod.Tests.Journeys;

/// <summary>Whoever lacks coins is led to the store, which takes the place of where he was.</summary>
public sealed class StoreRoadTests
{
    private static LocalPlayer Player => PlayerManager.LocalPlayer!;

    [Fact]
    public void Yes_to_the_store_closes_the_box_or_page_and_arrives_there()
    {
        using var game = new HeadlessGame("middle");
        game.Start();
        game.Play("play ways/veteran.txt", "click Hangar", "run 1", "click Choices/Scrap", "click Grades/1");
        Player.GamePoints = 10;
        game.Play("click Selection/Scrap", "expect OptionalMessageBox \"Not enough coins\"", "click Yes", "wait STORE_DIALOG", "run 2", "gone HANGAR_DIALOG");
        game.Play("wait STORE_DIALOG", "key Escape", "wait LOBBY_DIALOG", "click Hangar", "run 1", "click Gallery", "run 1");

        var recipe = Data.CombinationTable.Instance.Find("unit-cometG1")!;
        // Gives exactly the materials of the recipe, raising or lowering a stack that is there and
        // adding one that is not. Only the coins can then be missing.
        foreach (var (id, count) in recipe.MaterialList.Select(material => (material.id, material.count)))
            if (Player.Inventory.FindWithRef(id) is { } owned)
                owned.Count = count;
            else
                Player.Inventory.Add(new Item(id, id) { Owner = Player, Count = count });
        CharCombinationDialog.Show(Data.CharacterTable.Instance.Find(recipe.Id)!);
        game.Play("run 0.5");
        Loop.FindFirst<CharCombinationDialog>()!.OnExecute();
        game.Play("click Yes", "wait STORE_DIALOG", "run 1", "key Escape", "gone STORE_DIALOG");
        // The store has taken the place of the page, so leaving the store must not bring it back.
        Assert.False(DialogManager.IsOpen("COMBINATION_CHAR_DIALOG"));
    }

    [Fact]
    public void A_product_that_is_sold_out_names_the_one_time_at_which_it_returns()
    {
        using var game = new HeadlessGame("middle");
        game.Start();
        game.Play("play ways/veteran.txt", "click Row/Store", "wait STORE_DIALOG", "click STORE_DIALOG/Tabs/Gems", "run 1");
        // Each Take buys the product once and then plays its own steps. 3700 seconds are just over
        // an hour and carry the test past the pause between two purchases; after the third the
        // limit of the day holds as well.
        Take("expect \"Product 00/Only\" \"Again in\"", "later 3700");
        Take("later 3700");
        Take("expect \"Product 00/Only\" \"Today 3 of 3\"", "expect \"Product 00/Only/SoldOut\" \"Again in\"");

        // Its pause may last beyond midnight.
        var now = UCTime.Now;
        // 45.4 hours after the last midnight it is 21:24 on the next day. The two pauses of 3700
        // seconds put the third purchase at about 23:27, so a pause of an hour ends after the
        // daily limit has begun anew, and only one time may be shown.
        game.Play($"later {(int)(now.Date.AddHours(45.4) - now).TotalSeconds}", "run 1");
        Take("later 3700");
        Take("later 3700");
        Take("expect \"Product 00/Only/Words\" \"Again in\"", "gone \"Product 00/Only/SoldOut/NextIn\" 0.1");

        void Take(params string[] then) => game.Play([
            "run 1", "click \"Product 00/Only/Buy\"", "click PURCHASE_DIALOG/Plate/Card/Buy", "wait REWARD_DIALOG/Ok 60", "click REWARD_DIALOG/Ok", "gone REWARD_DIALOG", "run 1", .. then]);
    }

    [Fact]
    public void A_coat_that_cannot_be_paid_has_a_red_price_at_the_first_look()
    {
        using var game = new HeadlessGame("middle");
        game.Start();
        game.Play("play ways/veteran.txt", "click Hangar", "run 1", "click Team/Place2", "run 1");
        // The coins are taken away before the tab is opened, so the price has to be red when it is
        // first drawn.
        Player.GamePoints = 100;
        game.Play("click Tabs/PAINT", "run 0.3", "click \"Skin 03\"", "run 0.5");
        var price = Loop.FindFirst<CharacterInfoDialog>()!.Node.GetAllBelow<Cost>().Single(cost => cost.Node.Name == "Paint").Node.Find("Face/Price")!.Get<Label>()!;
        Assert.True(price.Color.R > 3 * price.Color.G, $"{price.Color}");
    }
}
