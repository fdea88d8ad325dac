/*
 * Holds the rank brackets of the survival mode and the scoring of its rounds. Unlike a search by
 * rank limits, a bracket is picked here by league and tier alone. Rounds are separate rows that
 * keep their reward ids as text and look the articles up on demand.
 */
namespace OVMod.Data;

/// <summary>A rank of the survival mode.</summary>
public sealed class SurvivalInfo : RankInfo
{
    public int GamePoints { get; private set; }
    public Reward? ClearReward { get; private set; }

    public override string Desc => m_desc.Length > 0 ? m_desc : m_desc = MakeDesc(", ", "SUR_RANK_REWARD_TITLE_P");

    /// <summary>
    /// Leagues count from 0; 3 and above give an empty text.
    /// </summary>
    public static string League2Str(uint league) => league switch { 0 => "BRONZE", 1 => "SILVER", 2 => "GOLD", _ => "" };

    public override bool Load(Query row)
    {
        GamePoints = row.Int("REWARD_1_VALUE");
        // Null when the row's PCLEAR_TYPE is empty.
        ClearReward = ReadReward(row, "PCLEAR");
        return base.Load(row);
    }
}

public sealed class SurInfoTable : RankingInfoTable<SurInfoTable, SurvivalInfo>
{
    /// <summary>
    /// Rank and score only tell whether the player has a result: both 0 gives null, while rank 0
    /// with score 50 still finds the bracket.
    /// </summary>
    public override SurvivalInfo? Find(uint league, uint tier, uint rank, uint score) =>
        rank == 0 && score == 0 ? null : First("LEAGUE = ?1 AND TIER = ?2", league, tier);
}

/// <summary>The scoring of a survival round.</summary>
public sealed class Round : Row
{
    public override string? Key => Id;

    public string Id { get; private set; } = "";
    public int ScorePerMelee { get; private set; }
    public int ScorePerRange { get; private set; }
    public int ScorePerBoss { get; private set; }
    public IReadOnlyList<float> TimePenalty { get; private set; } = [];
    public IReadOnlyList<float> ContPenalty { get; private set; } = [];
    public float ClearBonus { get; private set; }
    public IReadOnlyList<string> Rewards { get; private set; } = [];

    /// <summary>
    /// Builds a new list at each read and drops ids without an article, so it can be shorter than
    /// Rewards and its indices may not match.
    /// </summary>
    public List<Article> RewardList => [.. Rewards.Select(id => ArticleTable.Instance.Find(id)).OfType<Article>()];

    public override bool Load(Query row)
    {
        Id = row.String("ID");
        ScorePerMelee = row.Int("SCORE_M");
        ScorePerRange = row.Int("SCORE_R");
        ScorePerBoss = row.Int("SCORE_B");
        TimePenalty = [row.Float("TIME_PENALTY_00"), row.Float("TIME_PENALTY_01"), row.Float("TIME_PENALTY_02")];
        ContPenalty = [row.Float("CONTI_PENALTY_00"), row.Float("CONTI_PENALTY_01"), row.Float("CONTI_PENALTY_02")];
        ClearBonus = row.Float("BONUS_SCORE");
        Rewards = [row.String("REWARD_1"), row.String("REWARD_2"), row.String("REWARD_3")];
        return true;
    }
}

public sealed class SurvivalRoundTable : GenericTable<SurvivalRoundTable, Round>
{
    public override string KeyField => "ID";
}
