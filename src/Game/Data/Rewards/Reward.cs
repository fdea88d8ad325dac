namespace OVMod.Data;

/// <summary>One possible reward of a group.</summary>
public sealed class Reward : Row
{
    public override string? Key => GroupId;

    public string GroupId { get; private set; } = "";
    /// <summary>Its number within the group.</summary>
    public int Pattern { get; private set; }
    /// <summary>Its weight in a draw.</summary>
    public int Probability { get; private set; }
    /// <summary>An article id, or the name of a currency.</summary>
    public string RewardType { get; private set; } = "";
    public int RewardValueMin { get; private set; }
    public int RewardValueMax { get; private set; }

    public override bool Load(Query row)
    {
        GroupId = row.String("_id");
        Pattern = row.Int("_pattern");
        Probability = row.Int("_probability");
        RewardType = row.String("_article");
        RewardValueMin = row.Int("_min");
        RewardValueMax = row.Int("_max");
        return true;
    }
}
