/*
 * Spoils one cell of the real achievements at a time and expects the content check to report it.
 * FaultWith does the work for both tests.
 */
using OVMod.ContentBuilder.Tables;

namespace OVMod.Tests.Content.Tables;

public sealed class MissionTableTests
{
    /// <summary>With a parameter that no counter ever sends, a mission would stay at 0 without any error.</summary>
    [Theory]
    [InlineData("WINS_1", "_PARAM_1", "100999")]
    [InlineData("D_ARENA", "_PARAM_1", "PVP_TEAMPLAYS")]
    [InlineData("ITEMUP_1", "_PARAM_5", "99")]
    [InlineData("ALL_LEVELS", "_PARAM_2", "UNITLV_7")]
    public void The_content_check_tells_a_mission_that_nothing_can_count(string id, string column, string value) =>
        Assert.Contains($"Nothing can count for {id}:", FaultWith(id, column, value));

    [Fact]
    public void The_content_check_tells_the_line_of_a_cell_that_the_game_cannot_read() =>
        Assert.Matches(@"90-achievements\.txt:[1-9]\d*: .*STAGE_ENDS", FaultWith("WINS_1", "_CONDITION", "STAGE_ENDS"));

    private static string FaultWith(string id, string column, string value)
    {
        var rows = TableBuilder.ReadRows(RealTables.Repository, (_, _, _) => { }).Rows;
        // Single fails if the mission is missing or doubled, so a renamed id cannot pass
        // unnoticed.
        rows.Single(row => row.Table == "tb_achievements" && Economy.Text(row, "_ID") == id).Cells[column] = value;
        var errors = new List<string>();

        LoadingCheck.Run(RealTables.Write(rows, "key"), "key", rows, (file, line, message) => errors.Add($"{file}:{line}: {message}"));

        // Exactly one error is allowed: the unspoiled rows must give none, and one bad cell must
        // not set off others.
        return Assert.Single(errors);
    }
}
