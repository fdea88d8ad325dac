using System.Globalization;

namespace OVMod.Data;

/// <summary>What a day's check-in gives.</summary>
public sealed class DailyReward : Row
{
    public override string? Key => Day.ToString(CultureInfo.InvariantCulture);

    /// <summary>From 1.</summary>
    public uint Day { get; private set; }
    public string Type { get; private set; } = "";
    public uint Value { get; private set; }

    public override bool Load(Query row)
    {
        Day = row.UInt("_ID");
        Type = row.String("_TYPE");
        Value = row.UInt("_VALUE");
        return true;
    }
}

public sealed class DailyRewardTable : GenericTable<DailyRewardTable, DailyReward>
{
    public override string KeyField => "_ID";
}

/// <summary>The check-in of a new player's first days.</summary>
public sealed class RookieRewardTable : GenericTable<RookieRewardTable, DailyReward>
{
    public override string KeyField => "_ID";
}
