/*
 * Drives the hangar's dialogs against a local server and compares the player's units, items and
 * currency before and after. Each test calls Enter first, which plays the way from the first start
 * to the hangar, and most then open a unit with Open. Clicks go through HeadlessGame.Play, while
 * results are read directly from Player and from the objects kept before the action. Some tests
 * tell the server to refuse a request or restart the game, to see that nothing is lost or half
 * done.
 */
using OVMod.Engine;
using OVMod.Instance;
using OVMod.Tools.Driving;
using OVMod.UI;

namespace OVMod.Tests.Game.Core;

/// <summary>Tests the hangar with the real server and an account that has progressed.</summary>
public sealed class HangarTests : IDisposable
{
    private const string Refusal = "expect Notice \"no longer possible\"";

    private readonly HeadlessGame m_game = new("middle");

    /// <summary>
    /// Read anew at each use, so that after a restart it gives the current player and not one from
    /// before.
    /// </summary>
    private static LocalPlayer Player => PlayerManager.LocalPlayer!;

    public void Dispose() => m_game.Dispose();

    [Fact]
    public void A_unit_joins_and_leaves_the_team_by_being_dragged_and_the_server_remembers()
    {
        var hangar = Enter();
        var team = Player.ActiveTeam!;
        var leader = team.GetMember(0)!;
        var second = team.GetMember(1)!;
        var newcomer = Player.CharacterInventory.GetList().First(unit => unit.isShip); // the crew of a ship can also be in a team
        // The index -1 stands for the place outside the team. ToDictionary throws on a repeated
        // index, so each place must have its own.
        var places = hangar.Node.GetAllBelow<CharDropHelper>().ToDictionary(place => place.SlotIndex);

        Assert.False(places[-1].OnDropCharacter(leader)); // the team would have no leader
        Assert.Same(leader, team.GetMember(0));
        // Closes the message about the refused drop, which would be in the way of the drag.
        m_game.Play("click Confirm");

        // Only this step drags with the input driver; the others call the drop handler directly.
        // The change is waited for because it does not happen at once.
        Assert.True(new InputDriver().Drag(Card(second), places[-1].Node, out var fault), fault);
        Assert.True(HeadlessGame.Until(() => !second.IsAssignedTeam && team.GetMember(1) is null));
        Assert.True(places[1].OnDropCharacter(newcomer));
        Assert.False(places[1].OnDropCharacter(newcomer)); // is there already
        Assert.True(places[0].OnDropCharacter(newcomer)); // the two units change places
        // The newcomer came from place 1 and the leader stood on 0, so after the swap the leader
        // is on 1.
        Assert.Equal([newcomer.Id, leader.Id], [team.GetMemberId(0), team.GetMemberId(1)]);
        m_game.Play("run 2", "restart", "wait Go 10", "click Go", "wait LOBBY_DIALOG 90");
        // Ids are compared and not objects, because the team is read from the player found after
        // the restart.
        Assert.Equal([newcomer.Id, leader.Id], [Player.ActiveTeam!.GetMemberId(0), Player.ActiveTeam.GetMemberId(1)]);

        Node Card(Character unit) => hangar.Node.GetAllBelow<CharDropHelper>().First(place => place.Node.Get<CharInstanceInfo>()?.Instance == unit).Node;
    }

    [Fact]
    public void A_unit_is_upgraded_by_one_step_and_then_as_far_as_the_materials_go()
    {
        var hangar = Enter();
        var unit = Player.CharacterInventory.GetList().First(one => one is { Upgrade: 0, Reference.Grade: 1 });
        Open(hangar, unit);
        Assert.Same(unit, CharacterInfoDialog.Current);
        // Taken before the first click, so that the price and the gain in strength can both be
        // seen.
        var (gold, strength) = (Player.GamePoints, unit.StatController.TotalAttack);

        m_game.Play("click Home/Upgrade", "wait UPGRADE_CHAR_DIALOG", "run 1", "click Functions/Execute", "click Confirm");
        Assert.Equal(1u, unit.Upgrade);
        Assert.True(Player.GamePoints < gold);
        Assert.True(unit.StatController.TotalAttack > strength);

        m_game.Play("run 1", "click Functions/Max", "wait MAX_UPGRADE_ITEM_DIALOG", "run 1", "click MAX_UPGRADE_ITEM_DIALOG/Plate/Yes", "click Confirm");
        // One step was made before, so anything above 1 must come from the Max button.
        Assert.True(unit.Upgrade > 1);
    }

