using OVMod.Engine.Ui;
using OVMod.Entity;

namespace OVMod.UI;

/// <summary>The battles of the campaign and the daily modes: what is to be done, and a switch that lets the units fight on their own.</summary>
public partial class PvEPlayHud : UnitPlayHud
{
    private Label? m_labelStage, m_labelMission;
    private Node? m_autoMark;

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
        SetControlType(Scene.Play.IsAutoMode ? ControlType.AI : ControlType.MANUAL);
    }

    public void OnAuto() => SetControlType(m_playScene.OrNull()?.ControlType == ControlType.AI ? ControlType.MANUAL : ControlType.AI);

    private void SetControlType(ControlType type)
    {
        if (!m_playScene.Alive())
            return;
        m_playScene.SetControlMode(type);
        m_playScene.Participant?.SetControlType(type);
        m_autoMark.OrNull()?.SetActive(type == ControlType.AI);
    }
}
