/*
 * Checks that a reward wheel has as many cells and prizes as fields. A dialog and a prize table
 * are written to a temporary directory, then the build runs with no builder and the wheel checker
 * alone.
 */
using OVMod.ContentBuilder;
using OVMod.ContentBuilder.Tables;

namespace OVMod.Tests.Content;

public sealed class WheelCheckerTests : IDisposable
{
    private readonly string m_root = Directory.CreateTempSubdirectory("ovmod-wheel").FullName;

    public void Dispose() => Directory.Delete(m_root, recursive: true);

    [Theory]
    [InlineData(2, "#A;#B", null)]
    [InlineData(3, "#A;#B", "Wheel 2 has 3 prizes at level 1, and its dialog 2 fields")]
    [InlineData(2, "#A", "The wheel has 2 fields and 1 cells for prizes")]
    public void A_wheel_needs_one_cell_and_one_prize_for_each_field(int prizes, string cells, string? error)
    {
        Source("ui/missions/roulette_reward_dialog.xml", $"""<Wheel><C type="RouletteRewardDialog" rouletteCount="2" rewardInfo="{cells}" /></Wheel>""");
        // One row is made for each p, so 3 prizes give the IDs 1 to 3. All of them hold from level
        // 1 to 99, so a surplus shows at level 1 already.
        Source("tables/gifts.txt", $"table tb_roulette_event_reward for p in 1..{prizes}\n  ID         = p\n  TYPE       2\n  MIN_LEVEL  1\n  MAX_LEVEL  99\n");
        var log = new StringWriter();

        var done = new ContentBuild(new Sources(m_root), Path.Combine(m_root, "out"), log).Run([], [new WheelChecker()]);

        // The build must succeed exactly when no message is expected; otherwise the log is shown.
        Assert.True(done == (error is null), log.ToString());
        Assert.Contains(error ?? "", log.ToString());
    }

    private void Source(string file, string text)
    {
        var path = Path.Combine(m_root, "content", file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }
}
