using OVMod.Entity;

namespace OVMod.Scene;

/// <summary>A battle that pays gold for every kill. No screen offers these modes, and the server gets no report of them.</summary>
public abstract class Bounty : Reward
{
    private const double PrepareSeconds = 2;

    private int m_enemyPerGamePoints;

    public int KillCounts { get; private set; }

    protected override bool InitializeLevel()
    {
        GlobalVisibility = true;
        m_enemyPerGamePoints = Configure.Instance.GetInteger(Utils.Format("ROB_GAME_POINTS_PER_ENEMY_DIFF_{0}", StageInfo?.Diff ?? 0), 10);
        if (StageInfo is { } stage)
            AchievementManager.Counters?.STAGE_START(stage);
        return base.InitializeLevel();
    }

    protected override bool OnUpdatePrepareState(double time) => time <= PrepareSeconds || base.OnUpdatePrepareState(time);

    protected override void OnEnemyDeath(NpcBooster.Type type)
    {
        AddAcquiredGamePoints = m_enemyPerGamePoints;
        KillCounts++;
    }

    /// <summary>Sends no report and shows no result; the battle just ends.</summary>
    protected override void ReportPlayResult(ERESULT_TYPE result) => OnEndPlay();
}

/// <summary>A robbery: the player attacks a vault and its guards.</summary>
public sealed class Rob : Bounty;

/// <summary>The break-through: the player clears bay after bay, one in each battle.</summary>
public sealed class BThrough : Bounty;
