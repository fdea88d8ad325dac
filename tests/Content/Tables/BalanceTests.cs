using OVMod.Data;
using OVMod.Stats;

namespace OVMod.Tests.Content.Tables;

/// <summary>Whether the curves of units, gear and enemies still match, by a rough war game.</summary>
public sealed class BalanceTests
{
    private static readonly (string Line, string Weapon, string Core, string Pack)[] s_team =
        [("unit-shrike", "SICKLES", "EMBER", "SWALLOW"), ("unit-mistral", "PLUMBLINE", "TIDE", "CHOIR"), ("unit-terrapin", "GATEHOUSE", "TIDE", "PACKHORSE")];

    public BalanceTests() => RealTables.Load();

    /// <summary>A unit in all its gear; upgrades count for gear and unit alike.</summary>
    private static Controller Unit((string Line, string Weapon, string Core, string Pack) unit, int level, int grade, int upgrades)
    {
        var reference = CharacterTable.Instance.Find($"{unit.Line}G{grade}")!;
        var controller = new Controller { Level = (uint)level };
        controller.SetBaseInfo(reference.BaseStatList(0)!);
        foreach (var item in (string[])[$"WP_{unit.Weapon}_{grade}", $"CR_{unit.Core}_{grade}", $"BP_{unit.Pack}_{grade}"])
        {
            var stats = ItemTable.Instance.Find(item)!.BaseStatList(0)!;
            controller.Add(stats);
            if (stats.GetUpgradeStat((uint)upgrades) is { } gain)
                controller.Add(new List<OVMod.Stats.Stats> { gain });
        }
        if (upgrades > 0)
            controller.Add(CharUpStatsTable.Instance.Find($"UP_{reference.Vocation}_{grade}_{int.Min(upgrades, 5)}_", 0)!);
        controller.Reset();
        return controller;
    }

    /// <summary>How often over the team could have won the stage: below 1 it is lost.</summary>
    private static double Margin(Stage stage, int level, int grade, int upgrades) =>
        PaperBattle.Margin(stage, s_team.Select(unit => Unit(unit, level, grade, upgrades)));

    [Fact]
    public void A_new_player_wins_the_first_stages_and_must_grow_for_the_later_ones()
    {
        double New(string stage) => Margin(StageTable.Instance.Find(stage)!, 1, 1, 0);
        Assert.InRange(New("100101"), 2, 20);
        Assert.InRange(New("100103"), 1.2, 6);
        Assert.InRange(New("100111"), 0, 0.9);
        Assert.InRange(Margin(StageTable.Instance.Find("100301")!, 10, 1, 5), 0, 0.9);
    }

    /// <summary>Half-upgraded gear suffices for the story; the last difficulty's bosses ask for everything there is.</summary>
    [Theory]
    [InlineData(0, 1.6, 5)]
    [InlineData(1, 1.1, 2.5)]
    [InlineData(2, 0.65, 1.5)]
    public void A_team_that_grew_with_the_campaign_can_go_on(int difficulty, double least, double most) =>
        Assert.All(StageTable.Instance.GetStageList("PVE").Where(stage => stage.Diff == difficulty && stage.NpcLevel <= 60), stage =>
            Assert.InRange(Margin(stage, stage.NpcLevel, (stage.NpcLevel + 9) / 10, stage.NpcLevel < 4 ? 0 : 5), least, most));
}
