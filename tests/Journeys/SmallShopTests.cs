/*
 * Visits the smaller shops and rewards of a headless game: the ticket store, the supplies for time
 * played, and the prices and texts of the products. The constructor brings each test to the lobby,
 * and days pass by moving the clock.
 */
using Common;
using OVMod.Engine;
using OVMod.SubSystem;
using OVMod.UI;

namespace OVMod.Tests.Journeys;

public sealed class SmallShopTests : IDisposable
{
    private readonly HeadlessGame m_game = new("middle");

    public SmallShopTests()
    {
        m_game.Start();
        m_game.Play("play ways/veteran.txt");
    }

    public void Dispose() => m_game.Dispose();

    [Fact]
    public void A_fight_without_a_pass_opens_the_ticket_store_and_its_limit_begins_anew_the_next_day()
    {
        m_game.Play("click Arena", "click Cards/Team", "click Ready", "wait OPPONENT_SEARCH_DIALOG", "gone OPPONENT_SEARCH_DIALOG");
        var before = PlayerManager.LocalPlayer!.PvPTicketCharger!.Current;
        // Emptied only after the count was read, so the purchase has to bring more than the player
        // had before and not merely more than none.
        PlayerManager.LocalPlayer.PvPTicketCharger.Set(0);
        m_game.Play("click Fight", "wait TICKET_STORE_DIALOG");
        m_game.Play("run 1", "click Card0/Buy", "click PURCHASE_DIALOG/Plate/Card/Buy", "click REWARD_DIALOG/Ok", "gone REWARD_DIALOG", "expect Card0 \"Today 1 of\"");
        Assert.True(PlayerManager.LocalPlayer.PvPTicketCharger.Current > before);

        // 90000 seconds are 25 hours, enough to reach the next day from any time of day. The store
        // is opened anew to show the fresh limit.
        m_game.Play("click TICKET_STORE_DIALOG/Plate/Close", "gone TICKET_STORE_DIALOG", "later 90000", "run 1");
        TicketStoreDialog.Open(ETICKET_TYPE.PVP_TICKET);
        m_game.Play("expect Card0 \"Today 0 of\"");
    }

    [Fact]
    public void Time_played_earns_supplies_and_then_the_wait_begins_again()
    {
        m_game.Play("later 400");
        // Sets the time played directly, beside the clock that was moved above. After the reward
        // the display must start with 09, so just under ten minutes of a new wait are left.
        App.PlayTime = App.PlayDeltaTime = 350;

        m_game.Play("run 2", "click LOBBY_DIALOG/Supplies", "run 1", "click TIME_REWARD_DIALOG/Plate/Take", "click REWARD_DIALOG/Ok", "gone REWARD_DIALOG",
            "expect TIME_REWARD_DIALOG/Plate/Time \"09:\"");
    }

    [Theory]
    [InlineData("Row/Store", "STORE_DIALOG", "Product 01/Lower/Buy")]
    [InlineData("Places/Tokens", "TOKEN_SHOP_DIALOG", "Product 00/Card/Buy")]
    public void Every_price_can_be_reached_after_the_window_has_changed_its_shape(string way, string page, string price)
    {
        try
        {
            // The page is built at 4:3, a shape that none of the sizes below has, so each of them
            // makes it arrange itself again.
            Screen.Resize(1024, 768);
            m_game.Play($"click {way}", $"wait {page}", "run 1");
            foreach (var (width, height) in ((int, int)[])[(1280, 720), (720, 1280), (1920, 1080)])
            {
                Screen.Resize(width, height);
                m_game.Play("run 1", $"click \"{price}\"", "wait PURCHASE_DIALOG", "run 1", "key Escape", "gone PURCHASE_DIALOG");
            }
        }
        finally
        {
            // The size of the screen is shared by the whole process, so it is put back even if a
            // click has failed.
            Screen.Resize(1280, 720);
        }
    }

    [Fact]
    public void Every_product_has_a_name_a_note_and_a_picture()
    {
        // The names of the ticket types are taken from the enum, so a new type is tested without a
        // change here.
        string[] categories = ["SPECIAL", "LIMITED", "GOLD", "CASH", "PVP", "SURVIVAL", "RVR", "SIEGEWAR", .. Enum.GetNames<ETICKET_TYPE>()];
        var products = categories.SelectMany(category => Manager.GetSystem<Store>()!.GetCategory(category).ProductList).ToList();

        Assert.NotEmpty(products);
        Assert.All(products, product =>
        {
            // A name or note that contains PRODUCT_ is taken for a bare key without its text.
            Assert.DoesNotContain("PRODUCT_", product.Name + product.Comment);
            Assert.True(product.Name.Length > 0 && product.Comment.Length > 0, product.Id);
            Assert.True(Assets.Exists(typeof(Texture), new AssetName("store", product.Image)), product.Image);
        });
    }
}
