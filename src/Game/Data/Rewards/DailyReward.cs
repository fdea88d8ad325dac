using System.Globalization;

namespace OVMod.Data;

/// <summary>The reward of one day's check-in.</summary>
public sealed class DailyReward : Row
{
    public override string? Key => Day.ToString(CultureInfo.InvariantCulture);

    /// <summary>The day, counted from 1.</summary>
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

/// <summary>The rewards for the check-ins of a new player's first days.</summary>
public sealed class RookieRewardTable : GenericTable<RookieRewardTable, DailyReward>
{
    public override string KeyField => "_ID";
}
