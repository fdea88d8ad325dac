/*
 * Checks what a beaten player is told: which won stage to play again for materials, what to equip
 * or upgrade, and whether to earn experience or promote. Each test starts its own headless game,
 * goes to the lobby and shapes the inventory, team and play records by hand.
 * DefeatAdvice.FindSource picks a stage with its materials, and Lines turns that, or null, into
 * sentences which are recognised by a few words. Changes to the player pile up within a test, so
 * the order of its steps counts.
 */
using OVMod.Data;
using OVMod.Instance;
using OVMod.SubSystem;
using OVMod.UI;

namespace OVMod.Tests.Game.Battle.Field;

public sealed class DefeatAdviceTests : IDisposable
{
    private readonly HeadlessGame m_game = new();

    public void Dispose() => m_game.Dispose();

    [Fact]
    public void A_beaten_player_is_sent_to_a_won_stage_that_drops_what_the_team_lacks()
    {
        m_game.Start();
        m_game.Play(HeadlessGame.ToLobby);
        var player = PlayerManager.LocalPlayer!;
        var road = StageTable.Instance.GetStageList("PVE");
        var lost = road[9];
        // With empty records no stage counts as won, so there is none to send the player to.
        PlayRecordManager.Initialize("", []);
        Assert.Null(DefeatAdvice.FindSource(player, lost));
        // With nothing left to put on, an upgrade is advised, but only after the lesson that opens it.
        player.Inventory.GetList(true, static _ => true).ForEach(item => item.Wearer = player.ActiveTeam!.GetMember(0));
        Assert.Contains(DefeatAdvice.Lines(player, lost, null), IsUpgrade);
        // Only the finished lessons are forgotten here; the items and the team stay as they were,
        // so the missing line is due to the lesson.
        TutorialManager.Instance!.RemoveAllCompleted();
        Assert.DoesNotContain(DefeatAdvice.Lines(player, lost, null), IsUpgrade);

        // Index 9 is the lost stage. The one after it is won as well, yet the check below accepts
        // only the nine before, and of these no boss stage.
        foreach (var stage in road.Take(9).Append(road[10]))
            PlayRecordManager.Update(stage.Id, 60, 1);
        var advice = DefeatAdvice.FindSource(player, lost)!.Value;

        Assert.Contains(advice.Stage, road.Take(9).Where(stage => stage.Emphasis != "BOSS"));
        var drops = StageRewardTable.Instance.GetRewardList(advice.Stage.Reward);
        Assert.All(advice.Materials, id => Assert.Contains(drops, article => article.Id == id));
        // The starters' promotions need hearts that a new player has none of.
        player.ActiveTeam!.GetList().ForEach(unit => unit.Upgrade = unit.MaxUpgradeStep);
        // With the upgrade steps used up, other materials are lacking, so the source has to be
        // asked for again.
        advice = DefeatAdvice.FindSource(player, lost)!.Value;
        Assert.Contains(advice.Materials, id => id.StartsWith("CORE_", StringComparison.Ordinal) && player.Inventory.CountWithRef(id) == 0);
        // What is owned already helps first.
        var bare = player.ActiveTeam.GetMember(1)!;
        bare.UnequipItems(["WEAPON"]);
        Assert.Contains(DefeatAdvice.Lines(player, lost, advice), line => line.StartsWith($"Equip {bare.Name}", StringComparison.Ordinal));
        Assert.Empty(m_game.Errors);
    }

