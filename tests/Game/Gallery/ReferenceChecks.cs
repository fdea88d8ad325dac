using OVMod.Engine.Ui;

namespace OVMod.Tests.Game.Gallery;

public sealed class ReferenceChecks : IShelfChecks
{
    private static readonly string[] s_lines =
        ["scores 800, 2 rewards", "SILVER 2: 5000 coins", "a week pays 20", "pays 700, level 6 pays -1", "has SHIP_DRILL", "12 foes, boss True, pause 2", "3 Arena Pass, DECAL DECAL_STAR"];

    public Dictionary<string, PieceCheck> Checks => new()
    {
        ["reference-rows"] = (_, holder) => Assert.All(s_lines, line => Assert.Contains(line, holder.Get<Label>()!.Text, StringComparison.Ordinal)),
    };
}
