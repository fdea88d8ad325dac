/*
 * Tracks the level, the running level-up and the stats of one research. Every change of the record
 * goes through Set, which turns the seconds left into an end time and lets Update derive the stats
 * from the new level. No timer runs here: an overdue level-up ends when UpdateProgress is called,
 * directly or by reading IsProgress, CurLevel or IsAvailable. Level and TargetLevel are plain
 * reads and can still show the state before that.
 */
namespace OVMod.SubSystem;

/// <summary>One of the player's researches. A level-up ends when its time is over, without a request.</summary>
public sealed class Research
{
    /// <summary>
    /// Has a meaning only while TargetLevel is not 0; Update does not clear it.
    /// </summary>
    private DateTime m_completionTime;

    /// <summary>The stats of the present and the next level; the latter is null at the last level.</summary>
    private Stats.Stats m_curStat;
    private Stats.Stats? m_nextStat;

    public Research(Data.Research reference)
    {
        Reference = reference;
        Info = new RESEARCH_INFO { RefId = reference.Id };
        m_curStat = StatOf(0);
        Update();
    }

    /// <summary>The server's record. <see cref="RESEARCH_INFO.TargetLevel"/> is the level being researched; 0 for none.</summary>
    public RESEARCH_INFO Info { get; private set; }

    public string Id => Info.RefId;

    public Data.Research Reference { get; }

    public uint Level => Info.Level;

    public uint TargetLevel => Info.TargetLevel;

    public string? CompletionTime { get; private set; }

    public Stats.Stats Stat => m_curStat;

    public Stats.Stats? NextStat => m_nextStat;

    public double RemainedTime => TargetLevel == 0 ? 0 : Math.Max(0, UCTime.CalcRemainedSecondsTo(m_completionTime));

    /// <summary>
    /// Reading this can end an overdue level-up and show its notice.
    /// </summary>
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
            // IsProgress comes first because it may raise Level. A research cannot pass the
            // player's level: at player level 5, one at level 5 has to wait.
            return !IsProgress && Level < Reference.MaxLevel && level >= Reference.PlayerLevel && Level < level;
        }
    }

    public float ProgressRate
    {
        get
        {
            var left = RemainedTime;
            // Minutes per level times the target level, in seconds. With 10 minutes and target
            // level 3 that is 1800; with 450 left the rate is 0.75.
            var all = TargetLevel * Reference.TimePerLevel * 60.0;
            return TargetLevel == 0 ? 0 : left == 0 || all == 0 ? 1 : (float)(1 - left / all);
        }
    }

    public void Update()
    {
        m_curStat = StatOf(Level);
        m_nextStat = Level < Reference.MaxLevel ? StatOf(Level + 1) : null;
        if (TargetLevel != 0 && !string.IsNullOrEmpty(CompletionTime))
            m_completionTime = UCTime.Parse(CompletionTime);
    }

    /// <summary>
    /// Takes over the levels and the time left, but keeps its own RefId.
    /// </summary>
    public void Update(in RESEARCH_INFO info) => Set(info.Level, info.TargetLevel, info.LeftTime);

    public void Start(uint targetLevel, uint timeRequired)
    {
        Logger.Trace($"Start research - id: {Id}, CurTime: {UCTime.ToString(UCTime.Now)}, CompletionTime: {timeRequired}");
        Set(Level, targetLevel, timeRequired);
    }

    /// <summary>Ends the running level-up. The server tells the new level.</summary>
    public void Complete(uint level) => Set(level, 0, 0);

    public void UpdateProgress()
    {
        if (TargetLevel == 0 || RemainedTime > 0)
            return;
        // Clears TargetLevel, so the notice comes once, and it already reads the new Level.
        Complete(TargetLevel);
        UI.DialogManager.NoticeIndirect(TextTable.Format("RESEARCH_COMPLETION", Reference.Name, Level));
    }

    private void Set(uint level, uint targetLevel, uint leftTime)
    {
        // The record must change first, since Update reads the levels from it and then parses
        // CompletionTime.
        Info = Info with { Level = level, TargetLevel = targetLevel, LeftTime = leftTime };
        CompletionTime = targetLevel == 0 ? null : UCTime.ToString(UCTime.AfterSeconds(leftTime));
        Update();
    }

    /// <summary>
    /// Grows evenly from 0 at level 0: an increase of 0.05 gives 0.15 at level 3.
    /// </summary>
    private Stats.Stats StatOf(uint level) => new(Reference.Stats, (float)(Reference.IncreasePerLevel * level));
}
