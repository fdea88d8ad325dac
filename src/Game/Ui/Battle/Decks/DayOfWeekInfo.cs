using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>An episode of a daily mode, with its remaining battles, the level that a team needs there, and whether the player may enter.</summary>
public sealed class DayOfWeekInfo : Component
{
    private Label? m_levelLabel;
    private Node? m_activatedMark, m_availableMark, m_lockMark;
    private DAILYMODE_INFO m_modeInfo;

    public void SetMode(DAILYMODE_INFO modeInfo)
    {
        m_modeInfo = modeInfo;
        UpdateInfo();
    }

    public void UpdateInfo()
    {
        m_availableMark.Reveal(m_modeInfo.Count < Manager.GetSystem<ModeSystem>()?.GetMaxAvailableCount((EDAILY_MODES)m_modeInfo.Mode));
        m_lockMark.Reveal(false);
        m_activatedMark.Reveal(true);
    }

    /// <summary>Sets the episode's stage in the chosen difficulty.</summary>
    public void SetStage(Stage? stage)
    {
        UpdateInfo();
        m_levelLabel.PrintNumber(stage?.AdvisedLevel ?? 0);
        if (!(PlayerManager.LocalPlayer?.Level < stage?.RequireLevel))
            return;
        m_lockMark.Reveal(true);
        m_availableMark.Reveal(false);
    }
}
