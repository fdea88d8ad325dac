namespace OVMod.Data;

/// <summary>A bracket of ranks or scores, with its rewards at the end of a week and of a season.</summary>
public abstract class MatchInfo : Row
{
    public const int MAX_REWARD = 2;

    /// <summary>An article id with an amount.</summary>
    public sealed record Reward(string Type, uint Value);

    protected string m_title = "";
    protected string m_desc = "";

    private readonly List<Reward> m_seasonRewardList = [];
    private readonly List<Reward> m_weeklyRewardList = [];

    public override string? Key => Id;

    public string Id { get; private set; } = "";
    public int RankMin { get; private set; }
    /// <summary>0 stands for no upper limit.</summary>
    public int RankMax { get; private set; }
    public double Min { get; private set; }
    /// <summary>0 stands for no upper limit.</summary>
    public double Max { get; private set; }
    public uint League { get; private set; }
    public string Icon { get; private set; } = "";
    public IReadOnlyList<Reward> SeasonRewardList => m_seasonRewardList;
    public IReadOnlyList<Reward> WeeklyRewardList => m_weeklyRewardList;

    public abstract string? Title { get; }
    public abstract string Desc { get; }

    public override bool Load(Query row)
    {
        Id = row.String("ID");
        RankMin = row.Int("RANK_MIN");
        RankMax = row.Int("RANK_MAX");
        Min = row.Double("MIN");
        Max = row.Double("MAX");
        League = row.UInt("LEAGUE");
        Icon = row.String("ICON");
        for (var i = 1; i <= MAX_REWARD; i++)
        {
            AddReward(m_seasonRewardList, row, $"SEASON_{i}");
            AddReward(m_weeklyRewardList, row, $"WEEKLY_{i}");
        }
        return true;
    }

    protected static Reward? ReadReward(Query row, string name) =>
        row.String(name + "_TYPE") is { Length: > 0 } type ? new Reward(type, row.UInt(name + "_VALUE")) : null;

    /// <summary>Describes the ranks and the scores of the bracket, as far as it has limits for them.</summary>
    protected string MakeDesc(string separator, string scoreTag)
    {
        var text = "";
        if (RankMin > 0)
            text = RankMin == RankMax
                ? TextTable.Format("RANK_REWARD_TITLE_A_SINGLE", RankMin)
                : TextTable.Format("RANK_REWARD_TITLE_A", RankMin, RankMax);
        if (Min > 0)
            text += (text.Length > 0 ? separator : "") + (Max > 0
                ? TextTable.Format(scoreTag, Min, Max)
                : TextTable.Format(scoreTag + "_SINGLE", Min) + " ~");
        return text;
    }

    private static void AddReward(List<Reward> list, Query row, string name)
    {
        if (ReadReward(row, name) is { } reward)
            list.Add(reward);
    }
}

/// <summary>A bracket with a tier and a reward for reaching it.</summary>
public abstract class RankInfo : MatchInfo
{
    public int Tier { get; private set; }
    public Reward? AchieveReward { get; private set; }

    public override string? Title => m_title.Length > 0 ? m_title : m_title = TextTable.Localization("RANK_TITLE_" + Icon);

    public override bool Load(Query row)
    {
        Tier = row.Int("TIER");
        AchieveReward = ReadReward(row, "ACHIEVE");
        return base.Load(row);
    }
}

/// <summary>The reward for taking part a number of times. MIN and MAX limit that number.</summary>
public sealed class ParticipationReward : MatchInfo
{
    public override string? Title => null;

    public override string Desc => m_desc.Length > 0 ? m_desc : m_desc = TextTable.Format("PART_REWARD_TITLE", Min, Max);
}

public abstract class ParticipationRewardTable<T> : GenericTable<T, ParticipationReward>
    where T : ParticipationRewardTable<T>, new()
{
    public override string KeyField => "ID";

    public ParticipationReward? FindWithCount(uint count) => First("min <= ?1 AND ?1 <= max", count);
}

public sealed class SurParticipationRewardTable : ParticipationRewardTable<SurParticipationRewardTable>;

public sealed class PvPTeamplayParticipationRewardTable : ParticipationRewardTable<PvPTeamplayParticipationRewardTable>;

public sealed class PvPTagmatchParticipationRewardTable : ParticipationRewardTable<PvPTagmatchParticipationRewardTable>;

public sealed class RvRParticipationRewardTable : ParticipationRewardTable<RvRParticipationRewardTable>;

/// <summary>The brackets of a ranked mode.</summary>
public abstract class RankingInfoTable<T, D> : GenericTable<T, D>
    where T : RankingInfoTable<T, D>, new()
    where D : RankInfo, new()
{
    public override string KeyField => "ID";

    public abstract D? Find(uint league, uint tier, uint rank, uint score);
}
