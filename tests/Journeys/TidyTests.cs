/*
 * Sells, scraps and chooses many things at once with an account full of items and units. The tests
 * act through clicks on the lists and compare the panels' selections with the player's own
 * inventory, which serves as the truth. Because the lists scroll, a card is used only if it is
 * active and the input can reach it, and it is then clicked by the names of its parent and itself.
 * The constructor leaves each test in the lobby.
 */
using Common;
using HttpRecvData;
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.Tools.Driving;
using OVMod.UI;

namespace OVMod.Tests.Journeys;

/// <summary>An old captain makes room: hundreds of things at once, and lists that begin anew after every change.</summary>
public sealed class TidyTests : IDisposable
{
    private readonly HeadlessGame m_game = new("rich");

    public TidyTests()
    {
        m_game.Start();
        m_game.Play("play ways/veteran.txt");
    }

    private static LocalPlayer Player => PlayerManager.LocalPlayer!;

    public void Dispose() => m_game.Dispose();

    [Fact]
    public void A_sale_takes_what_the_list_shows_at_the_price_that_was_named_and_names_the_dearest_first()
    {
        m_game.Play("click Inventory", "run 0.5", "click TabGear", "click Makes/KRYPT", "run 0.5");
        var list = Loop.FindFirst<InventoryDialog>()!.Node.GetBelow<ItemListPanel>()!;
        // Halfway down the list, so the card chosen next is not one of the first.
        list.Node.GetBelow<ScrollView>()!.SetShare(0, 0.5f);
        m_game.Play("run 0.3");
        var card = list.Node.GetAllBelow<ItemInstanceInfo>().First(card => card is { Node.IsActive: true, Instance.IsEquipped: false } && InputDriver.Reach(card.Node, out _, out _));
        var seen = card.Instance!;
        // One item is chosen by hand under KRYPT. Changing to KAIRON must drop it, or the sale
        // would take something that the list no longer shows.
        m_game.Play($"click {card.Node.Parent!.Name}/{card.Node.Name}", "run 0.2", "click SellMany", "run 0.3", "expect Choosing/Buttons/Number 1", "click Makes/KAIRON", "run 0.3", "expect Choosing/Buttons/Number 0");

        // What the buttons of the grades are expected to choose: gear of this make that is neither
        // worn nor upgraded. More than 20 are required, so that the sale is really one of many.
        var spare = Player.Inventory.GetList().FindAll(item => item is { IsEquipped: false, Upgrade: 0, Reference: { Category: "GEAR", Type: "KAIRON" } });
        Assert.True(spare.Count > 20, $"{spare.Count}");
        foreach (var grade in spare.Select(item => item.Reference!.Grade).Distinct())
            m_game.Play($"click Grade{grade}", "run 0.1");
        // Sorted by id on both sides, since the order depends on which grade was clicked first.
        Assert.Equal(spare.Select(item => item.Id).Order(), list.GetSelectedList().Select(item => item.Id).Order());

        // Taken before the sale, for comparison afterwards. The prices are added as long, so a
        // large sum cannot overflow an int.
        var (coins, price, count) = (Player.GamePoints, spare.Sum(item => (long)item.Reference!.SellPrice), Player.Inventory.Count);
        // The question must name the number, the price with its thousands separated and the
        // highest grade among the chosen.
        m_game.Play("click SellChosen", $"expect OptionalMessageBox \"{spare.Count}\"", $"expect OptionalMessageBox \"{price:n0}\"", $"expect OptionalMessageBox \"★{spare.Max(item => item.Reference!.Grade)} \"", "run 0.5",
            "click Yes", "click REWARD_DIALOG/Ok", "gone REWARD_DIALOG");
        Assert.Equal((coins + price, count - spare.Count), (Player.GamePoints, Player.Inventory.Count));
        // The item chosen first and dropped by the change of make must still be the same object in
        // the inventory.
        Assert.Same(seen, Player.Inventory.Find(seen.Id));
    }

