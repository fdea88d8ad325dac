using OVMod.Engine.Ui;
using OVMod.Entity;
using OVMod.Field;

namespace OVMod.UI;

/// <summary>The HUD of the campaign, with the grade that can still be reached, the time limit, and the units to protect.</summary>
public class PvEAdventureHud : PvEPlayHud
{
    /// <summary>Seconds that the last notice of a stage stays that ends by time, and seconds between two of its waves.</summary>
    private const float HoldOverSeconds = 2, TitleSeconds = 1.5f;

    private Node[] m_playGrade = [];

    /// <summary>Shows how long the present grade will last.</summary>
    private Label? m_labelGradeTime;
    private Panel? m_missionPanel;
    private MissionInfo? m_missionInfo;
    private LifePanel? m_lifePanel;
    private bool m_isActivatedMissionPanel;
    private Scene.Play.GRADE m_storedGrade = Scene.Play.GRADE.HIGH;

    /// <summary>The play time in seconds at which the stage is over at the latest. A star that lasts longer gets no countdown.</summary>
    private int m_latestEnd;

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen<NPC?>(Message.START_ESCORT, OnStartEscort);
        Bus.Listen<NPC?>(Message.STOP_ESCORT, OnStopEscort);
    }

    public override void Initialize(Scene.Play playScene)
    {
        base.Initialize(playScene);
        m_missionInfo.OrNull()?.SetTitle(playScene.StageInfo?.MissionTitle ?? "");
        m_missionInfo.OrNull()?.SetComment(playScene.StageInfo?.MissionDesc ?? "");
        m_lifePanel.Reveal(false);
    }

    /// <summary>Automatic control is allowed on boss stages, on stages won before, and everywhere if the server's "auto" is true.</summary>
    protected override bool PrepareControlMode() =>
        bool.TryParse(App.GetConfigServerData(App.EConfigData.auto), out var always) && always
        || m_playScene.OrNull()?.StageInfo is { } stage && (stage.IsBoss || Instance.PlayRecordManager.IsCompleted(stage));

    public override void OnStartPhase(Phase phase)
    {
        base.OnStartPhase(phase);
        // In a stage that ends by time the clock tells how long to hold out.
        if (m_playScene.OrNull()?.PhaseController is { m_phaseDuration: > 0 and var seconds } phases)
            CountDown((int)((seconds + TitleSeconds) * (phases.Phases.Count - phase.m_phaseId) - TitleSeconds), isHeldOut: true);
        else if (phase.m_phaseId == 0 && m_playScene.OrNull()?.StageInfo is { LimitSeconds: > 0 } stage)
            CountDown(stage.LimitSeconds, isHeldOut: false);
        else if (phase.m_phaseId == 0)
            m_latestEnd = int.MaxValue;
        if (phase.m_phaseId != 0)
            return;
        m_isActivatedMissionPanel = true;
        m_missionPanel.OrNull()?.Open();
    }

    private void CountDown(int seconds, bool isHeldOut)
    {
        m_latestEnd = (int)m_playScene!.PlayTime + seconds;
        ActivateTimer(seconds, isHeldOut);
    }

    /// <summary>When a stage ends by time, says why the enemies that are left fall.</summary>
    public override void OnEndPhase(Phase phase)
    {
        base.OnEndPhase(phase);
        if (phase.IsLastPhase && m_playScene.OrNull()?.PhaseController is { m_phaseDuration: > 0 } phases && phases.PhaseTime >= phases.m_phaseDuration)
            DialogManager.Notification("HOLD_OVER", HoldOverSeconds);
    }

    protected override void OnPlayPause(bool paused)
    {
        base.OnPlayPause(paused);
        if (!m_isActivatedMissionPanel)
            return;
        if (paused)
            m_missionPanel.OrNull()?.Close();
        else
            m_missionPanel.OrNull()?.Open();
    }

    public override void OnEndLevel()
    {
        base.OnEndLevel();
        m_isActivatedMissionPanel = false;
        m_missionPanel.OrNull()?.Close();
        if (m_lifePanel is { IsActive: true })
            m_lifePanel.Close();
    }

    /// <summary>Updates the grade. A lost star does not return.</summary>
    public override void UpdatePlayTime(int playSeconds)
    {
        base.UpdatePlayTime(playSeconds);
        if (m_playScene.OrNull()?.StageInfo is not { } stage)
            return;
        m_storedGrade = m_playScene!.PlayGrade;
        var end = m_storedGrade == Scene.Play.GRADE.HIGH ? stage.HTime : stage.LTime;
        var left = Math.Max(0, end - playSeconds);
        if (m_labelGradeTime.Alive())
            m_labelGradeTime.SetNumbers(m_storedGrade == Scene.Play.GRADE.LOW || end >= m_latestEnd ? "" : TextTable.Localization("HUD_STAR_TIME"), left / 60, left % 60);
        for (var i = (int)m_storedGrade + 1; i < m_playGrade.Length; i++)
            m_playGrade[i].SetActive(false);
    }

    private void OnStartEscort(NPC? npc)
    {
        if (npc.Alive())
            m_lifePanel.OrNull()?.Activate(npc);
    }

    private void OnStopEscort(NPC? npc) => m_lifePanel.OrNull()?.Inactivate();
}