    [Fact]
    public void Units_are_sold_and_scrapped_for_good_and_what_they_carried_stays()
    {
        var hangar = Enter();
        var units = Player.CharacterInventory;
        var sold = Unit("unit-terrapinG1");
        // Units in use must survive the sale by grade further down. The one to be sold is left
        // out, though it starts in a team, because the test withdraws it first.
        var busy = units.GetList().FindAll(unit => unit != sold && (unit.IsAssignedTeam || unit.IsExploring || unit.isShip));
        var scrapped = units.GetList().First(unit => unit != sold && !busy.Contains(unit));
        var weapon = sold.GetEquippedItem("WEAPON")!;
        var (count, gold, alloy) = (units.Count, Player.GamePoints, Player.Inventory.CountWithRef("ALLOY_1"));

        // A unit in a team cannot be sold, and a refused sale changes nothing.
        Open(hangar, sold);
        // "gone Yes 0" demands that no question appears at all while the unit is in a team. After
        // Withdraw, the Deploy button shows that it has left.
        m_game.Play("click Home/Sell", "run 0.5", "gone Yes 0", "click Withdraw", "wait Deploy");
        m_game.Control("refuse?path=sellunit&code=100");
        m_game.Play("click Home/Sell", "click Yes", Refusal, "run 0.5");
        Assert.Equal((count, gold), (units.Count, Player.GamePoints));

        // The same clicks now succeed, so the refusal applied to one request only and left the
        // unit fit to be sold.
        m_game.Play("click Home/Sell", "click Yes", "click REWARD_DIALOG/Ok", "gone REWARD_DIALOG", "wait HANGAR_DIALOG");
        Assert.Null(units.Find(sold.Id));
        Assert.Equal(gold + sold.Reference!.SellPrice, Player.GamePoints);
        // The weapon belongs to the inventory and only comes off when its unit goes.
        Assert.False(weapon.IsEquipped);

        Open(hangar, scrapped);
        m_game.Play("click Home/Scrap", "click DISASSEMBLE_CHAR_DIALOG/Plate/Execute", "click Work/Skip", "click REWARD_DIALOG/Ok", "gone REWARD_DIALOG", "wait HANGAR_DIALOG", "run 0.5");
        Assert.Null(units.Find(scrapped.Id));
        Assert.True(Player.Inventory.CountWithRef("ALLOY_1") > alloy);

        // Several units at once: the selection by grade takes all that are new, but none that is in use.
        var plain = units.GetList().Count(unit => !busy.Contains(unit) && unit is { Level: 1, Upgrade: 0, Reference.Grade: 1 });
        // Makes sure that the selection really takes several units, as the final count would also
        // fit a selection of none.
        Assert.True(plain > 10);
        m_game.Play("click Choices/Scrap", "click Grades/1");
        HashSet<string> messages = [];
        Player.UpdateCharacters([], messages); // a reward without units must not end the selection
        Assert.Empty(messages);
        m_game.Play("click Selection/Scrap", "click Yes", "click REWARD_DIALOG/Ok", "gone REWARD_DIALOG");
        // Two units went one by one and the rest together: 40 units with 12 plain ones would leave
        // 26.
        Assert.Equal(count - 2 - plain, units.Count);
        Assert.All(busy, unit => Assert.Same(unit, units.Find(unit.Id)));

        var before = Holdings();
        m_game.Play("restart", "wait Go 10", "click Go", "wait LOBBY_DIALOG 90");
        Assert.Equal(before, Holdings());
        Assert.False(Player.Inventory.Find(weapon.Id)!.IsEquipped);

        // Ids are sorted because the order of the list may differ after a restart.
        static string Holdings() => $"{Player.GamePoints} {Player.Inventory.CountWithRef("ALLOY_1")} {string.Join(' ', Player.CharacterInventory.GetList().Select(unit => unit.Id).Order())}";
    }

    [Fact]
    public void A_promotion_changes_the_bonus_of_the_team_and_kits_are_chosen_anew_after_a_refusal()
    {
        var hangar = Enter();
        var unit = Unit("unit-mistralG1");
        var team = Player.TeamTable!.Find(1)!;
        var bonus = team.GradeTeamBonus;

        Open(hangar, unit);
        m_game.Play("click Home/Promote", "click PROMOTION_CHAR_DIALOG/Plate/Execute", "wait CHARACTER_SHOW_DIALOG/Work", "run 1", "key Escape", "gone CHARACTER_SHOW_DIALOG", "run 0.5");
        // A promotion keeps the same unit object but changes its kind, sets its upgrades back to 0
        // and leaves its level at 10.
        Assert.Equal(("unit-mistralG2", 0u, 10u), (unit.RefId, unit.Upgrade, unit.Level));
        Assert.NotNull(team.GradeTeamBonus);
        // The unit's grade has changed, so the team must have chosen its grade bonus again.
        Assert.NotSame(bonus, team.GradeTeamBonus);

        var kits = Kits();
        m_game.Control("refuse?path=useexpitem&code=100");
        m_game.Play("click Home/Train", "click Enough", "click USE_EXP_ITEM_DIALOG/Plate/Execute", Refusal, "run 0.5");
        // A refusal must cost no kits and bring no level.
        Assert.Equal((kits, 10u), (Kits(), unit.Level));
        // The choice is cleared by the refusal, so Enough has to be clicked again before the
        // second try.
        m_game.Play("click Enough", "click USE_EXP_ITEM_DIALOG/Plate/Execute", "gone USE_EXP_ITEM_DIALOG");
        Assert.True(Kits() < kits);
        Assert.True(unit.Level > 10);

        static uint Kits() => Player.Inventory.CountWithRef("EXP_SMALL") + Player.Inventory.CountWithRef("EXP_MEDIUM");
    }

