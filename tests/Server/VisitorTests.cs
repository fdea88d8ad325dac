/*
 * Logs in with the seed "visitor" and checks that this captain can play on at once: his crews
 * match the level of the next stage, and no mission waits with an uncollected reward. The
 * subsystems are registered and the AchievementManager exists before the answers arrive;
 * afterwards the test calls the manager's counters and compares the missions with the player and
 * his units.
 */
using OVMod.Ach;
using OVMod.Data;
using OVMod.Engine;
using OVMod.SubSystem;

namespace OVMod.Tests.Server;

/// <summary>Checks the captain whom the README offers to somebody who wants to see the whole game at once.</summary>
public sealed class VisitorTests : IDisposable
{
    private readonly GameClient m_game = new();
    private readonly AchievementManager m_achievements = new Node("Achievements").Add<AchievementManager>();

    /// <summary>
    /// The manager's static state is reset before its node is destroyed, so the next test starts
    /// without it.
    /// </summary>
    public void Dispose()
    {
        AchievementManager.ResetSystem();
        m_achievements.Node.Destroy();
        m_game.Dispose();
    }

    [Fact]
    public void The_visitors_teams_fit_the_next_stage_and_the_missions_know_their_levels()
    {
        OVMod.Scene.Entry.RegisterSubsystems();
        m_game.Control("seed?key=visitor");
        m_game.Login("visitor");
        GameClient.Succeed(m_game.Http.ReqPlayerInfo);
        GameClient.Succeed(m_game.Http.ReqTutorialList);
        GameClient.Succeed(m_game.Http.ReqAchieveList);

        var player = PlayerManager.LocalPlayer!;
        var units = player.CharacterInventory.GetList();
        var next = StageTable.Instance.NextStage(StageTable.Instance.GetLastStage(EpisodeTable.Instance.Find("EARTH")!, 0))!;
        // Units in a team or on a ship must be within two levels of the stage; for an NpcLevel of
        // 20 that is 18 to 22.
        var ready = units.FindAll(unit => unit.isShip || unit.IsAssignedTeam);
        Assert.Equal(9, ready.Count);
        Assert.All(ready, unit => Assert.InRange((int)unit.Level, next.NpcLevel - 2, next.NpcLevel + 2));
        Assert.Equal([0u, 1, 2], player.CharacterInventory.GetShipUnitList("SHIP_KITTIWAKE").Select(unit => unit.ShipPos));

        // Nothing that the captain has done before his first visit is pointed out as complete.
        m_achievements.PLAYER_LEVEL();
        m_achievements.CHARACTER_LEVEL();
        m_achievements.BADGE_COLLECT();
        Assert.Equal(player.Level, Counted(ConditionType.PLAYER_LEVEL));
        Assert.Equal(units.Max(unit => unit.Level), Counted(ConditionType.CHARACTER_LEVEL));
        Assert.DoesNotContain(AchievementTable.Instance.GetList(), row => m_achievements.GetAchievement(row.Id) is { Progress: >= 1, IsRewarded: false });

        // Takes the first mission of this kind that is not yet rewarded. A missing mission also
        // matches and gives null, which fails the comparison.
        uint? Counted(ConditionType condition) => AchievementTable.Instance.GetList(condition)!
            .Select(row => m_achievements.GetAchievement(row.Id)).First(mission => mission is not { IsRewarded: true })?.Point;
    }
}
