/*
 * Compares the prize dialog's layout with the reward table. Check reads the number of fields from
 * the dialog, compares it with the dialog's own cells, then counts for each wheel the rows that
 * cover a level. Without the dialog it checks nothing.
 */
using System.Xml.Linq;

namespace OVMod.ContentBuilder.Tables;

/// <summary>
/// Checks that every prize wheel has as many prizes at each level as its dialog has fields. Otherwise the wheel would not
/// stop at the prize that is paid.
/// </summary>
public sealed class WheelChecker : IChecker
{
    private const string Dialog = "content/ui/missions/roulette_reward_dialog.xml", Table = "tb_roulette_event_reward";

    public void Check(CheckContext context)
    {
        if (!context.Sources.Exists(Dialog))
            return;
        var wheel = XElement.Parse(context.Sources.ReadText(Dialog)).Elements("C").First(each => (string?)each.Attribute("type") == "RouletteRewardDialog");
        var fields = (int?)wheel.Attribute("rouletteCount") ?? 0;
        // Both separators count alike, so "a;b,c" has 3 cells. A missing rewardInfo still gives 1,
        // because splitting an empty text yields one part.
        var cells = ((string?)wheel.Attribute("rewardInfo") ?? "").Split(';', ',').Length;
        if (cells != fields)
            context.Error(Dialog, 1, $"The wheel has {fields} fields and {cells} cells for prizes");

        // The levels tested are the ends of the ranges: rows for 1-10 and 5-20 test 1, 10, 5 and
        // 20, and level 5 counts both.
        foreach (var prizes in context.Tables.Value.Rows.Where(row => row.Table == Table).GroupBy(row => Number(row, "TYPE")))
            foreach (var level in prizes.SelectMany(row => new[] { Number(row, "MIN_LEVEL"), Number(row, "MAX_LEVEL") }).Distinct())
                if (prizes.Count(row => Number(row, "MIN_LEVEL") <= level && level <= Number(row, "MAX_LEVEL")) is var count && count != fields)
                    context.Error(prizes.First().File, prizes.First().Line, $"Wheel {prizes.Key} has {count} prizes at level {level}, and its dialog {fields} fields");
    }

    /// <summary>
    /// A missing cell counts as 0.
    /// </summary>
    private static double Number(TableRow row, string column) =>
        Convert.ToDouble(row.Cells.GetValueOrDefault(column) ?? 0, System.Globalization.CultureInfo.InvariantCulture);
}
