using OVMod.Data;
using OVMod.Instance;
using OVMod.SubSystem;
using OVMod.UI;

namespace OVMod.Tests.Game.Battle.Field;

public sealed class DefeatAdviceTests : IDisposable
{
    private readonly HeadlessGame m_game = new();

    public void Dispose() => m_game.Dispose();

    [Fact]
    public void A_beaten_player_is_sent_to_a_won_stage_that_drops_what_the_team_lacks()
    {
        m_game.Start();
        m_game.Play(HeadlessGame.ToLobby);
        var player = PlayerManager.LocalPlayer!;
        var road = StageTable.Instance.GetStageList("PVE");
        var lost = road[9];
        PlayRecordManager.Initialize("", []);
        Assert.Null(DefeatAdvice.FindSource(player, lost));
        // With nothing left to put on, an upgrade is advised, but only after the lesson that opens it.
        player.Inventory.GetList(true, static _ => true).ForEach(item => item.Wearer = player.ActiveTeam!.GetMember(0));
        Assert.Contains(DefeatAdvice.Lines(player, lost, null), IsUpgrade);
        TutorialManager.Instance!.RemoveAllCompleted();
        Assert.DoesNotContain(DefeatAdvice.Lines(player, lost, null), IsUpgrade);

        foreach (var stage in road.Take(9).Append(road[10]))
            PlayRecordManager.Update(stage.Id, 60, 1);
        var advice = DefeatAdvice.FindSource(player, lost)!.Value;

        Assert.Contains(advice.Stage, road.Take(9).Where(stage => stage.Emphasis != "BOSS"));
        var drops = StageRewardTable.Instance.GetRewardList(advice.Stage.Reward);
        Assert.All(advice.Materials, id => Assert.Contains(drops, article => article.Id == id));
        // The starters' promotions need hearts that a new player has none of.
        player.ActiveTeam!.GetList().ForEach(unit => unit.Upgrade = unit.MaxUpgradeStep);
        advice = DefeatAdvice.FindSource(player, lost)!.Value;
        Assert.Contains(advice.Materials, id => id.StartsWith("CORE_", StringComparison.Ordinal) && player.Inventory.CountWithRef(id) == 0);
        // What is owned already helps first.
        var bare = player.ActiveTeam.GetMember(1)!;
        bare.UnequipItems(["WEAPON"]);
        Assert.Contains(DefeatAdvice.Lines(player, lost, advice), line => line.StartsWith($"Equip {bare.Name}", StringComparison.Ordinal));
        Assert.Empty(m_game.Errors);

        static bool IsUpgrade(string line) => line.StartsWith("Upgrade ", StringComparison.Ordinal);
    }
}
