using System.Xml.Linq;
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.Tools.Gallery;

/// <summary>The reference rows and owned things that no screen shows, a line for each.</summary>
public sealed class ReferenceShelf : IGalleryShelf
{
    private const string LevelRewards = "(SELECT 'R1' AS ID, 5 AS PLAYER_LEV, 'LEVEL' AS REWARD_DIV, 'GAME_POINTS' AS REWARD_TYPE, '700' AS REWARD_VALUE)";

    public IEnumerable<GalleryPiece> Pieces => [new("reference-rows", GalleryPlace.Screen, Show)];

    private static void Show(Node holder)
    {
        var round = SurvivalRoundTable.Instance.Find("2")!;
        var bracket = SurInfoTable.Instance.Find(1, 2, 1, 1)!;
        // The database has no table of level rewards, so a query stands in for it.
        var rewards = new PlayerLevelRewardTable { TableName = LevelRewards };
        rewards.LoadFromSQL();
        var element = XElement.Parse("""<Wave boss="1"><Count>12</Count></Wave>""");
        var ticket = new Instance.Ticket(ETICKET_TYPE.PVP_TICKET, 3);
        var decal = new Instance.Decal("DECAL_STAR");

        var label = holder.Add<Label>();
        (label.Width, label.Height) = (900, 300);
        label.Text = string.Join('\n',
            $"Survival round {round.Id}: a boss scores {round.ScorePerBoss}, {round.RewardList.Count} rewards",
            $"Survival league {SurvivalInfo.League2Str(bracket.League)} {bracket.Tier}: {bracket.GamePoints} coins",
            $"One survival run a week pays {SurParticipationRewardTable.Instance.FindWithCount(1)!.WeeklyRewardList[0].Value}",
            $"Captain level 5 pays {rewards.GetValue(5, "GAME_POINTS")}, level 6 pays {rewards.GetValue(6, "GAME_POINTS")}",
            $"A Heron at +5 has {ShipUpgradeExTable.Instance.Find("SHIP_HERON", 5)?.Buff}",
            $"The wave has {Util.Integer(element, "Count", 0)} foes, boss {Util.BoolAttr(element, "boss", false)}, pause {Util.Single(element, "Pause", 2)}",
            $"{ticket.Value} {ticket.Name}, {decal.Name} {decal.Id}");
    }
}
