using OVMod.SubSystem;

namespace OVMod.UI.RvR;

/// <summary>The end of a battle of the realm war: how it went, how the place stands now, and what it has paid.</summary>
public abstract class RvRResultDialog : RecordResultDialog
{
    private BattlePointInfo? m_battlePointInfo;

    /// <summary>Shown in place of the rewards after a battle without a warrant.</summary>
    private Node? m_unpaidNote;
    private ERESULT_TYPE m_Result;
    private SAsset? m_Reward;

    public virtual void SetResultInfo(Scene.Play playScene, ERESULT_TYPE Result, SAsset? Reward)
    {
        (m_Result, m_Reward) = (Result, Reward);
        var isPaid = playScene is not Scene.RvR { IsPaid: false };
        m_unpaidNote.Reveal(!isPaid);
        m_rewardPanel.Reveal(isPaid);
        SetResultInfo(playScene);
    }

    protected override void UpdateInfo()
    {
        base.UpdateInfo();
        if (RvRSystem.Instance?.CurBattlePoint is { } point)
            m_battlePointInfo.OrNull()?.SetBattlePoint(point, null);
        SetOutcome(m_Result);
        if (m_Reward is { } reward)
            SetReward(reward);
    }

    protected override void OnPrepareToClose()
    {
        m_rewardPanel.OrNull()?.Close();
        base.OnPrepareToClose();
    }
}
