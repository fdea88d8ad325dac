using OVMod.Engine.Ui;
using OVMod.Entity;

namespace OVMod.UI;

/// <summary>The battles of the campaign and the daily modes: what is to be done, and a switch that lets the units fight on their own.</summary>
public class PvEPlayHud : UnitPlayHud
{
    private const float NoticeSeconds = 1.5f;

    protected Label? m_labelStage, m_labelMission;
    private Node? m_autoMark;
    private bool m_enableAutoControl;

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.LEVEL_END, Hide);
    }

    /// <summary>The result needs the room.</summary>
    private void Hide() => Node.SetActive(false);

    public override void Initialize(Scene.Play playScene)
    {
        base.Initialize(playScene);
        if (m_labelStage.Alive())
            m_labelStage.Text = playScene.StageInfo?.Title ?? "";
        if (m_labelMission.Alive())
            m_labelMission.Text = playScene.StageInfo?.MissionDesc ?? "";
    }

    protected override void OnStartLevel()
    {
        base.OnStartLevel();
        m_enableAutoControl = PrepareControlMode();
        if (m_enableAutoControl)
            SetControlMode(Scene.Play.IsAutoMode ? ControlType.AI : ControlType.MANUAL);
    }

    /// <summary>Whether the units may fight on their own here; otherwise the player's hands are set.</summary>
    protected virtual bool PrepareControlMode() => true;

    public void OnAuto()
    {
        if (m_enableAutoControl)
            SetControlMode(m_playScene.OrNull()?.ControlType == ControlType.AI ? ControlType.MANUAL : ControlType.AI);
        else
            DialogManager.Notification("UNUSABLE_AUTO_CONTROL", NoticeSeconds);
    }

    /// <summary>A choice is kept for the next battle.</summary>
    protected void SetControlMode(ControlType type, bool isChoice = true)
    {
        if (!m_playScene.Alive())
            return;
        if (isChoice)
            m_playScene.SetControlMode(type);
        m_playScene.Participant?.SetControlType(type);
        m_autoMark.Reveal(type == ControlType.AI);
    }
}
