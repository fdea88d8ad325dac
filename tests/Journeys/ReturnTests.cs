/*
 * Opens a page, covers it with another, changes something there or behind its back, and looks at
 * the first page again. The constructor gives each test a fresh game in the lobby, and the tests
 * mix script steps with direct changes to the player's data. Widgets are often fetched before the
 * change and read after it, so it is the page still standing below that has to renew itself.
 */
using Common;
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.SubSystem;
using OVMod.Tools.Driving;
using OVMod.UI;

namespace OVMod.Tests.Journeys;

/// <summary>Screens that another one has covered show what has changed meanwhile.</summary>
public sealed class ReturnTests : IDisposable
{
    private readonly HeadlessGame m_game = new("middle");

    public ReturnTests()
    {
        m_game.Start();
        m_game.Play("play ways/veteran.txt");
    }

    public void Dispose() => m_game.Dispose();

    [Fact]
    public void A_deck_shows_repair_training_and_energy_and_offers_energy_once()
    {
        m_game.Play("click LOBBY_DIALOG/Campaign", "wait Marks/Mark 10", "run 2", "click Go", "wait DECK_PVE_ADVENTURE_DIALOG", "run 1",
            "click Team/Hangar", "wait HANGAR_DIALOG", "run 1", "click Teams/Team2", "run 1", "key Escape", "gone HANGAR_DIALOG", "run 1", "expect Member3 \"Terrapin\"", "expect Strength/Own \"10\"");
        // Kept for the whole test: the same bar is read again after the repair. It must start
        // nearly empty, or the high value later would prove nothing.
        var worn = Loop.Find("Member3/Look/Durability")!.Get<ProgressBar>()!;
        Assert.InRange(worn.Value, 0, 0.2f);

        m_game.Play("click Member3", "wait CHARACTER_INFO_DIALOG", "run 1", "click Repair", "wait REPAIR_UNIT_DIALOG", "click Enough", "run 1.5", "click REPAIR_UNIT_DIALOG/Plate/Execute", "run 2", "maybe REPAIR_UNIT_DIALOG/Plate/Close", "gone REPAIR_UNIT_DIALOG",
            "click Home/Train", "wait USE_EXP_ITEM_DIALOG", "click Enough", "run 1.5", "click USE_EXP_ITEM_DIALOG/Plate/Execute", "run 2", "maybe USE_EXP_ITEM_DIALOG/Plate/Close", "gone USE_EXP_ITEM_DIALOG", "run 2", "key Escape", "gone CHARACTER_INFO_DIALOG", "run 1");
        Assert.InRange(worn.Value, 0.6f, 1);
        Assert.Equal(PlayerManager.LocalPlayer!.ActiveTeam!.AverageLevel.ToString(), new InputDriver().TextOf(Loop.Find("Strength/Own")!));
        // The page showed a strength of 10 before the training, so a higher average proves that
        // the label checked above has really changed.
        Assert.True(PlayerManager.LocalPlayer.ActiveTeam.AverageLevel > 10);

        var price = Loop.Find("Fight/Price")!.Get<Label>()!;
        var enough = price.Color;
        var energy = PlayerManager.LocalPlayer.EnergyCharger!;
        // With 2 of 60 energy the fight cannot be paid and the price must change its colour; with
        // 60 it must return to the first one. Each change needs a short run, in which the open
        // page can notice it.
        energy.Init(2, 60, 0, UCTime.Now);
        m_game.Play("run 0.1");
        Assert.NotEqual(enough, price.Color);
        energy.Init(60, 60, 0, UCTime.Now);
        m_game.Play("run 0.1");
        Assert.Equal(enough, price.Color);

        energy.Init(2, 60, 0, UCTime.Now);
        // Fight is clicked twice without enough energy, yet one purchase must be enough: a second
        // offer below the first would still be open at the end.
        m_game.Play("click Fight", "run 1.5", "click Fight", "wait PURCHASE_DIALOG", "run 0.5", "click PURCHASE_DIALOG/Plate/Card/Buy", "click REWARD_DIALOG/Ok", "run 4", "gone PURCHASE_DIALOG 0");
    }

