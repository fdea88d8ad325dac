namespace OVMod.SubSystem;

/// <summary>The rules of the siege war, which the game's screens and the server share.</summary>
public static class SiegeRules
{
    /// <summary>A held planet earns a share of tribute every four hours, and stores up to three shares.</summary>
    public const int RewardStepSeconds = 14400, RewardSteps = 3;

    public static string Stage => Configure.Instance.GetString("SEG_TAGMATCH_STAGE", "");

    public static int MaxUnits => Configure.Instance.GetInteger("SEG_BATTLE_MAX_UNIT", 10);

    /// <summary>The durability that every unit aboard needs for an attack.</summary>
    public static int Durability => Configure.Instance.GetInteger("SEG_BATTLE_DURABILITY", 0);

    /// <summary>The item that a voyage uses as fuel; null when voyages are free.</summary>
    public static Data.Item? Fuel(bool isBoost) => Data.ItemTable.Instance.Find(
        Configure.Instance.GetString(isBoost ? "SEG_SHIPMOVE_REQUIRED_BOOSTITEM_ID" : "SEG_SHIPMOVE_REQUIRED_ITEM_ID", ""));
}

/// <summary>The time and fuel that a kind of ship needs for a number of cells.</summary>
public readonly record struct Voyage(Data.Ship Ship, int Steps)
{
    public uint TeleportCost => Steps > 0 ? Settings.Number("SEG_TELEPORT_PRICE", 0) : 0;

    public double SecondsPerTile(bool isBoost) => Ship.Speed / (isBoost ? Math.Max(1.0, Settings.Number("SEG_SHIPMOVE_BOOST_SPEED", 1)) : 1);

    public uint Seconds(bool isBoost) => (uint)Math.Ceiling(SecondsPerTile(isBoost) * Steps);

    /// <summary>The fuel for the voyage. It is counted in whole minutes at normal speed, at least one.</summary>
    public uint Cost(bool isBoost)
    {
        var plain = Steps > 0 ? Ship.Fuel * (uint)Math.Max(1, (long)Ship.Speed * Steps / 60) : 0;
        var factor = Settings.Number("SEG_SHIPMOVE_BOOSTPRICE_FACTOR", 1);
        return !isBoost ? plain : factor == 0 ? 0 : plain / factor;
    }
}
