using OVMod.Ach;
using OVMod.SubSystem;

namespace OVMod.Tests.Journeys;

public sealed class HastyTests
{
    /// <summary>The first evening with all lessons, the hangar, the inventory and the stores, once at an even pace and once with every click twice and Enter all the time.</summary>
    [Fact]
    public void Whoever_presses_everything_twice_and_Enter_all_the_time_has_the_same_evening()
    {
        var calm = Spend("run 0");

        var hasty = Spend("hurry");

        Assert.Equal(calm, hasty);
    }

    /// <summary>Plays the evening, and lists what the captain then owns and what his missions have counted.</summary>
    private static List<string> Spend(string pace)
    {
        using var game = new HeadlessGame("untaught");
        game.Start();
        game.Play(pace, "play ways/evening.txt");
        Assert.False(TutorialManager.IsReadyStart);
        Assert.Empty(game.Errors);

        var captain = PlayerManager.LocalPlayer!;
        return
        [
            $"{captain.GamePoints} coins, {captain.CashPoints} crystals, level {captain.Level}, {captain.AssignedRealm}",
            .. captain.CharacterInventory.GetList().Select(unit => $"{unit.RefId} +{unit.Upgrade}").Order(StringComparer.Ordinal),
            // Which pieces of gear an account begins with is drawn.
            $"{captain.Inventory.GetList().Count(IsGear)} pieces of gear",
            .. captain.Inventory.GetList().Where(item => !IsGear(item)).Select(item => $"{item.RefId} x{item.Count} +{item.Upgrade}").Order(StringComparer.Ordinal),
            .. AchievementManager.Instance!.GetAchievementList("GROWTH").Select(mission => $"{mission.Id} {mission.Point}").Order(StringComparer.Ordinal),
        ];
    }

    private static bool IsGear(Instance.Item item) => item.RefId.StartsWith("GR_", StringComparison.Ordinal);
}