    [Fact]
    public void Nobody_is_advised_to_break_a_units_set()
    {
        m_game.Start();
        m_game.Play(HeadlessGame.ToLobby);
        var player = PlayerManager.LocalPlayer!;
        var unit = player.ActiveTeam!.GetMember(0)!;
        // The other members and the techniques go, so that they give no cause for an upgrade line
        // of their own.
        player.ActiveTeam.SetMember(1, "");
        player.ActiveTeam.SetMember(2, "");
        player.Inventory.GetList(true, static item => item.IsTechnique).ForEach(item => player.Inventory.Remove(item.Id));
        unit.SetUpgrade(unit.MaxUpgradeStep, UpgradeTable.Instance.Find(unit, unit.MaxUpgradeStep - 1)!.Result);
        foreach (var slot in (string[])["WEAPON", "CORE", "BACKPACK"])
        {
            var piece = new Instance.Item(unit.Reference!.SetInfo!.GetElement(slot)!, slot) { Owner = player, Count = 1 };
            player.Inventory.Add(piece);
            piece.SetUpgrade(piece.MaxUpgradeStep, "");
            if (unit.GetEquippedItem(slot) is { } old)
                unit.UnequipItem(slot, old);
            unit.EquipItem(slot, piece);
        }
        // Points and materials are supplied in full, so that the cost cannot be why the promotion
        // is not advised.
        player.GamePoints = 1_000_000;
        foreach (var material in PromotionTable.Instance.Find(unit.GetEquippedItem("WEAPON")!.Reference!.PromotionRef)!.MaterialList)
            player.Inventory.Add(new Instance.Item(material.id, $"own-{material.id}") { Owner = player, Count = material.count });
        // Guards the next check: without the whole set or a possible promotion, the line could be
        // missing for another reason.
        Assert.True(unit.IsSetFill && ItemInstanceInfo.IsPromotable(unit.GetEquippedItem("WEAPON")!));
        Assert.DoesNotContain(Advice(), IsUpgrade);

        // Without the whole set, the same promotion helps.
        unit.UnequipItems(["CORE"]);
        // Taking the core off is not enough. The cores in the inventory go too, so that none is
        // left to complete the set again.
        player.Inventory.Remove("CORE");
        player.Inventory.GetList(true, static item => item.Reference?.Parts == "CORE").ForEach(item => player.Inventory.Remove(item.Id));
        Assert.Contains(Advice(), IsUpgrade);

        IEnumerable<string> Advice() => DefeatAdvice.Lines(player, StageTable.Instance.Find("100105")!, null);
    }

    [Fact]
    public void A_team_that_learns_nothing_more_is_not_sent_to_earn_experience()
    {
        m_game.Start();
        m_game.Play(HeadlessGame.ToLobby);
        var team = PlayerManager.LocalPlayer!.ActiveTeam!.GetList();
        // The pair is whether experience and whether promotion is advised. One member who can
        // still learn is enough for the first; the second comes when the whole team is full.
        Assert.Equal((true, false), Advice());
        team.Skip(1).ToList().ForEach(Fill);
        Assert.Equal((true, false), Advice());
        Fill(team[0]);
        Assert.Equal((false, true), Advice());
        Assert.Equal((false, true), Advice("ALLOY_1")); // beside the stage that drops what the upgrade needs
        // Nothing comes after the highest grade.
        foreach (var unit in team)
        {
            // The last character of the reference id is the grade, so replacing it names the same
            // unit at the top grade.
            unit.Promote(unit.RefId[..^1] + Refered.TopGrade);
            // Filled again, because the limits are read from the unit's reference, which the
            // promotion changes.
            Fill(unit);
        }
        Assert.Equal((false, false), Advice());

        static void Fill(Instance.Character unit) => unit.SetLevelInfo(unit.Reference!.MaxLevel, unit.Reference.MaxExp);

        static (bool Earn, bool Promote) Advice(params string[] lacking)
        {
            // The source is built by hand, so no play records are needed. Its materials are empty
            // unless the caller names some.
            var lines = DefeatAdvice.Lines(PlayerManager.LocalPlayer!, StageTable.Instance.Find("100201")!, new(StageTable.Instance.Find("100110")!, lacking)).ToList();
            return (lines.Exists(line => line.Contains("experience", StringComparison.Ordinal)), lines.Exists(line => line.Contains("promote", StringComparison.Ordinal)));
        }
    }

    private static bool IsUpgrade(string line) => line.StartsWith("Upgrade ", StringComparison.Ordinal);
}
