/*
 * Plays the real lobby and checks that pages, boxes, notices and clips cover each other in the
 * right order and give way one at a time. Each test starts a new headless game and plays it to the
 * lobby. Script lines do the player's part, while direct calls to the dialog classes open boxes at
 * a chosen moment. Depth, the back key and presses at covered places then show what is really on
 * top.
 */
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod.Tests.Game.Ui.Dialogs;

/// <summary>Tests which dialog is on top in the lobby, and which one gets the keys.</summary>
public sealed class StackingTests : IDisposable
{
    private readonly HeadlessGame m_game = new("middle");

    public StackingTests()
    {
        m_game.Start();
        m_game.Play("play ways/veteran.txt");
    }

    public void Dispose() => m_game.Dispose();

    [Fact]
    public void After_two_hundred_changes_of_page_a_box_still_covers_the_top_bar()
    {
        // The counter runs from 0 to 200, so the last change is an even one and ends on the
        // inventory, whose bar is measured below.
        for (var i = 0; i < 201; i++)
        {
            LobbyNavigationDialog.OpenPage(i % 2 == 0 ? "Inventory" : "Home", null);
            m_game.Play("run 0.1");
        }
        m_game.Play("run 1");
        PurchaseDialog.OfferEnergy();
        m_game.Play("wait PURCHASE_DIALOG", "run 1");

        var dialogs = DialogManager.Instance!;
        var bar = dialogs.GetDialog("INVENTORY_DIALOG")!.Node.GetBelow<TopNavigationPanel>()!.Get<UiPanel>()!;
        // The upper limit matters as much as the lower one: depths that grew with each change of
        // page would have passed 200 by now.
        Assert.InRange(dialogs.GetDialog("PURCHASE_DIALOG")!.Get<UiPanel>()!.Depth, bar.Depth + 1, 200);
    }

    [Fact]
    public void A_page_hides_the_box_it_was_opened_from_and_home_closes_both()
    {
        m_game.Play("click Top/Mail", "wait MAIL_DIALOG", "run 1");
        MainStoreDialog.Open("GOLD", null);
        // The mail is only hidden below the store, so Escape brings it back. Home, further down,
        // has to close it for good.
        m_game.Play("wait STORE_DIALOG", "gone MAIL_DIALOG 0", "run 1", "key Escape", "gone STORE_DIALOG", "wait MAIL_DIALOG 0");
        MainStoreDialog.Open("GOLD", null);
        m_game.Play("wait STORE_DIALOG", "run 1", "click Home", "gone STORE_DIALOG", "wait LOBBY_DIALOG", "run 1");
        Assert.False(DialogManager.IsOpen("MAIL_DIALOG"));
        Assert.Empty(m_game.Errors);
    }

    [Fact]
    public void The_hangar_leads_back_to_the_deck_as_it_was_and_the_leader_leaves_the_catapult_with_the_deck()
    {
        // Found while the lobby is open and kept, so that the same seat is looked at before,
        // during and after the visit to the hangar.
        var seat = Loop.Find("Sled")!.Find("Seat")!;
        m_game.Play("click Campaign", "wait PVE_MAP_DIALOG", "run 1", "click Go", "wait DECK_PVE_ADVENTURE_DIALOG", "run 1", "click Booster1");
        var deck = (DeckDialog)DialogManager.Instance!.GetDialog("DECK_PVE_ADVENTURE_DIALOG")!;
        var booster = Assert.Single(deck.BoosterItemList);
        Assert.Single(seat.Children);
        m_game.Play("click Team/Hangar", "wait HANGAR_DIALOG", "run 1", "click Teams/Team2", "run 1", "key Escape", "wait DECK_PVE_ADVENTURE_DIALOG", "run 1", "expect DECK_PVE_ADVENTURE_DIALOG \"Shrike\"");
        // The team was changed in the hangar, but the booster chosen before must still be in the
        // deck.
        Assert.Equal([booster], deck.BoosterItemList);
        Assert.Single(seat.Children);
        m_game.Play("click Home", "wait LOBBY_DIALOG", "run 1");
        Assert.Empty(seat.Children);
        Assert.Empty(m_game.Errors);
    }

    [Fact]
    public void The_folded_bar_comes_out_over_a_page_and_leads_on_and_back_but_lies_below_boxes()
    {
        // In the lobby the bar lies open and has no handle. On a page it is folded, so each step
        // first clicks the handle and then an entry in the row.
        m_game.Play("gone Handle 0", "click Hangar", "wait HANGAR_DIALOG", "run 1", "click Handle", "run 0.5", "click Row/Store", "wait STORE_DIALOG", "run 1",
            "click Handle", "run 0.5", "click Row/Hangar", "gone STORE_DIALOG", "wait HANGAR_DIALOG", "run 1",
            "click Handle", "run 0.5", "click Row/Inventory", "wait INVENTORY_DIALOG", "gone HANGAR_DIALOG", "run 1");
        PurchaseDialog.OfferEnergy();
        m_game.Play("run 1");
        Pointer.Click(Loop.Find("Handle")!);
        m_game.Play("run 0.5");
        // The press fell on the handle's place while the box was open. A value that is still false
        // shows that it did not get through.
        Assert.False(Loop.Find("Handle")!.Get<Toggle>()!.Value);

        DialogManager.Instance!.Close("PURCHASE_DIALOG");
        m_game.Play("run 1", "maybe PURCHASE_DIALOG/Plate/Close", "run 1", "key Escape", "wait LOBBY_DIALOG", "run 1", "gone Handle 0", "click Row/Hangar", "wait HANGAR_DIALOG");
        Assert.Empty(m_game.Errors);
    }

    [Theory]
    [InlineData("PURCHASE_DIALOG")]
    [InlineData("COMMON_GUIDE_DIALOG")]
    public void A_box_covers_the_page_from_its_first_frame_on(string box)
    {
        m_game.Play("click Row/Hangar", "wait HANGAR_DIALOG", "run 1");
        DialogManager.Open(box);
        // Just long enough for the box's first frame. It must catch the press on Back even before
        // its opening animation is over.
        m_game.Play("run 0.04");
        Pointer.Click(Loop.Find("HANGAR_DIALOG/TopNavigationBar/Back")!);
        m_game.Play("run 1");
        Assert.True(DialogManager.IsOpen("HANGAR_DIALOG"));
    }

    [Fact]
    public void The_back_key_closes_a_notice_before_the_screen_below_and_only_a_clip()
    {
        int rewards = 0, closed = 0;
        m_game.Play("click Top/Mail", "wait MAIL_DIALOG", "run 1");
        DialogManager.Notice("MAIL_EMPTY");
        m_game.Play("run 1");
        // True means that the key was used, here by the notice; the mail below has to stay.
        Assert.True(DialogManager.Instance!.BackKeyProcessing());
        m_game.Play("gone Notice 1", "wait MAIL_DIALOG 0");

        Assert.True(GoogleMobileAdsManager.Instance!.ShowRewardBasedVideo(() => rewards++, () => closed++));
        m_game.Play("run 1", "key Enter", "key Escape", "run 1", "wait MAIL_DIALOG 0", "gone REWARD_DIALOG 0");
        // Escape ended the clip early: it is closed once and pays no reward, and neither key
        // reached the mail below.
        Assert.Equal((0, 1), (rewards, closed));

        Assert.True(GoogleMobileAdsManager.Instance.ShowRewardBasedVideo(() => rewards++, () => closed++));
        Assert.True(HeadlessGame.Until(() => closed == 2));
        // This clip ran to its end, so it pays its reward and reports that it is closed.
        Assert.Equal(1, rewards);
    }
}
