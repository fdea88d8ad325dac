namespace OVMod.Ach;

/// <summary>The rules for handing out daily missions, which the game and its server share.</summary>
public static class Orders
{
    private const int MostAtOnce = 6;

    /// <summary>The most rewards for daily missions in a day.</summary>
    public static uint MostRewards => Settings.Number("DAILY_ACHIEVE_REWARD_MAX", 0);

    /// <summary>How many daily missions can be handed out beside those that the player has: never more than the day has rewards for.</summary>
    public static int Room(uint dailyReward, List<EACHIEVEMENT_STATUS> orders) => Math.Max(0, Math.Min(MostAtOnce - orders.Count,
        (int)MostRewards - (int)dailyReward - orders.Count(static status => status != EACHIEVEMENT_STATUS.Rewarded)));
}
