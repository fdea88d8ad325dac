using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>The result of a won battle in a daily mode, with its rewards.</summary>
public sealed class DailyModeResultDialog : PlayResultDialog
{
    private PlayRewardPanel? m_rewardPanel;
    private Label? m_labelEpisode;
    private DailyModeInfo? m_modeInfo;
    private Button? m_againButton;
    private SAsset m_reward;

    public void SetResultInfo(Scene.Play playScene, SAsset reward)
    {
        m_reward = reward;
        SetResultInfo(playScene);
    }

    protected override void UpdateInfo()
    {
        base.UpdateInfo();
        m_rewardPanel.OrNull()?.SetResultInfo(m_reward, 0);
        if (m_stage is not { } stage)
            return;
        m_labelEpisode.Print(stage.MissionTitle);
        if (!Enum.TryParse(stage.Category, out EDAILY_MODES mode))
            return;
        m_modeInfo.OrNull()?.SetMode(mode);
        m_againButton.Allow(Manager.GetSystem<ModeSystem>()?.GetRemainedCount(mode) != 0);
    }
}