    [Fact]
    public void A_grade_chooses_and_drops_only_its_own_and_is_lit_only_while_something_of_it_is_chosen()
    {
        m_game.Play("click Inventory", "run 0.5", "click TabGear", "run 0.5", "click SellMany", "run 0.5");
        var list = Loop.FindFirst<InventoryDialog>()!.Node.GetBelow<ItemListPanel>()!;
        var cards = list.Node.GetAllBelow<ItemInstanceInfo>().Where(card => card is { Node.IsActive: true, Instance.IsEquipped: false } && InputDriver.Reach(card.Node, out _, out _)).Take(2).ToList();
        m_game.Play([.. cards.Select(card => $"click {card.Node.Parent!.Name}/{card.Node.Name}")]);
        var byHand = list.GetSelectedList();
        // A grade that neither of the two cards has, from an item that the button may choose. What
        // the button adds or drops can thus be told from what was chosen by hand.
        var other = Player.Inventory.GetList().First(item => item is { IsEquipped: false, Upgrade: 0, Reference.Category: "GEAR" } && !byHand.Exists(mine => mine.Reference!.Grade == item.Reference!.Grade)).Reference!.Grade;
        var light = Loop.Find($"Grades/Grade{other}")!.Get<Toggle>()!;

        m_game.Play($"click Grades/Grade{other}", "run 0.1");
        Assert.True(light.Value);
        // Nothing chosen by hand may be missing after the grade was added. After the second click
        // the selection must be the former one, in the same order.
        Assert.Empty(byHand.Except(list.GetSelectedList()));
        Assert.True(list.GetSelectedList().Count > byHand.Count);
        m_game.Play($"click Grades/Grade{other}", "run 0.1");
        Assert.Equal(byHand, list.GetSelectedList());

        // With the grade chosen again, a change of make empties the selection, and the light must
        // go out with it.
        m_game.Play($"click Grades/Grade{other}", "run 0.1", "click Makes/KRYPT", "run 0.3");
        Assert.False(light.Value);
        Assert.Empty(list.GetSelectedList());
        m_game.Play("key Escape", "run 0.3", "key Escape", "wait LOBBY_DIALOG", "click Hangar", "run 1", "click Choices/Sell", "run 0.5", "click Grades/1", "run 0.1");
        light = Loop.Find("Grades/1")!.Get<Toggle>()!;
        Assert.True(light.Value);
        // Renews the list from code and not by a click: this too drops the selection, so the light
        // may not stay on.
        HangarDialog.Instance!.Node.GetBelow<CharInstanceListPanel>()!.UpdateList();
        Assert.False(light.Value);
    }

