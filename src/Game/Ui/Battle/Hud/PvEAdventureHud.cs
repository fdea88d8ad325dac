using OVMod.Entity;
using OVMod.Field;

namespace OVMod.UI;

/// <summary>A stage of the campaign: the stars that are still to be had, its time limit, and whom to bring through alive.</summary>
public class PvEAdventureHud : PvEPlayHud
{
    private Node[] m_playGrade = [];
    private LifePanel? m_lifePanel;
    private Scene.Play.GRADE m_storedGrade = Scene.Play.GRADE.HIGH;

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen<NPC?>(Message.START_ESCORT, OnStartEscort);
        Bus.Listen<NPC?>(Message.STOP_ESCORT, OnStopEscort);
    }

    public override void Initialize(Scene.Play playScene)
    {
        base.Initialize(playScene);
        m_lifePanel.Reveal(false);
    }

    /// <summary>A stage has to be won by hand once, unless the server is more generous.</summary>
    protected override bool PrepareControlMode()
    {
        if (bool.TryParse(App.GetConfigServerData(App.EConfigData.auto), out var always) && always
            || m_playScene.OrNull()?.StageInfo is { } stage && (stage.IsBoss || Instance.PlayRecordManager.IsCompleted(stage)))
            return true;
        SetControlMode(ControlType.MANUAL, isChoice: false);
        return false;
    }

    public override void OnStartPhase(Phase phase)
    {
        base.OnStartPhase(phase);
        if (phase.m_phaseId == 0 && m_playScene.OrNull()?.StageInfo is { LimitSeconds: > 0 } stage)
            ActivateTimer(stage.LimitSeconds);
    }

    public override void OnEndLevel()
    {
        base.OnEndLevel();
        if (m_lifePanel is { IsActive: true })
            m_lifePanel.Close();
    }

    /// <summary>A star that is lost does not come back.</summary>
    public override void UpdatePlayTime(int playSeconds)
    {
        base.UpdatePlayTime(playSeconds);
        if (!m_playScene.Alive() || m_playScene.PlayGrade == m_storedGrade)
            return;
        m_storedGrade = m_playScene.PlayGrade;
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