    [Fact]
    public void An_upgrade_that_could_not_be_paid_is_ready_after_a_visit_to_the_store()
    {
        var player = PlayerManager.LocalPlayer!;
        var coins = player.GamePoints;
        // Ten coins are too few for the upgrade, which shows as a button that is not fully opaque.
        // The former sum is kept to be given back later.
        player.SetAsset(EPOINT_TYPE.GAME_POINTS, 10);
        m_game.Play("click Hangar", "wait HANGAR_DIALOG", "run 1", "click Team/Place2", "wait CHARACTER_INFO_DIALOG", "run 1", "click Home/Upgrade", "wait UPGRADE_CHAR_DIALOG", "run 1");
        var button = Loop.Find("UPGRADE_CHAR_DIALOG")!.Find("Plate/Execute")!.Get<Widget>()!;
        Assert.InRange(button.Alpha, 0, 0.9f);

        MainStoreDialog.Open("GOLD", null);
        m_game.Play("wait STORE_DIALOG", "run 1");
        // The coins return while the store covers the upgrade page, so the button can become
        // opaque only if the page looks at them again.
        player.SetAsset(EPOINT_TYPE.GAME_POINTS, coins);
        m_game.Play("key Escape", "gone STORE_DIALOG", "wait UPGRADE_CHAR_DIALOG", "run 0.5");
        Assert.Equal(1, button.Alpha);
    }

    [Fact]
    public void A_hangar_above_a_deck_is_no_dead_end()
    {
        // Opens the hangar from the hangar itself, by way of the menu. One Escape must still lead
        // back to the deck from which it was first opened.
        m_game.Play("click LOBBY_DIALOG/Campaign", "wait Marks/Mark 10", "run 2", "click Go", "wait DECK_PVE_ADVENTURE_DIALOG", "run 1", "click Team/Hangar", "wait HANGAR_DIALOG", "run 1",
            "click Handle", "run 0.5", "click Row/Hangar", "run 1", "key Escape", "gone HANGAR_DIALOG", "wait DECK_PVE_ADVENTURE_DIALOG");

        // A mission of the campaign leads to the map, although that is open below the deck.
        m_game.Play("run 1", "click Team/Hangar", "wait HANGAR_DIALOG", "run 1", "click Handle", "run 0.5", "click Row/Feats", "wait ACHIEVEMENTS_DIALOG", "run 1", "click Tabs/BATTLE", "run 0.5", "click Start", "gone ACHIEVEMENTS_DIALOG",
            "wait PVE_MAP_DIALOG", "gone HANGAR_DIALOG", "gone DECK_PVE_ADVENTURE_DIALOG");
    }

    [Fact]
    public void The_boss_hunt_opens_with_a_captains_new_level_and_on_a_new_day()
    {
        m_game.Play("click Modes", "click Challenge", "wait CHALLENGE_MODE_DIALOG", "run 1", "click Cards/Boss", "wait DECK_BOSS_DIALOG", "run 1", "wait BOSS_CHOIR/Lock", "wait BOSS_GATE/Open");
        // Three hunts on record close the gate for today, while level 30 on the next line takes
        // the lock from the choir. The 90000 seconds that follow are 25 hours, so a new day has
        // surely begun and both must be open.
        Manager.GetSystem<ModeSystem>()!.UpdateInfo(new() { Mode = (byte)EDAILY_MODES.BOSS, Count = 3 });
        PlayerManager.LocalPlayer!.UpdatePlayerLevel(30, 0);
        m_game.Play("gone BOSS_CHOIR/Lock", "gone BOSS_GATE/Open", "later 90000", "run 1", "wait BOSS_GATE/Open", "wait BOSS_CHOIR/Open");
    }

    [Fact]
    public void The_realms_map_comes_back_with_the_players_ship_in_the_picture()
    {
        // The wheel and the arrow keys move the picture before the other pages cover it. The last
        // click can hit the ship's hull only if the map has brought it back into view.
        m_game.Play("click Row/RvR", "click Red/Front/Join", "wait RVR_MAP_DIALOG/Marks/Points/Point1", "run 2", "wheel 6", "key Left 0.6", "key Up 0.3", "run 1", "click Points/Point1",
            "wait RVR_BATTLE_POINT_DIALOG", "run 2", "click Side/Attack", "wait DECK_RVR_TEAMPLAY_DIALOG", "run 1", "key Escape", "gone DECK_RVR_TEAMPLAY_DIALOG", "run 1",
            "key Escape", "gone RVR_BATTLE_POINT_DIALOG", "run 2", "click Flagship/Hull", "wait RVR_MOVING_BATTLESHIP_INFO_DIALOG");
    }
}
