using OVMod.Data;
using OVMod.Stats;

namespace OVMod.Tests.Support;

/// <summary>
/// Plays a stage on paper, with the real tables and the real damage formula: the units of a team take turns
/// against the stage's usual crowd. It knows no map and no skill.
/// </summary>
public static class PaperBattle
{
    private const double StrokesPerSecond = 1.5, StrokeFactor = 0.85;

    /// <summary>So many enemies reach the unit at a time, and strike so often a second that a hit lands.</summary>
    private const double Reaching = 3, HitsPerSecond = 0.3;

    private static readonly (string Npc, int Count)[] s_crowd = [("npc-scrapper", 14), ("npc-gunner", 9), ("npc-harvester", 4), ("npc-brute", 2)];

    /// <summary>How often over the team could have won the stage: below 1 it is lost.</summary>
    public static double Margin(Stage stage, IEnumerable<Controller> team)
    {
        var crowd = s_crowd.Append((Npc: stage.Emphasis == "BOSS" ? "boss-gatekeeper" : "npc-brute", Count: 1)).Select(one =>
        {
            var enemy = new Controller(NPCTable.Instance.Find(one.Npc, stage.Diff, stage.NpcLevel)!.StatList);
            enemy.Reset();
            return (Enemy: enemy, one.Count);
        }).ToArray();
        return team.Sum(fighter =>
        {
            double seconds = 0, pain = 0;
            foreach (var (enemy, count) in crowd)
            {
                var time = count * enemy.MaxLife * stage.NpcAbility[0].LifIncrease / (Damage(fighter, enemy) * StrokesPerSecond * StrokeFactor);
                seconds += time;
                pain += time * (count > 1 ? Reaching : 1) * HitsPerSecond * Damage(enemy, fighter) * stage.NpcAbility[0].AtkIncrease;
            }
            // Each unit can do this share of the whole stage before it falls or the time is up.
            return double.Min(fighter.MaxLife / pain, stage.LimitSeconds / seconds);
        });
    }

    private static double Damage(Controller from, Controller to)
    {
        const int Strokes = 100;
        long sum = 0;
        for (var i = 0; i < Strokes; i++)
            sum += Controller.CalculateDamage(from, to, 1, out _);
        return double.Max((double)sum / Strokes, 0.1);
    }
}
