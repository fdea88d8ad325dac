/*
 * Plays ten battles as a player who claims his missions, works in the yard and mends his team
 * after each one, and counts how often he is interrupted by a guide about completed missions.
 * Pilot fights, Purser claims and Yard does the work, all on the one game behind the bridge. Both
 * the game's luck and the battles are seeded, so that a run can be repeated.
 */
using OVMod.Ach;
using OVMod.Engine;
using OVMod.SubSystem;
using OVMod.Tools.Captain;
using OVMod.UI;

namespace OVMod.Tests.Journeys;

public sealed class EveningTests
{
    private const string Guide = "COMMON_GUIDE_DIALOG";

    /// <summary>After a pause of so many seconds the team is fit for some battles more.</summary>
    private const int SecondsOfRest = 7200;

    /// <summary>The first steps of most series of missions, and those of the day, are completed together.</summary>
    [Theory]
    [InlineData("new", "100101")]
    [InlineData("middle", "100201")]
    [InlineData("visitor", "100201")]
    public void Who_collects_what_he_is_shown_and_looks_after_his_team_is_asked_about_missions_at_most_four_times_in_ten_battles(string seed, string first)
    {
        using var game = new HeadlessGame(seed, "--luck", "7"); // the missions of the day are drawn
        game.Start();
        GameRandom.SeedBattles(7);
        var bridge = new Bridge(static () => { }, order =>
        {
            game.Control(order);
            return true;
        });
        // The game's own orders pass through the bridge to game.Control; its restart does nothing,
        // as this test needs none.
        var pilot = new Pilot(bridge);
        pilot.SignIn();
        var yard = new Yard(bridge);
        var asked = new List<string>();
        var stage = Data.StageTable.Instance.Find(first)!;
        Purser.ClaimMissions();
        // Listening begins after the sign-in and a first round of claims, so what opened until
        // then is not counted.
        Bus.Listen<string>(Message.UI_DIALOG_OPENED, OnOpened);
        for (var battle = 0; battle < 10; battle++)
        {
            // Rests only when the next battle could not be fought, for want of energy or because
            // the team is too worn.
            if (Bridge.Me.EnergyCharger!.Current < stage.Energy || !Bridge.Me.ActiveTeam!.IsValidDurability)
                bridge.Pass(SecondsOfRest);
            // A lost battle leaves the stage as it is, so the same one is tried again.
            if (pilot.Fight(stage, revives: true).IsWon)
                stage = Data.StageTable.Instance.NextStage(stage)!;
            Purser.ClaimMissions();
            yard.Work();
            MendTheMostWorn();
        }
        // The cast makes a delegate of the same method and target, which equals the one that was
        // registered.
        Bus.Unlisten(Message.UI_DIALOG_OPENED, (Action<string>)OnOpened);

        Assert.True(asked.Count <= 4, string.Join('\n', asked));

        void OnOpened(string name)
        {
            // The same dialog serves other guides too, so it counts only outside a tutorial and
            // while a completed mission is there.
            if (name == Guide && !TutorialManager.IsProgressing && AchievementManager.Instance!.HasCompletedAchievement(null))
                asked.Add($"{stage.Id}: {string.Join(' ', AchievementManager.Instance.GetCompletedAchievements(null).Select(mission => mission.Id))}");
        }
    }

    private static void MendTheMostWorn()
    {
        // Uses one REPAIR item on the unit with the lowest share of durability, and does nothing
        // without such an item.
        if (Bridge.Me.Inventory.FindWithRef("REPAIR") is { } tape && Bridge.Crew.MinBy(unit => unit.DurabilityCharger.Percentage) is { } worn)
            Bridge.Try(done => Bridge.Http.ReqItemUseRepair(worn, [new() { Idx = tape.Id, ItemRefId = tape.RefId, Amount = 1 }], done));
    }
}