    [Theory]
    [InlineData("Sell")]
    [InlineData("Scrap")]
    public void A_unit_that_was_taken_out_stays_out_when_another_grade_is_added(string way)
    {
        m_game.Play("click Hangar", "run 1", $"click Choices/{way}", "run 0.5", "click Grades/1", "run 0.3");
        var list = HangarDialog.Instance!.Node.GetBelow<CharInstanceListPanel>()!;
        var chosen = list.GetSelectedList();
        // Scrolls from the top in steps of a fortieth and lets the list settle each time, until a
        // card of a chosen unit can be clicked. The query is lazy, so it stops scrolling at the
        // first find; without one First throws.
        var card = Enumerable.Range(0, 40).Select(step =>
        {
            list.Node.GetBelow<ScrollView>()!.SetShare(0, step / 40f);
            m_game.Play("run 0.1");
            return list.Node.GetAllBelow<CharInstanceInfo>().FirstOrDefault(card => card is { Node.IsActive: true, Instance: { } unit } && chosen.Contains(unit) && InputDriver.Reach(card.Node, out _, out _));
        }).First(card => card is not null)!;
        // Remembered before the list changes, because the comparisons below are about the unit and
        // not about the card that shows it.
        var kept = card.Instance!;
        m_game.Play($"click {card.Node.Parent!.Name}/{card.Node.Name}", "run 0.2", "click Grades/2", "run 0.2", "click Grades/3", "run 0.2");
        // Adding grades 2 and 3 must leave grade 1 as it was, in order and without the unit that
        // was taken out.
        Assert.Equal(chosen.Where(unit => unit != kept), list.GetSelectedList().Where(unit => unit.Reference!.Grade == 1));
        Assert.Contains(list.GetSelectedList(), unit => unit.Reference!.Grade > 1);

        // The first click drops what is left of grade 1 and the next one chooses all of it,
        // including the unit that was taken out by hand.
        m_game.Play("click Grades/1", "run 0.2");
        Assert.DoesNotContain(list.GetSelectedList(), unit => unit.Reference!.Grade == 1);
        m_game.Play("click Grades/1", "run 0.2");
        Assert.Equal(chosen, list.GetSelectedList().Where(unit => unit.Reference!.Grade == 1));

        // The next selection knows nothing of the last one.
        m_game.Play("key Escape", "run 0.5", $"click Choices/{way}", "run 0.5", $"click {card.Node.Parent!.Name}/{card.Node.Name}", "run 0.2");
        // A single unit clicked by hand does not light its grade. The click that follows must then
        // choose the full grade, as it did the first time, with nothing kept from before.
        Assert.False(Loop.Find("Grades/1")!.Get<Toggle>()!.Value);
        m_game.Play("click Grades/1", "run 0.2");
        Assert.Equal(chosen, list.GetSelectedList());
    }

    [Fact]
    public void A_grade_chooses_neither_who_is_sold_only_once_nor_who_wears_a_coat()
    {
        SProductListRecv? store = null;
        ServerCall.Send<SProductListRecv>((http, answer) => http.ReqProductList(answer), answer => store = answer);
        Assert.True(HeadlessGame.Until(() => store is not null));
        // A unit in no team, of level 1 and without upgrades: the coat it gets below is meant to
        // be the only reason to pass it over.
        var lynx = Player.CharacterInventory.GetList().Find(unit => unit is { RefId: "unit-lynxG1", IsAssignedTeam: false, Level: 1, Upgrade: 0 })!;
        // Do returns only after the answer has arrived, so the purchase is complete before the
        // coat is changed and before the bought unit is looked up.
        Do((http, answer) => http.ReqProductPurchase(new SProduct(store!.Info!.Find(product => product.ProductRefId == "SUR_DOCKHAND")), answer));
        Do((http, answer) => http.ReqSkinChange(lynx, Data.CharacterSkinTable.Instance.Find("unit-lynx-abyss")!, answer));
        var dot = Player.CharacterInventory.GetList().Find(unit => unit.RefId == "unit-dockhandG1");

        m_game.Play("click Hangar", "run 1", "click Choices/Sell", "run 0.5", "click Grades/1", "run 0.3");
        var chosen = HangarDialog.Instance!.Node.GetBelow<CharInstanceListPanel>()!.GetSelectedList();
        // Without this the next check would also pass if the grade had chosen nobody.
        Assert.NotEmpty(chosen);
        Assert.Empty(chosen.Intersect([dot, lynx]));

        static void Do(ServerRequest request)
        {
            var isDone = false;
            ServerCall.Send(request, () => isDone = true);
            Assert.True(HeadlessGame.Until(() => isDone));
        }
    }

