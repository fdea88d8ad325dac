/*
 * Holds the bays of the break-through mode, each with its stage, cost and rewards. Load derives a
 * numeric Index from the text id, and Compare orders bays by it.
 */
using System.Globalization;

namespace OVMod.Data;

/// <summary>A bay of the break-through mode.</summary>
public sealed class BThroughBay : Row
{
    public override string? Key => Id;

    public string Id { get; private set; } = "";
    /// <summary>The id as a number; it orders the bays.</summary>
    public int Index { get; private set; }
    public int PlayerLevel { get; private set; }
    public string Stage { get; private set; } = "";
    public int ClearCost { get; private set; }
    public string FirstClearRewardType { get; private set; } = "";
    public int FirstClearRewardValue { get; private set; }
    public string ClearRewardType { get; private set; } = "";
    public int ClearRewardValue { get; private set; }

    /// <summary>
    /// Negative when this bay comes first. As numbers, "10" follows "9" (10 - 9 = 1), where a text
    /// comparison would put it before. The other row must be a BThroughBay too, or the cast throws.
    /// </summary>
    public override int Compare(Row other) => Index - ((BThroughBay)other).Index;

    public override bool Load(Query row)
    {
        Id = row.String("_ID");
        // Throws when the id is empty or not a whole number, so each _ID must be numeric.
        Index = int.Parse(Id, CultureInfo.InvariantCulture);
        PlayerLevel = row.Int("_PLAYER_LEVEL");
        Stage = row.String("_STAGE");
        ClearCost = row.Int("_CLEAR_COST");
        FirstClearRewardType = row.String("_FCLEAR_REWARD_TYPE");
        FirstClearRewardValue = row.Int("_FCLEAR_REWARD_VALUE");
        ClearRewardType = row.String("_CLEAR_REWARD_TYPE");
        ClearRewardValue = row.Int("_CLEAR_REWARD_VALUE");
        return true;
    }
}

public sealed class BThroughTable : GenericTable<BThroughTable, BThroughBay>
{
    public override string KeyField => "_ID";
}
