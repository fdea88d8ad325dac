namespace OVMod.SubSystem;

/// <summary>One research of the player. A level-up ends by the clock, without asking the server.</summary>
public sealed class Research
{
    private readonly double m_increase;
    private readonly string m_statName;

    public Research(Data.Research reference)
    {
        Reference = reference;
        m_increase = reference.IncreasePerLevel;
        m_statName = reference.Stats;
        Stat = StatOf(0);
        Update();
    }

    public string Id => Reference.Id;

    public Data.Research Reference { get; }

    public uint Level { get; private set; }

    /// <summary>The level under way; 0 for none.</summary>
    public uint TargetLevel { get; private set; }

    public string? CompletionTime { get; private set; }

    /// <summary>What the research gives now, and with the next level; null at the last one.</summary>
    public Stats.Stats Stat { get; private set; }

    public Stats.Stats? NextStat { get; private set; }

    public double RemainedTime => TargetLevel == 0 ? 0 : Math.Max(0, UCTime.RemainedSeconds(CompletionTime));

    public bool IsProgress
    {
        get
        {
            UpdateProgress();
            return TargetLevel != 0;
        }
    }

    public uint CurLevel
    {
        get
        {
            UpdateProgress();
            return Level;
        }
    }

    public bool IsAvailable
    {
        get
        {
            var level = PlayerManager.LocalPlayer?.Level ?? 0;
            return !IsProgress && Level < Reference.MaxLevel && level >= Reference.PlayerLevel && Level < level;
        }
    }

    public float ProgressRate
    {
        get
        {
            var left = RemainedTime;
            var all = TargetLevel * Reference.TimePerLevel * 60.0;
            return TargetLevel == 0 ? 0 : left == 0 || all == 0 ? 1 : (float)(1 - left / all);
        }
    }

    public void Update()
    {
        Stat = StatOf(Level);
        NextStat = Level < Reference.MaxLevel ? StatOf(Level + 1) : null;
    }

    public void Update(in RESEARCH_INFO info)
    {
        Level = info.Level;
        Run(info.TargetLevel, info.LeftTime);
    }

    public void Start(uint targetLevel, uint timeRequired)
    {
        Run(targetLevel, timeRequired);
        Logger.Trace($"Start research - id: {Id}, CurTime: {UCTime.ToString(UCTime.Now)}, CompletionTime: {timeRequired}");
    }

    /// <summary>Ends the level-up under way with the level that the server names.</summary>
    public void Complete(uint level)
    {
        Level = level;
        TargetLevel = 0;
        CompletionTime = null;
        Update();
    }

    public void UpdateProgress()
    {
        if (TargetLevel != 0 && RemainedTime <= 0)
            Complete(TargetLevel);
    }

    private void Run(uint targetLevel, uint seconds)
    {
        TargetLevel = targetLevel;
        CompletionTime = UCTime.ToString(UCTime.AfterSeconds(seconds));
        Update();
    }

    private Stats.Stats StatOf(uint level) => new(m_statName, (float)(m_increase * level));
}
