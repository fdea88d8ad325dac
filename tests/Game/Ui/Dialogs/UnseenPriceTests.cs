/*
 * Plays a headless game up to a button that costs something, then checks that keys pressed while
 * it may be appearing spend nothing. The constructor starts the game and plays it in, so each case
 * sets out from the same place, and Dispose ends that game. One test sends real key presses
 * through InputDriver and counts coins and tickets; the other watches that a purchase question
 * stays open.
 */
using OVMod.Engine;
using OVMod.Tools.Driving;

namespace OVMod.Tests.Game.Ui.Dialogs;

/// <summary>A press pays only for what the player has been able to read.</summary>
public sealed class UnseenPriceTests : IDisposable
{
    private const string Arena = "click Arena; click Cards/Team; click Ready; wait OPPONENT_SEARCH_DIALOG; gone OPPONENT_SEARCH_DIALOG; run 1; click Search";

    private readonly HeadlessGame m_game = new("middle");

    public UnseenPriceTests()
    {
        m_game.Start();
        m_game.Play("play ways/veteran.txt");
    }

    public void Dispose() => m_game.Dispose();

    [Theory]
    [InlineData("Enter", 0, "click Places/Research; run 1; click Card1; run 1; click Begin; click Finish; wait MessageBox; run 1")] // begins the next study
    [InlineData("Enter", 100, Arena)] // fights
    [InlineData("R", 100, Arena)] // pays for yet another opponent
    public void No_key_counts_for_a_button_that_nobody_has_seen(string key, uint price, string way)
    {
        // The last step is held back until coins and passes are read, because its own cost is what
        // price stands for.
        var lines = way.Split("; ");
        m_game.Play(lines[..^1]);
        var player = PlayerManager.LocalPlayer!;
        var (coins, passes) = (player.GamePoints, player.PvPTicketCharger!.Current);

        m_game.Play(lines[^1]);
        // Two presses follow, each 0.3 s after the last step or the press before.
        for (var i = 0; i < 2; i++)
        {
            m_game.Play("run 0.3");
            new InputDriver().Key(key, 0.04f);
        }
        m_game.Play("run 1.5");
        // With 1000 coins and a price of 100, 900 must be left; a key that paid once more would
        // lower the coins or the passes further.
        Assert.Equal((coins - price, passes), (player.GamePoints, player.PvPTicketCharger.Current));
    }

    [Fact]
    public void A_purchase_that_the_player_is_asked_about_does_not_turn_into_an_offer_of_energy()
    {
        m_game.Play("click LOBBY_DIALOG/Campaign", "wait Marks/Mark 10", "run 2", "click Go", "wait DECK_PVE_ADVENTURE_DIALOG", "run 1");
        PlayerManager.LocalPlayer!.EnergyCharger!.Init(2, 60, 0, UCTime.Now);
        // The game runs on for 4 s after the click on Buy, so a dialog that takes the place of the
        // purchase in that time fails the test.
        m_game.Play("click Fight", "run 0.5", "click Gold/More", "wait STORE_DIALOG", "run 0.3", "click \"Product 00/Lower/Buy\"", "run 4",
            "expect PURCHASE_DIALOG \"Paymaster's purse\"");
    }
}
