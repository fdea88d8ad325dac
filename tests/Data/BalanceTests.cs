using OVMod.Data;
using OVMod.Stats;

namespace OVMod.Tests.Tables;

/// <summary>
/// A rough war game with the real tables and the real damage formula: three units take turns against a stage's
/// usual crowd. It knows no map and no skill; it tells whether the curves of units, gear and enemies still match.
/// </summary>
public sealed class BalanceTests
{
    private const double StrokesPerSecond = 1.5, StrokeFactor = 0.85;

    /// <summary>So many enemies reach the unit at a time, and strike so often a second that a hit lands.</summary>
    private const double Reaching = 3, HitsPerSecond = 0.3;

    private static readonly (string Npc, int Count)[] s_crowd = [("npc-scrapper", 12), ("npc-gunner", 7), ("npc-harvester", 2), ("npc-brute", 1)];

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

    private static double Damage(Controller from, Controller to)
    {
        long sum = 0;
        for (var i = 0; i < 200; i++)
            sum += Controller.CalculateDamage(from, to, 1, out _);
        return double.Max(sum / 200.0, 0.1);
    }

    /// <summary>How often over the team could have won the stage: below 1 it is lost.</summary>
    private static double Margin(Stage stage, int level, int grade, int upgrades)
    {
        var crowd = s_crowd.Append((stage.Emphasis == "BOSS" ? "boss-gatekeeper" : "npc-brute", 1)).ToArray();
        var strength = 0.0;
        foreach (var unit in s_team)
        {
            var fighter = Unit(unit, level, grade, upgrades);
            double seconds = 0, pain = 0;
            foreach (var (id, count) in crowd)
            {
                var enemy = new Controller(NPCTable.Instance.Find(id, stage.Diff, stage.NpcLevel)!.StatList);
                enemy.Reset();
                var time = count * enemy.MaxLife / (Damage(fighter, enemy) * StrokesPerSecond * StrokeFactor);
                seconds += time;
                pain += time * (count > 1 ? Reaching : 1) * HitsPerSecond * Damage(enemy, fighter) * stage.NpcAbility[0].AtkIncrease;
            }
            // Each unit can do this share of the whole stage before it falls or the time is up.
            strength += double.Min(fighter.MaxLife / pain, stage.LimitSeconds / seconds);
        }
        return strength;
    }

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
