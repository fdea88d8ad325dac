using OVMod.Data;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Says where an item is found. The campaign's places come from the stages' rewards, so they follow the tables.</summary>
public static class ItemSource
{
    /// <summary>The best source of a material or a blueprint; empty for other items.</summary>
    public static string Of(Data.Item? item) => item switch
    {
        { Category: "PROMOTE", Target: "UPGRADE" } => TextTable.Localization(Utils.Format("FOUND_UPGRADE_{0}", item.Rarity)),
        { Category: "PROMOTE", Target: "SHIP" } => TextTable.Localization("FOUND_SHIP"),
        { Category: "PROMOTE" } when BestStage(reward => reward == item.Id) is { } stage => TextTable.IsValid("SHOP_" + item.Id)
            ? TextTable.Format("FOUND_STAGE_OR_SHOP", stage.Title, TextTable.Localization("SHOP_" + item.Id)) : TextTable.Format("FOUND_STAGE", stage.Title),
        _ => "",
    };

    /// <summary>
    /// The stage that brings the most of some articles for its energy: one that the player can enter or, if none of these
    /// has any, the next to come.
    /// </summary>
    public static Stage? BestStage(Predicate<string> isWanted)
    {
        var shares = new Dictionary<string, float>();
        var stages = StageTable.Instance.GetStageList("PVE").FindAll(stage => Yield(stage) > 0);
        return stages.Where(PlayRecordManager.IsPlayable).MaxBy(stage => Yield(stage) / Math.Max(1, stage.Energy)) ?? stages.MinBy(stage => stage.Id, StringComparer.Ordinal);

        float Yield(Stage stage) => stage.Reward.Sum(id => shares.TryGetValue(id, out var known) ? known : shares[id] = AmountIn(id, isWanted));
    }

    /// <summary>How many of the wanted articles one draw from a group of rewards brings on average.</summary>
    private static float AmountIn(string groupId, Predicate<string> isWanted)
    {
        if (StageRewardTable.Instance.FindGroup(groupId)?.GetList() is not { Count: > 0 } rewards)
            return 0;
        return rewards.Where(reward => isWanted(reward.RewardType)).Sum(static reward => reward.Probability * (reward.RewardValueMin + reward.RewardValueMax) / 2f) / rewards.Sum(static reward => reward.Probability);
    }
}
