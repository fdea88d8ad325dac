using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The result of a won battle in a daily mode, with its rewards.</summary>
public sealed class DailyModeResultDialog : PlayResultDialog
{
    private PlayRewardPanel? m_rewardPanel;
    private Label? m_labelEpisode;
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
        m_labelEpisode.Print(m_stage?.MissionTitle);
    }
}
