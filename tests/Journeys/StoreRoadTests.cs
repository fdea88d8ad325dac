using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.UI;

namespace OVMod.Tests.Journeys;

/// <summary>Whoever lacks coins is led to the store, and back to where he was.</summary>
public sealed class StoreRoadTests
{
    private static LocalPlayer Player => PlayerManager.LocalPlayer!;

    [Fact]
    public void Yes_to_the_store_arrives_there_and_back_leads_to_what_was_chosen()
    {
        using var game = new HeadlessGame("middle");
        game.Start();
        game.Play("play ways/veteran.txt");
        game.Play("click Hangar", "run 1", "click Choices/Scrap", "click Grades/1");
        var list = HangarDialog.Instance!.Node.GetBelow<CharInstanceListPanel>()!;
        var chosen = list.GetSelectedList();
        Assert.NotEmpty(chosen);
        Player.GamePoints = 10;
        game.Play("click Selection/Scrap", "expect OptionalMessageBox \"Go to the store?\"", "click Yes", "wait STORE_DIALOG", "run 1", "key Escape", "wait HANGAR_DIALOG", "run 0.5");
        Assert.Equal(chosen, list.GetSelectedList());
        game.Play("click Selection/Cancel", "click Gallery", "run 1");

        // A box is back, too, and knows the new balance.
        var recipe = Data.CombinationTable.Instance.Find("unit-cometG1")!;
        foreach (var (id, count) in recipe.MaterialList.Select(material => (material.id, material.count)))
            if (Player.Inventory.FindWithRef(id) is { } owned)
                owned.Count = count;
            else
                Player.Inventory.Add(new Item(id, id) { Owner = Player, Count = count });
        CharCombinationDialog.Show(Data.CharacterTable.Instance.Find(recipe.Id)!);
        game.Play("run 0.5");
        var box = Loop.FindFirst<CharCombinationDialog>()!;
        var price = box.Node.GetAllBelow<Cost>().Single(cost => cost.Node.Name == "Execute").Node.Find("Face/Price")!.Get<Label>()!;
        var red = price.Color;
        box.OnExecute();
        game.Play("click Yes", "wait STORE_DIALOG", "gone COMBINATION_CHAR_DIALOG", "run 1");
        Player.GamePoints = 100_000;
        Bus.Send(Message.UPDATE_ASSETS);
        game.Play("key Escape", "wait COMBINATION_CHAR_DIALOG", "run 0.3");
        Assert.Same(box, Loop.FindFirst<CharCombinationDialog>());
        Assert.NotEqual(red, price.Color);
    }

    [Fact]
    public void A_coat_that_cannot_be_paid_has_a_red_price_at_the_first_look()
    {
        using var game = new HeadlessGame("middle");
        game.Start();
        game.Play("play ways/veteran.txt", "click Hangar", "run 1", "click Team/Place2", "run 1");
        Player.GamePoints = 100;
        game.Play("click Tabs/PAINT", "run 0.3", "click \"Skin 03\"", "run 0.5");
        var price = Loop.FindFirst<CharacterInfoDialog>()!.Node.GetAllBelow<Cost>().Single(cost => cost.Node.Name == "Paint").Node.Find("Face/Price")!.Get<Label>()!;
        Assert.True(price.Color.R > 3 * price.Color.G, $"{price.Color}");
    }

    [Fact]
    public void Yes_to_the_store_leads_from_an_exploration_and_back_to_the_chosen_unit()
    {
        const string Deck = "wait DECK_EXPLORE_DIALOG";
        using var game = new HeadlessGame("middle");
        game.Start();
        game.Play([.. File.ReadLines(Path.Combine(HeadlessGame.Journeys, "realm-fronts.txt")).TakeWhile(line => line != Deck), Deck, "run 1", "click Rows/Row/Unit0", "run 1"]);
        var scout = Loop.FindFirst<UI.RvR.ExploreDeck>()!.Node.Find("Scout")!.Get<CharInstanceInfo>()!.Instance;
        Assert.NotNull(scout);
        PlayerManager.LocalPlayer!.GamePoints = 0;
        game.Play("click Units/Send", "expect OptionalMessageBox \"Go to the store?\"", "click Yes", "wait STORE_DIALOG", "run 1", "key Escape", Deck, "run 0.5");
        Assert.Same(scout, Loop.FindFirst<UI.RvR.ExploreDeck>()!.Node.Find("Scout")!.Get<CharInstanceInfo>()!.Instance);
    }
}
