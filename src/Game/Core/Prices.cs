namespace OVMod;

/// <summary>
/// The prices that stand in no row of a table. The game shows them and its server takes them, so both ask here. Those without
/// another currency in the name are in crystals.
/// </summary>
public static class Prices
{
    public static uint NewMissions => Settings.Number("DAILY_ACHIEVE_PRICE", 0);

    public static uint WheelTurn => Settings.Number("WATCHAD_ROULETTE_CASH_POINTS", 0);

    public static uint Revival => Settings.Number("CHARACTER_REVIVAL_CASH", 0);

    public static uint RealmTeleport => Settings.Number("RVR_TELEPORT_COST", 0);

    public static uint NewMakesCoins => Settings.Number("GEAR_CHANGE_DEFAULT_COST", 0);

    public static uint NewMakes(int locks) => Settings.Number("GEAR_CHANGE_COST_PER_LOCK", 0) * (uint)locks;

    /// <summary>The price of other offers in the black market, which rises with each paid refresh.</summary>
    public static uint MarketRefresh(uint refreshes) => Settings.Number("GENERAL_STORE_REFRESH_COST", 25) + (Settings.Number("GENERAL_STORE_REFRESH_COST_PER_COUNT", 10) * refreshes);

    /// <summary>The price in coins of another opponent in the arena, which rises with each search.</summary>
    public static uint OtherOpponentCoins(uint searches) =>
        Settings.Number("SEARCH_NEW_OPPONENT_BASE_COST", 0) + (Settings.Number("SEARTH_NEW_OPPONENT_COST_PER_COUNT", 0) * searches);

    /// <summary>
    /// The next extension of the inventory or the hangar: the places after it, and its price, which grows with every place
    /// beyond the first ones. The last extension stops at the maximum.
    /// </summary>
    public static (uint Capacity, uint Price) MoreRoom(bool isInventory, uint capacity)
    {
        var stem = isInventory ? "ITEM_SLOT" : "CHAR_SLOT";
        var after = Math.Min(capacity + Settings.Number(stem + "_EXTEND_VALUE", 0), Math.Max(capacity, Settings.Number("MAX_" + stem, 0)));
        return (after, (uint)Math.Max(0, (after - (double)Settings.Number(stem + "_BASE", 0)) * Configure.Instance.GetDouble(stem + "_EXTEND_COST", 0)));
    }

    /// <summary>The friendship points in a friend's gift, which cost the giver nothing.</summary>
    public const uint FriendGift = 10;

    // ---------- skipping a wait ----------

    public static uint ShipNow(double secondsLeft) => Minutes(secondsLeft) * Settings.Number("BATTLESHIP_IMM_BUILD_COST_PER_MIN", 1);

    public static uint ShipUpgradeNow(double secondsLeft) => Minutes(secondsLeft) * Settings.Number("BATTLESHIP_IMM_UPGRADE_COST_PER_MIN", 1);

    public static uint ModuleNow(double secondsLeft) => Minutes(secondsLeft) * Settings.Number("BATTLESHIP_MODLUE_UPGRADE_COST_PER_MIN", 0);

    public static uint ResearchNow(double secondsLeft) => Minutes(secondsLeft) * Settings.Number("RESEARCH_IMM_COST_PER_LEVEL", 10);

    public static uint ExplorerNow(double secondsLeft) => Minutes(secondsLeft) * Settings.Number("EXPLORE_RETURN_COST_PER_MIN", 1);

    /// <summary>A started minute counts as a whole one.</summary>
    private static uint Minutes(double seconds) => (uint)(Math.Max(0, seconds) / 60) + 1;
}
