namespace OVMod.Data;

/// <summary>A rank bracket of the realm war.</summary>
public sealed class RvRInfo : RankInfo
{
    public uint ExpMin { get; private set; }
    /// <summary>0 stands for no upper limit.</summary>
    public uint ExpMax { get; private set; }

    public override string? Title => m_title.Length > 0
        ? m_title
        : m_title = TextTable.Localization($"RANK_TITLE_{League}_T{Tier}");

    public override string Desc => "UNKNOWN";

    /// <summary>The progress of a score through the bracket, from 0 to 1.</summary>
    public float GetProgress(uint exp) => ExpMax == 0 ? 1 : (float)((double)(exp - ExpMin) / (ExpMax - ExpMin));

    public override bool Load(Query row)
    {
        ExpMin = (uint)row.Double("_EXP_MIN");
        ExpMax = (uint)row.Double("_EXP_MAX");
        return base.Load(row);
    }
}

public sealed class RvRInfoTable : RankingInfoTable<RvRInfoTable, RvRInfo>
{
    public override string KeyField => "_ID";

    /// <summary>The bracket that holds both the rank and the score.</summary>
    public override RvRInfo? Find(uint league, uint tier, uint rank, uint exp) => First(
        "_rank_min <= ?1 AND (_rank_max = 0 OR ?1 <= _rank_max) AND _exp_min <= ?2 AND (_exp_max = 0 OR ?2 <= _exp_max)", rank, exp);

    public RvRInfo? Find(uint league, uint tier) => First("_league = ?1 AND _tier = ?2", league, tier);
}
