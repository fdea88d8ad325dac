/*
 * Adds battle scores and demotion values to the shared rank bracket, and finds the bracket for a
 * player's rank and score. Both team modes use the same row type and search, each through its own
 * table class.
 */
namespace OVMod.Data;

/// <summary>A rank of the battles between players' teams.</summary>
public sealed class PvPInfo : RankInfo
{
    private string m_achieveDesc = "";

    public int WinScore { get; private set; }
    public int LoseScore { get; private set; }
    public int DrawScore { get; private set; }
    public int DemoPaticipation { get; private set; }
    public float DemoStrikeRate { get; private set; }

    public override string Desc => m_desc.Length > 0 ? m_desc : m_desc = MakeDesc("\n", "RANK_REWARD_TITLE_P");

    /// <summary>
    /// Built from Title on first read and then kept, so the row must be loaded before, as Title
    /// depends on Icon.
    /// </summary>
    public string AchieveDesc => m_achieveDesc.Length > 0
        ? m_achieveDesc
        : m_achieveDesc = TextTable.Format("RANK_ACHIVE_DESC", Title);

    public override bool Load(Query row)
    {
        WinScore = row.Int("WIN_SCORE");
        LoseScore = row.Int("LOSE_SCORE");
        DrawScore = row.Int("DRAW_SCORE");
        DemoPaticipation = row.Int("DEMOTION_PART");
        DemoStrikeRate = row.Float("DEMOTION_RATE");
        return base.Load(row);
    }
}

/// <summary>
/// Find ignores league and tier. With ranks 1 to 10, min 1000 and max 0, rank 5 with score 1200
/// matches, but score 900 does not.
/// </summary>
public abstract class PvPInfoTable<T> : RankingInfoTable<T, PvPInfo> where T : PvPInfoTable<T>, new()
{
    /// <summary>The bracket that holds both the rank and the score.</summary>
    public override PvPInfo? Find(uint league, uint tier, uint rank, uint score) => rank == 0 ? null : First(
        "rank_min <= ?1 AND (rank_max = 0 OR ?1 <= rank_max) AND min <= ?2 AND (max = 0 OR ?2 <= max)", rank, score);
}

public sealed class PvPTeamplayInfoTable : PvPInfoTable<PvPTeamplayInfoTable>;

public sealed class PvPTagmatchInfoTable : PvPInfoTable<PvPTagmatchInfoTable>;
