/*
 * Builds gallery pieces that question tables and player objects directly and print the answers as
 * plain text. Each piece is a static method that first fetches or creates its objects and then
 * formats them into lines, which Print joins in one label under the holder. The rows and ids named
 * here must exist: the ! marks check nothing at run time, so using a missing row ends the piece
 * with an exception.
 */
using System.Xml.Linq;
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.Tools.Gallery;

/// <summary>Lists values of tables and of a player's things that no screen shows.</summary>
public sealed class ReferenceShelf : IGalleryShelf
{
    /// <summary>
    /// Stands where a table's name would, as a subquery in brackets with a single row: level 5,
    /// GAME_POINTS, 700. The aliases give that row its column names.
    /// </summary>
    private const string LevelRewards = "(SELECT 'R1' AS ID, 5 AS PLAYER_LEV, 'LEVEL' AS REWARD_DIV, 'GAME_POINTS' AS REWARD_TYPE, '700' AS REWARD_VALUE)";

    public IEnumerable<GalleryPiece> Pieces =>
    [
        new("reference-rows", GalleryPlace.Screen, ShowRows),
        new("reference-answers", GalleryPlace.Screen, ShowAnswers),
        new("owned-answers", GalleryPlace.Screen, ShowOwned),
    ];

    /// <summary>Shows the results of table functions that the game does not call.</summary>
    private static void ShowAnswers(Node holder)
    {
        var stages = StageTable.Instance;
        var end = stages.GetLastStage(EpisodeTable.Instance.GetFirstEpisode()!, 0)!;
        var manual = ArticleTable.Instance.Find("EXP_SMALL")!;
        var name = manual.GetDisplayInfo(out var group, out var icon);
        // Takes the first bonus whose first character entry is not empty, so that HasCharacter is
        // asked below with a real id.
        var crew = TeamBonusTable.Instance.List().Find(bonus => bonus.CharacterArray[0].Length > 0)!;
        Print(
            holder,
            $"Stage 1 is the last: {stages.IsLastStage("100101")}, the end of its world: {stages.IsLastStage(end.Id)}",
            $"Ships: {ShipTable.Instance.GetGradeList().Count} grades, {ShipTable.Instance.GetSubGradeList(1).Count} of the first",
            $"After level 1 comes {CharacterLevelTable.Instance.GetNextLevel(1, 1)?.Level}",
            $"{name} is {icon} of {group}, coins {manual.IsGamePoint}, usable {manual.Item!.IsUsable}",
            $"The crate of choice holds items {PackageSelectionTable.Instance.IsItemPackage("BOX_CHOICE")}, units {PackageSelectionTable.Instance.IsCharacterPackage("BOX_CHOICE")}",
            $"{crew.BuffId} needs its first: {crew.HasCharacter(crew.CharacterArray[0])}, a stranger: {crew.HasCharacter("STRANGER")}",
            $"mate@harbour.org {ForbiddenNameTable.IsValidEmail("mate@harbour.org")}, mate@ {ForbiddenNameTable.IsValidEmail("mate@")}",
            ForbiddenWordTable.VerifyText("the \"Heron\""));
    }

    /// <summary>Shows the results of functions for owned things that the game does not call.</summary>
    private static void ShowOwned(Node holder)
    {
        var captain = DialogShow.Neighbour();
        // The neighbour needs an active team with a member in slot 0, and that member must have a
        // weapon equipped.
        var (units, leader) = (captain.CharacterInventory, captain.ActiveTeam!.GetMember(0)!);
        var weapon = leader.GetEquippedItem("WEAPON")!;
        // The holes of the text are evaluated from left to right, so MakeItemInstance runs before
        // the inventory is searched for "4". If the search finds nothing, the ?. leaves the place
        // empty.
        var rival = new Instance.RemotePlayer();
        Print(
            holder,
            $"{captain.ActiveTeam.MemberCount} serve, {units.Count - units.GetAvailableCount()} are not free",
            $"The leader wears something: {leader.IsEquipItem()}, armour: {leader.IsEquippedGear(false, false, false)}",
            $"His weapon by its model: {leader.FindWithImplement(weapon.Reference!.Implement) == weapon}, taken: {units.IsAlreadyEquipped(weapon)}",
            $"A rival's item {rival.MakeItemInstance("REPAIR", 4)}: {rival.Inventory.Find("4")?.RefId}");
    }

    private static void Print(Node holder, params string[] lines)
    {
        var label = holder.Add<Label>();
        (label.Width, label.Height) = (900, 300);
        label.Text = string.Join('\n', lines);
    }

    private static void ShowRows(Node holder)
    {
        var round = SurvivalRoundTable.Instance.Find("2")!;
        var bracket = SurInfoTable.Instance.Find(1, 2, 1, 1)!;
        // The database has no table of level rewards, so this query replaces it.
        var rewards = new PlayerLevelRewardTable { TableName = LevelRewards };
        // TableName must be set before this call, and the values asked for after it. The subquery
        // has a row for level 5 only, so the question about level 6 shows the answer for a level
        // without one.
        rewards.LoadFromSQL();
        var crate = new PackageSelection();
        // ResultList[0] is read below, so a choice has to be added first; this one offers 12 of
        // EXP_SMALL.
        crate.AddResult(XElement.Parse("<Choice><_article>EXP_SMALL</_article><_count>12</_count></Choice>"));
        var ticket = new Instance.Ticket(ETICKET_TYPE.PVP_TICKET, 3);
        var decal = new Instance.Decal("DECAL_STAR");

        Print(
            holder,
            $"Survival round {round.Id}: a boss scores {round.ScorePerBoss}, {round.RewardList.Count} rewards",
            $"Survival league {SurvivalInfo.League2Str(bracket.League)} {bracket.Tier}: {bracket.GamePoints} coins",
            $"One survival run a week pays {SurParticipationRewardTable.Instance.FindWithCount(1)!.WeeklyRewardList[0].Value}",
            $"Captain level 5 pays {rewards.GetValue(5, "GAME_POINTS")}, level 6 pays {rewards.GetValue(6, "GAME_POINTS")}",
            $"A Heron at +5 has {ShipUpgradeExTable.Instance.Find("SHIP_HERON", 5)?.Buff}",
            $"The crate offers {crate.ResultList[0].Count} of {crate.ResultList[0].Article}, items {crate.IsItemType}, units {crate.IsCharacterType}",
            $"{ticket.Value} {ticket.Name}, {decal.Name} {decal.Id}");
    }
}