    [Fact]
    public void After_a_sale_the_lists_of_items_and_units_begin_anew()
    {
        m_game.Play("click Inventory", "run 0.5", "click TabGear", "run 0.5");
        var list = Loop.FindFirst<InventoryDialog>()!.Node.GetBelow<ItemListPanel>()!;
        var scroll = list.Node.GetBelow<ScrollView>()!;
        // The place of an untouched list. The test must first move more than 100 away from it, or
        // the return after the sale would prove nothing.
        var start = scroll.Node.Position.Y;
        scroll.SetShare(0, 0.5f);
        m_game.Play("run 0.3");
        var card = scroll.Node.GetAllBelow<ItemInstanceInfo>().First(card => card is { Node.IsActive: true, Instance.IsEquipped: false } && InputDriver.Reach(card.Node, out _, out _));
        Assert.True(scroll.Node.Position.Y > start + 100);
        m_game.Play($"click {card.Node.Parent!.Name}/{card.Node.Name}", "run 0.2", "click Details/Foot/Sell", "click Yes", "click REWARD_DIALOG/Ok", "gone REWARD_DIALOG", "run 0.3");
        Assert.Equal(start, scroll.Node.Position.Y, 1);
        // Not only the scrolling begins anew: the first item of the list must have the focus as
        // well.
        Assert.Same(list.GetNonSelectedList()[0], list.FocusedData);

        m_game.Play("key Escape", "wait LOBBY_DIALOG", "click Hangar", "run 1");
        var units = HangarDialog.Instance!.Node.GetBelow<CharInstanceListPanel>()!;
        scroll = units.Node.GetBelow<ScrollView>()!;
        start = scroll.Node.Position.Y;
        // Goes to the very end this time, where the list of units must be more than 1000 away from
        // its start.
        scroll.SetShare(0, 1);
        m_game.Play("run 0.3");
        Assert.True(scroll.Node.Position.Y > start + 1000);
        var count = Player.CharacterInventory.Count;
        // Leaves out units in a team, on an exploration or of the ship kind, and takes the last
        // card that can be clicked.
        var unit = scroll.Node.GetAllBelow<CharInstanceInfo>()
            .Last(unit => unit is { Node.IsActive: true, Instance: { IsAssignedTeam: false, IsExploring: false, isShip: false } } && InputDriver.Reach(unit.Node, out _, out _));
        m_game.Play($"click {unit.Node.Parent!.Name}/{unit.Node.Name}", "wait CHARACTER_INFO_DIALOG", "run 1", "click Home/Sell", "click Yes", "click REWARD_DIALOG/Ok", "gone REWARD_DIALOG", "wait HANGAR_DIALOG", "run 0.5");
        Assert.Equal(count - 1, Player.CharacterInventory.Count);
        Assert.Equal(start, scroll.Node.Position.Y, 1);
    }

    [Theory]
    [InlineData("Top/Mail", "MAIL_DIALOG/Plate/Mails/List", "Take", "click REWARD_DIALOG/Ok")]
    [InlineData("Top/Friends", "FRIENDS_DIALOG/Plate/MeetList/List", "Buttons/Accept", "gone REWARD_DIALOG")]
    public void A_list_begins_anew_when_one_of_its_rows_leaves(string open, string list, string button, string then)
    {
        // The tab is opened only where it exists, as the same steps serve both the mail and the
        // friends.
        m_game.Play($"click {open}", "run 1", "maybe Tabs/Meet", "run 1");
        // Other scroll views may exist, so the one wanted is found by the end of its path among
        // those that are running. Single fails if there is none or more than one.
        var scroll = Loop.FindAll<ScrollView>().Single(view => view.IsRunning && view.Node.Path.EndsWith(list, StringComparison.Ordinal));
        var start = scroll.Node.Position.Y;
        scroll.SetShare(0, 0.5f);
        m_game.Play("run 0.3");
        Assert.True(scroll.Node.Position.Y > start + 100);
        // All text of the list serves as its fingerprint, so a row that leaves changes it.
        var before = Rows();
        // The row is chosen by its button, as a row can be partly in view while its button is not.
        var row = scroll.Node.Find("Rows")!.Children.First(row => row.IsActive && InputDriver.Reach(row.Find(button)!, out _, out _));
        m_game.Play($"click {row.Name}/{button}", then, "run 0.5");
        Assert.NotEqual(before, Rows());
        Assert.Equal(start, scroll.Node.Position.Y, 1);

        string Rows() => new InputDriver().TextOf(scroll.Node);
    }
}
