/*
 * Shows the battle's own rewards and the two fixed rewards of the bay that belongs to the stage.
 * SetResultInfo stores the response first, because the base overload runs UpdateInfo at once.
 */
using HttpRecvData;
using OVMod.Data;

namespace OVMod.UI;

/// <summary>The result of a won break-through battle, with the rewards of the bay and of the battle.</summary>
public sealed class BThroughResultDialog : PlayResultDialog
{
    private PlayRewardPanel? m_rewardPanel;
    private ArticleInfo? m_firstClearRewardInfo, m_clearRewardInfo;
    private SAsset m_reward;

    public void SetResultInfo(Scene.Play? playScene, IRecv response)
    {
        m_reward = response is SModeEndRecv answer ? answer.DataAsset : default;
        SetResultInfo(playScene);
    }

    protected override void UpdateInfo()
    {
        // The base leaves m_stage null when there is no scene. The current stage must fill in
        // before the name is printed and the bay is searched by its id.
        m_stage ??= Scene.Play.Stage;
        base.UpdateInfo();
        m_rewardPanel.OrNull()?.SetResultInfo(m_reward, 0);
        if (BThroughTable.Instance.GetList().Find(each => each.Stage == m_stage?.Id) is not { } bay)
            return;
        m_firstClearRewardInfo.OrNull()?.SetArticle(bay.FirstClearRewardType, (uint)bay.FirstClearRewardValue);
        m_clearRewardInfo.OrNull()?.SetArticle(bay.ClearRewardType, (uint)bay.ClearRewardValue);
    }
}
