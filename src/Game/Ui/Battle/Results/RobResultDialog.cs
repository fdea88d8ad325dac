/*
 * Splits the rewards of a robbery: coins go to their own counter, the rest to the reward panel.
 * OnCreate starts both counters at 0 and UpdateInfo gives them their targets.
 */
using HttpRecvData;

namespace OVMod.UI;

/// <summary>The result of a robbery. Gold and kills count up, then the other rewards appear.</summary>
public sealed class RobResultDialog : PlayResultDialog
{
    private ProgressivePoint? m_gamePoints, m_killPoints;
    private PlayRewardPanel? m_rewardPanel;
    private SAsset m_reward;

    public void SetResultInfo(Scene.Play? playScene, IRecv response)
    {
        m_reward = response is SModeEndRecv answer ? answer.DataAsset : default;
        SetResultInfo(playScene);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_gamePoints.OrNull()?.InitPoint(0);
        m_killPoints.OrNull()?.InitPoint(0);
    }

    protected override void UpdateInfo()
    {
        base.UpdateInfo();
        // The copy has its own dictionary, so removing the coins leaves m_reward whole and a
        // repeated update finds them again.
        var rewards = m_reward with { AddPointInfo = new(m_reward.AddPointInfo ?? []) };
        rewards.AddPointInfo.Remove((uint)EPOINT_TYPE.GAME_POINTS, out var coins);
        m_gamePoints.OrNull()?.SetPoint(coins);
        // Any scene but a bounty counts as 0 kills.
        m_killPoints.OrNull()?.SetPoint((m_playScene.OrNull() as Scene.Bounty)?.KillCounts ?? 0);
        m_rewardPanel.OrNull()?.SetResultInfo(rewards, 0);
    }
}
