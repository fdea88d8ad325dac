/*
 * Checks pieces that write what they read from the game's data into one label on their holder, by
 * looking for parts of that text; no input is played.
 */
using OVMod.Engine.Ui;

namespace OVMod.Tests.Game.Gallery;

public sealed class ReferenceChecks : IShelfChecks
{
    public Dictionary<string, PieceCheck> Checks => new()
    {
        ["reference-rows"] = Tells("scores 800, 2 rewards", "SILVER 2: 5000 coins", "a week pays 20", "pays 700, level 6 pays -1", "has SHIP_DRILL",
            "offers 12 of EXP_SMALL, items True, units False", "3 Arena Pass, DECAL DECAL_STAR"),
        ["reference-answers"] = Tells("last: False, the end of its world: True", "4 grades", "comes 2", "of CONSUMABLE, coins False, usable True", "items True, units False",
            "first: True, a stranger: False", "harbour.org True, mate@ False", "the \"\"Heron\"\""),
        ["owned-answers"] = Tells("3 serve, 3 are", "something: True, armour: False", "model: True, taken: True", "item 4: REPAIR"),
    };

    /// <summary>
    /// Makes a check from the given parts. Each must occur in the label with the same case, but
    /// their order does not matter.
    /// </summary>
    private static PieceCheck Tells(params string[] lines) => (_, holder) =>
        Assert.All(lines, line => Assert.Contains(line, holder.Get<Label>()!.Text, StringComparison.Ordinal));
}
