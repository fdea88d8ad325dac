/*
 * Checks that research finishes by the clock alone and then changes the cost and gain of a battle,
 * and that a level under way closes the laboratory. The constructor registers the subsystems,
 * seeds a game and logs in, and the test runner repeats this for each test on a new instance. The
 * tests then send requests through the game's own HTTP layer and read the outcome from the static
 * local player, so the login has to come first.
 */
using Common;
using OVMod.Data;
using OVMod.Instance;
using OVMod.SubSystem;

namespace OVMod.Tests.Server;

public sealed class ResearchTests : IDisposable
{
    private readonly GameClient m_game = new();
    /// <summary>
    /// Runs on across the calls of Master, because the clock code is a running total in seconds:
    /// 86400, then 172800, and so on.
    /// </summary>
    private int m_days;

    public ResearchTests()
    {
        OVMod.Scene.Entry.RegisterSubsystems();
        m_game.Control("seed?key=rich");
        m_game.Login("scholar");
        GameClient.Succeed(m_game.Http.ReqPlayerInfo);
    }

    private static LocalPlayer Player => PlayerManager.LocalPlayer!;

    public void Dispose() => m_game.Dispose();

    [Fact]
    public void Research_that_has_ended_by_the_clock_changes_what_a_battle_costs_and_brings()
    {
        var stage = StageTable.Instance.Find("100101")!;
        foreach (var id in new[] { "HULLS", "NIGHTS", "CHANGE", "BARGAINS", "VOICE" })
            Master(id);
        var leader = Player.ActiveTeam!.GetMember(0)!;
        var (coins, exp) = (Player.GamePoints, Player.Exp);

        GameClient.Succeed(done => m_game.Http.ReqPveStart(stage, Player.ActiveTeam!, [], done));
        GameClient.Succeed(done => m_game.Http.ReqPveEnd(stage, Player.ActiveTeam!, 90, 3, ERESULT_TYPE.Success, done));
        leader.ApplyStoredDurability();

        Assert.Equal(stage.DecDurabiliy / 2.0, leader.MaxDurability - leader.Durability, 0.5);
        Assert.Equal(stage.RewardExp * 1.3, Player.Exp - exp, 1.0);
        // The stage pays an amount within a range, so only the raised minimum can be demanded.
        Assert.True(Player.GamePoints - coins >= (int)(stage.MinGamePoints * 1.6), $"{Player.GamePoints - coins} of {stage.MinGamePoints} to {stage.MaxGamePoints}");
    }

    [Fact]
    public void A_level_under_way_blocks_the_laboratory_until_its_time_has_passed()
    {
        var system = Manager.GetSystem<ResearchSystem>()!;
        system.Reset();
        var research = system.FindTech("HULLS")!;
        // TimePerLevel is in minutes and is multiplied by the target level, so level 3 takes three
        // times as long. With half of that left, the progress must be near 0.5.
        var seconds = 3 * research.Reference.TimePerLevel * 60;

        research.Update(new PacketDataDef.RESEARCH_INFO { Level = 2, TargetLevel = 3, LeftTime = seconds / 2 });
        Assert.Equal((2u, false, false), (research.CurLevel, research.IsAvailable, system.IsAvailableTechUp()));
        Assert.Equal(0.5, research.ProgressRate, 0.05);

        research.Update(new PacketDataDef.RESEARCH_INFO { Level = 2, TargetLevel = 3, LeftTime = 0 });
        Assert.Equal((3u, true, true), (research.CurLevel, research.IsAvailable, system.IsAvailableTechUp()));
    }

    /// <summary>Researches every level, one a day. The last one ends without a request.</summary>
    private void Master(string id)
    {
        for (var level = 0; level < ResearchTable.Instance.Find(id)!.MaxLevel; level++)
        {
            GameClient.Succeed(done => m_game.Http.ReqResearchStart(id, done));
            m_game.Control($"clock?code={++m_days * 86400}");
        }
    }
}
