namespace OVMod.Ach;

/// <summary>The rules for replacing daily missions, which the game and its server share.</summary>
public static class Orders
{
    /// <summary>The most rewards for daily missions in a day.</summary>
    public static uint MostRewards => Settings.Number("DAILY_ACHIEVE_REWARD_MAX", 0);

    /// <summary>
    /// True when new missions can bring something. Missions whose reward waits to be collected are not replaced, and they count
    /// as rewarded already.
    /// </summary>
    public static bool CanBeReplaced(uint dailyReward, IEnumerable<EACHIEVEMENT_STATUS> orders)
    {
        int waiting = 0, others = 0;
        foreach (var status in orders)
            if (status == EACHIEVEMENT_STATUS.Completion)
                waiting++;
            else
                others++;
        return others > 0 && dailyReward + waiting < MostRewards;
    }
}
