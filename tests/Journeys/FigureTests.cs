/*
 * Walks through the steps that improve a unit or an item and checks that each keeps its promise.
 * The pattern is the same throughout: read the promised values while the box is open, go through
 * with the step, read the page that shows the result, and compare. Step does this for units and
 * Wear for items. Values are read as text from visible labels by Rows, so what is compared is what
 * a player sees and not the game's own data.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.Tools.Driving;
using OVMod.UI;

namespace OVMod.Tests.Journeys;

/// <summary>Every figure that a screen shows before a step is read off it, and compared with what the screen shows after the step.</summary>
public sealed partial class FigureTests : IDisposable
{
    /// <summary>
    /// Serves only to find visible nodes by their path: its callback does nothing and its output is
    /// dropped. It is static because the reading helpers are.
    /// </summary>
    private static readonly DriveScript s_eyes = new(new InputDriver(), static () => { }, TextWriter.Null);

    private readonly HeadlessGame m_game = new("middle");

    public FigureTests()
    {
        m_game.Start();
        m_game.Play("play ways/veteran.txt", "click Hangar", "run 1.5");
    }

    private static LocalPlayer Player => PlayerManager.LocalPlayer!;

    public void Dispose() => m_game.Dispose();

    [Fact]
    public void A_unit_gets_the_values_that_each_step_has_promised()
    {
        // A wreck, whose values are reduced by its wear, before and after its repair.
        Open("Terrapin", unit => unit.DurabilityCharger.Percentage < 0.3f);
        // Some value must be written in red, or the unit would not be reduced by its wear and the
        // upgrade below would test nothing special.
        Assert.Contains("[FF0000]", Node("Page/Card/Values").GetAllBelow<Label>().Select(label => label.Text).Aggregate(string.Concat));
        Upgrade();
        m_game.Play("click Repair", "click Enough", "run 1.5");
        // The promised condition is read before the press, since the box that shows it closes with
        // the repair.
        var condition = Text("REPAIR_UNIT_DIALOG/Plate/Share/Percent");
        m_game.Play("click REPAIR_UNIT_DIALOG/Plate/Execute", "gone REPAIR_UNIT_DIALOG", "run 0.5");
        Assert.Equal(condition, Text("Page/Card/State/Whole"));
        Upgrade();

        // The weapon that is better by itself breaks the set.
        Open("Fletcher", unit => unit.IsSetFill);
        // The last argument is the text that the spare item's box has to show before the item is
        // put on.
        Equip("Weapon", "Pocket Thunder", "Breaks the Fletcher set");
        Equip("Weapon", "Twin Castanets", "Completes the Fletcher set");
        m_game.Play("click Weapon", "expect COMMON_ITEM_INFO_DIALOG \"set is broken\"", "click Details/Growth/Upgrade", "click Functions/Max", "click MAX_UPGRADE_ITEM_DIALOG/Plate/Yes", "click Confirm", "gone UPGRADE_ITEM_DIALOG");
        // The promotion is opened only for its warning. Escape leaves it undone, so the weapon
        // stays as it is.
        m_game.Play("click Details/Growth/Promote", "expect PROMOTION_ITEM_DIALOG \"Breaks the Fletcher set\"", "key Escape", "gone PROMOTION_ITEM_DIALOG", "key Escape", "gone COMMON_ITEM_INFO_DIALOG");

        // A piece of gear, and a place that was empty.
        Open("Lynx", unit => unit.Reference!.HasGear);
        // The place is emptied first, and the list of makes is then opened at the one that fits
        // the unit's body, whose button bears the type's name in capitals.
        m_game.Play("click Places/Gear0", "click Unequip", "gone COMMON_ITEM_INFO_DIALOG", "click Manage", "run 1", $"click Makes/{CharacterInfoDialog.Current!.GearBodyType.ToString().ToUpperInvariant()}", "click Choices/GEAR_0", "run 0.5");
        // This goes past Equip because the spare lies in the management dialog, which has to be
        // closed again before the place on the unit's page can be clicked.
        Wear(Spare("GEAR_MANAGEMENT_DIALOG/Plate/Spares/List/Rows", "Helm"), "Places/Gear0", "click Equip", "gone COMMON_ITEM_INFO_DIALOG", "key Escape", "gone GEAR_MANAGEMENT_DIALOG");
        m_game.Play("click Backpack", "click Unequip", "gone COMMON_ITEM_INFO_DIALOG");
        Open("Bastion", unit => unit.GetEquippedItem("BACKPACK") is null);
        // Nothing is worn here, so the box has no other item to compare with, and the last
        // argument asks only for the word Backpack.
        Equip("Backpack", "Swallow Jets", "Backpack");

        // Training, and the promotion at the top level.
        Open("Mistral", unit => unit.Reference!.Grade == 1 && unit.Level == 10);
        // The unit is at level 10, and the promotion comes before the training that raises it
        // further.
        Step("click Home/Promote", "PROMOTION_CHAR_DIALOG", "click PROMOTION_CHAR_DIALOG/Plate/Execute", "click Work/Skip", "click Done/Ok", "gone CHARACTER_SHOW_DIALOG");
        m_game.Play("click Home/Train", "click Enough", "run 3");
        var level = Text("USE_EXP_ITEM_DIALOG/Plate/Grown/Level");
        m_game.Play("click USE_EXP_ITEM_DIALOG/Plate/Execute", "run 1", "maybe USE_EXP_ITEM_DIALOG/Plate/Close", "gone USE_EXP_ITEM_DIALOG", "gone Notice");
        // The unit stood at 10 before. Without this check, training that promised nothing and did
        // nothing would pass the next line.
        Assert.NotEqual("10", level);
        Assert.Equal(level, Text("Page/Card/Grown/Level"));

        // Nobody is left to repair, and the choice says so.
        m_game.Play("key Escape", "wait HANGAR_DIALOG", "run 0.5", "key Escape", "wait LOBBY_DIALOG", "run 0.5", "click Inventory", "click TabSupplies", "click REPKIT", "run 0.5", "click Details/Foot/Use", "expect CHARACTER_SELECT_DIALOG \"Nobody to choose\"");

        // Closes the box only if it is still there, as an upgrade may or may not leave it open.
        void Upgrade() => Step("click Home/Upgrade", "UPGRADE_CHAR_DIALOG", "click Functions/Execute", "click Confirm", "maybe UPGRADE_CHAR_DIALOG/Plate/Close", "gone UPGRADE_CHAR_DIALOG");

        // Opens the spares for one place, picks the item by its name, and lets Wear put it on. The
        // fitting tab is opened last so that the place can be clicked again.
        void Equip(string place, string item, string set)
        {
            m_game.Play($"click {place}/Change", "run 0.5");
            Wear(Spare("Spares/List/Rows", item), place, $"expect COMMON_ITEM_INFO_DIALOG \"{set}\"", "click Equip", "gone COMMON_ITEM_INFO_DIALOG", "click Tabs/FITTING", "run 0.5");
        }

        // The spare item's box shows its own values, and the unit then wears it with these.
        void Wear(string open, string place, params string[] press)
        {
            m_game.Play(open, "wait COMMON_ITEM_INFO_DIALOG", "run 0.5");
            // Where a worn item stands beside the spare one, the compared rows are read, otherwise
            // the plain ones. The same choice is made after the press, as the box may have changed
            // from one kind to the other.
            var promised = OfItem();
            m_game.Play([.. press, $"click {place}", "wait COMMON_ITEM_INFO_DIALOG", "run 0.5"]);
            Compare(promised, OfItem());
            m_game.Play("key Escape", "gone COMMON_ITEM_INFO_DIALOG");
        }
    }

    [Fact]
    public void A_new_unit_and_an_improved_item_have_the_values_that_were_shown()
    {
        m_game.Play("key Escape", "wait LOBBY_DIALOG", "click Inventory", "run 0.5", "click Item6", "click Upgrade", "run 0.5");
        // The result is read from the inventory's details, so the box has to be closed first.
        var promised = After("UPGRADE_ITEM_DIALOG");
        m_game.Play("click UPGRADE_ITEM_DIALOG/Plate/Functions/Execute", "click Confirm", "click UPGRADE_ITEM_DIALOG/Plate/Close", "gone UPGRADE_ITEM_DIALOG");
        Compare(promised, Now("Details/Stats/Single"));
        // The item is raised to its maximum before its promotion is opened, and only then is the
        // next promise read.
        m_game.Play("click Upgrade", "click Functions/Max", "click MAX_UPGRADE_ITEM_DIALOG/Plate/Yes", "click Confirm", "gone UPGRADE_ITEM_DIALOG", "click Details/Growth/Promote", "run 0.5");
        promised = After("PROMOTION_ITEM_DIALOG");
        m_game.Play("click PROMOTION_ITEM_DIALOG/Plate/Execute", "click Confirm", "run 0.5");
        Compare(promised, Now("Details/Stats/Single"));

        // The cheapest gear gains less than one point a step, and shows it. Each offer begins with what the last one has promised.
        m_game.Play("click TabGear", "click Sort", "run 0.5");
        m_game.Play(Spare("INVENTORY_DIALOG/Items/List/Rows", ""), "run 0.3", "click Upgrade", "run 0.5");
        // A value marked as gained must differ from the old one as written. With 12 before,
        // "[00FFFF]12[-]" fails, because it shows a gain that cannot be seen, and
        // "[00FFFF]12.4[-]" passes.
        Assert.All(Node("UPGRADE_ITEM_DIALOG").GetAllBelow<ComparedStat>().Where(row => row.Node.IsActive && Label(row.Node, "After").StartsWith("[00FFFF]", StringComparison.Ordinal)),
            row => Assert.DoesNotContain($"]{Label(row.Node, "Before")}[", Label(row.Node, "After")));
        for (var step = 0; step < 3; step++)
        {
            promised = After("UPGRADE_ITEM_DIALOG");
            m_game.Play("click UPGRADE_ITEM_DIALOG/Plate/Functions/Execute", "click Confirm", "run 0.5");
            // The box stays open between steps, so the old values of the new offer must equal the
            // new values of the last one.
            Compare(promised, Rows<ComparedStat>("UPGRADE_ITEM_DIALOG", "Before"));
        }
        m_game.Play("click UPGRADE_ITEM_DIALOG/Plate/Close", "gone UPGRADE_ITEM_DIALOG");

        // The yard says that its units are not all alike, and between which values they are.
        m_game.Play("click TabMaterials", "click CHARACTER", "run 0.5", "click Item0", "click Use", "run 0.5", "expect COMBINATION_CHAR_DIALOG \"a little different\"");
        var ranges = Now("COMBINATION_CHAR_DIALOG/Plate/Values");
        m_game.Play("click COMBINATION_CHAR_DIALOG/Plate/Execute", "click Work/Skip", "run 1");
        var built = Now("CHARACTER_SHOW_DIALOG/Done/Card/Values");
        // Makes sure that the ranges were really read before the built unit is held against them.
        Assert.Equal(5, ranges.Count);
        foreach (var (name, value) in built)
        {
            // "100 – 120" gives the ends 100 and 120. A value without a range gives one number,
            // which then is both ends. A name that the yard did not list throws and so fails the
            // test.
            var ends = ranges[name].Split(" – ").Select(Number).ToList();
            Assert.InRange(Number(value), ends[0], ends[^1]);
        }
        Assert.Contains(Text("CHARACTER_SHOW_DIALOG/Done/Card/Kind/Variant"), (string[])["Regular", "Sturdy", "Fierce", "Sly"]);
    }

    /// <summary>Opens a box with compared values, goes through with it, and compares the unit's page with what it has promised.</summary>
    private void Step(string open, string box, params string[] press)
    {
        m_game.Play(open, $"wait {box}", "run 0.5");
        // Both have to be read before the press, which closes the box and takes the coins.
        var (promised, coins) = (After(box), Player.GamePoints);
        // Only a visible price counts; a box without one is taken as free.
        var price = Node(box).GetAllBelow<Cost>().FirstOrDefault(cost => cost.Node.IsActive)?.Node.Find("Face/Price")?.Get<Label>()?.Text;
        m_game.Play([.. press, "run 0.5"]);
        Compare(promised, Now("Page/Card/Values"));
        // With 5000 coins and a price of "1,500", exactly 3500 must be left.
        Assert.Equal(coins - (price is null ? 0 : Number(price)), Player.GamePoints);
    }

    /// <summary>The click on an item of a list that nobody wears.</summary>
    private static string Spare(string list, string name)
    {
        // The name is compared by its end, so words in front of it do not matter. The card must
        // also be within reach of the pointer, because the returned command clicks it. If none
        // fits, First throws.
        var card = Node(list).GetAllBelow<ItemInstanceInfo>().First(card => card.Node.IsActive && card.Instance is { IsEquipped: false } own
            && own.Name.EndsWith(name, StringComparison.Ordinal) && InputDriver.Reach(card.Node, out _, out _));
        return $"click {list}/{card.Node.Parent!.Name}/{card.Node.Name}";
    }

    private static void Compare(Dictionary<string, string> promised, Dictionary<string, string> now)
    {
        // The box and the page need not list the same values, so only names found on both are
        // compared. At least one must be shared, or two empty sets would count as equal.
        var both = promised.Keys.Intersect(now.Keys).ToList();
        Assert.NotEmpty(both);
        Assert.Equal(both.ToDictionary(name => name, name => promised[name]), both.ToDictionary(name => name, name => now[name]));
    }

    private void Open(string name, Predicate<Character> match)
    {
        // Selects the unit directly and not by a click on its card. The page must then show its
        // name, so that no values are read from the unit before.
        HangarDialog.Instance!.OnSelectedCharacter(Player.CharacterInventory.GetList().Find(unit => unit.Name == name && match(unit)));
        m_game.Play("wait CHARACTER_INFO_DIALOG", "run 1", $"expect Page \"{name}\"");
    }

    /// <summary>
    /// The column with the values that a step will bring; "Before" in the same rows holds the
    /// present ones.
    /// </summary>
    private static Dictionary<string, string> After(string box) => Rows<ComparedStat>(box, "After");

    /// <summary>The values of the item whose box is open, which may stand beside those of a worn one.</summary>
    private static Dictionary<string, string> OfItem() => After("COMMON_ITEM_INFO_DIALOG") is { Count: > 0 } compared ? compared : Now("COMMON_ITEM_INFO_DIALOG");

    /// <summary>
    /// Rows uses titles as keys, so two visible rows with the same title below one root would
    /// throw. The path should therefore be narrow enough to name one list.
    /// </summary>
    private static Dictionary<string, string> Now(string list) => Rows<Stat>(list, "Value");

    /// <summary>The visible rows of a list of values: name and value, without colours and brackets.</summary>
    private static Dictionary<string, string> Rows<TRow>(string root, string value) where TRow : Component => Node(root).GetAllBelow<TRow>()
        .Where(row => row.Node.IsActive).ToDictionary(row => Label(row.Node, "Title"), row => Extras().Replace(Label(row.Node, value), "").Trim());

    private static string Label(Node row, string name) => row.Find(name)!.Get<Label>()!.Text;

    private static string Text(string node) => Node(node).Get<Label>()!.Text;

    /// <summary>
    /// Throws with the path when nothing visible matches, so a failure names the missing control
    /// instead of ending in a null reference.
    /// </summary>
    private static Node Node(string path) => s_eyes.Seen(path) ?? throw new InvalidOperationException($"{path} is not there");

    /// <summary>
    /// "1,500" becomes 1500 and "12%" becomes 12, not 0.12. The invariant culture keeps the result
    /// independent of the machine's settings.
    /// </summary>
    private static double Number(string text) => double.Parse(text.TrimEnd('%'), NumberStyles.Number, CultureInfo.InvariantCulture);

    /// <summary>
    /// Matches colour tags, their end tag and anything in round brackets: "[00FFFF]120[-] (+20)"
    /// becomes "120" once Rows has trimmed it. Without this, a promised value in colour would never
    /// equal the plain one shown afterwards.
    /// </summary>
    [GeneratedRegex(@"\[[0-9A-Fa-f]{6}\]|\[-\]|\([^)]*\)")]
    private static partial Regex Extras();
}
