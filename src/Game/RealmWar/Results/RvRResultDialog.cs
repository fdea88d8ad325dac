using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI.RvR;

/// <summary>The end of a battle of the realm war: how it went, how the place stands now, and what it has paid.</summary>
public abstract class RvRResultDialog : RecordResultDialog
{
    private BattlePointInfo? m_battlePointInfo;

    /// <summary>Shown in place of the rewards after a battle without a warrant.</summary>
    private Node? m_unpaidNote;

    /// <summary>Says how strong the defenders were.</summary>
    private Label? m_defendersLabel;
    private ERESULT_TYPE m_result;
    private SAsset? m_reward;

    public virtual void SetResultInfo(Scene.Play playScene, ERESULT_TYPE Result, SAsset? Reward)
    {
        (m_result, m_reward) = (Result, Reward);
        var isPaid = playScene is not Scene.RvR { IsPaid: false };
        m_unpaidNote.Reveal(!isPaid);
        m_rewardPanel.Reveal(isPaid);
        SetResultInfo(playScene);
    }

    protected override void UpdateInfo()
    {
        base.UpdateInfo();
        if (RvRSystem.Instance?.CurBattlePoint is { } point)
        {
            m_battlePointInfo.OrNull()?.SetBattlePoint(point, null);
            m_defendersLabel.Print(DescribeDefenders(point, m_result));
        }
        SetOutcome(m_result);
        if (m_reward is { } reward)
            SetReward(reward);
    }

    protected virtual string DescribeDefenders(Instance.BattlePoint point, ERESULT_TYPE result) => "";

    protected override void OnPrepareToClose()
    {
        m_rewardPanel.OrNull()?.Close();
        base.OnPrepareToClose();
    }
}
