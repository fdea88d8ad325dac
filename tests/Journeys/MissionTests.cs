namespace OVMod.Tests.Journeys;

public sealed class MissionTests
{
    [Fact]
    public void Coins_from_the_store_fulfil_a_mission_whose_reward_can_be_collected_once()
    {
        using var game = new HeadlessGame("middle");
        game.Start();
        game.Play(
            "click Accept1", "click Accept2", "click Yes", "wait Skip 30", "click Skip", "click Guest", "click Go", "wait LOBBY_DIALOG 90",
            "wait ROOKIE_CHECK_IN_REWARD_LIST_DIALOG 30", "run 2", "click ROOKIE_CHECK_IN_REWARD_LIST_DIALOG/Plate/Ok",
            "wait CHECK_IN_REWARD_LIST_DIALOG", "run 1", "click CHECK_IN_REWARD_LIST_DIALOG/Plate/Ok", "wait Take", "run 1", "click Take", "click Confirm",
            "gone CHECK_IN_REWARD_DIALOG", "run 2", "expect Top/Gems \"960\"",
            "click Row/Store", "wait STORE_DIALOG", "click STORE_DIALOG/Tabs/Gold", "wait \"Product 02\"", "click \"Product 02/Only/Buy\"",
            "wait PURCHASE_DIALOG", "run 1", "click PURCHASE_DIALOG/Plate/Card/Buy", "wait REWARD_DIALOG", "run 1", "click REWARD_DIALOG/Ok", "gone REWARD_DIALOG",
            "expect STORE_DIALOG \"860\"", "run 4", "click Back", "gone STORE_DIALOG",
            "click Row/Feats", "wait ACHIEVEMENTS_DIALOG", "run 1", "click ACHIEVEMENTS_DIALOG/Tabs/COLLECTION", "expect ACHIEVEMENTS_DIALOG \"10,000 / 10,000\"",
            "click Claim", "wait REWARD_DIALOG", "run 1", "click REWARD_DIALOG/Ok", "gone REWARD_DIALOG",
            "expect ACHIEVEMENTS_DIALOG \"865\"", "gone Claim");
    }
}