    [Fact]
    public void The_equipment_page_lists_and_marks_only_what_the_unit_can_wear()
    {
        var hangar = Enter();
        var unit = Player.CharacterInventory.GetList().First(unit => unit.Reference is { Vocation: "INFIGHTER", HasUltimateTech: true } && unit.GetEquippedItem("ULTIMATE") is null);
        // All old marks are removed, so that only the two items added next can cause one.
        foreach (var item in Player.Inventory.GetList())
            item.IsNew = false;
        // The name serves as id and as kind, which lets the list be checked by id below.
        foreach (var kind in (string[])["WP_GATEHOUSE_1", "TQ_COMET", "TQ_AEGIS", "TQ_WHIRL"])
            Player.Inventory.Add(new Item(kind, kind) { Owner = Player, Count = 1, IsNew = kind is "WP_GATEHOUSE_1" or "TQ_COMET" }); // a defender's weapon
        Open(hangar, unit);
        // The panel is looked up among inactive nodes too, as its page has not been opened yet.
        var list = Loop.FindFirst<CharacterInfoDialog>()!.Node.GetBelow<EquipmentListPanel>(inactiveToo: true)!;

        // An empty place leads to all that fits in its tab. What was listed is not new any more, what was not listed still is.
        m_game.Play("click Carries/Ultimate", "run 0.5");
        // TQ_AEGIS is missing because this unit cannot wear it. The filter leaves out other things
        // that fit the same place.
        Assert.Equal(["TQ_COMET", "TQ_WHIRL"], list.GetNonSelectedList().Select(item => item.Id).Where(id => id.StartsWith("TQ_", StringComparison.Ordinal)).Order());
        // The mark on TECHNIQUE stays while its list is open and goes when the tab is left. WEAPON
        // shows no mark at first, since the only new weapon does not fit the unit; with ShowAll
        // on, that weapon counts and the mark appears, and it goes when ShowAll is off again.
        m_game.Play("wait Kinds/TECHNIQUE/New", "click Kinds/WEAPON", "gone Kinds/TECHNIQUE/New", "gone Kinds/WEAPON/New 0", "click Kinds/CORE", "click Kinds/WEAPON",
            "click ShowAll/Switch", "wait Kinds/WEAPON/New", "click ShowAll/Switch", "gone Kinds/WEAPON/New");
    }

    /// <summary>
    /// First throws if the account has no such unit in a team, so a changed account fails here and
    /// not in a later check.
    /// </summary>
    private static Character Unit(string kind) => Player.CharacterInventory.GetList().First(unit => unit.RefId == kind && unit.IsAssignedTeam);

    private void Open(HangarDialog hangar, Character unit)
    {
        // Selects the unit by the handler instead of a click, so its card need not be in view. The
        // second of running time lets the dialog settle before the next click.
        hangar.OnSelectedCharacter(unit);
        m_game.Play("wait CHARACTER_INFO_DIALOG", "run 1");
    }

    private HangarDialog Enter()
    {
        // Must run before Player or the hangar is used, as neither exists earlier. The steps
        // accept the terms, enter as a guest and clear the check-in rewards, which would otherwise
        // cover the lobby's buttons.
        m_game.Start();
        m_game.Play(
            "click Accept1", "click Accept2", "click Yes", "wait Skip 30", "click Skip", "click Guest", "click Go", "wait LOBBY_DIALOG 90", "gone Waiting 20",
            "click ROOKIE_CHECK_IN_REWARD_LIST_DIALOG/Plate/Ok", "wait CHECK_IN_REWARD_LIST_DIALOG", "run 1", "click CHECK_IN_REWARD_LIST_DIALOG/Plate/Ok",
            "click Take", "gone CHECK_IN_REWARD_DIALOG", "run 1",
            "click Bar/Row/Hangar", "wait HANGAR_DIALOG", "run 1");
        return HangarDialog.Instance!;
    }
}
