namespace OVMod.UI;

/// <summary>The result of a battle that counts for a ranking, with its rewards.</summary>
public class RecordResultDialog : PlayResultDialog
{
    protected PlayRewardPanel? m_rewardPanel;
    protected RankerInfo? m_rankerInfo;
    protected Node? m_drawObject, m_winObject, m_loseObject;
    protected ProgressivePoint? m_beforeScore, m_addedScore, m_totalScore;

    protected override void OnCreate()
    {
        base.OnCreate();
        SetOutcome(null);
        SetScore(0, 0);
    }

    public void SetReward(SAsset reward) => m_rewardPanel.OrNull()?.SetResultInfo(reward, 0);

    protected void SetOutcome(ERESULT_TYPE? result)
    {
        m_winObject.Reveal(result == ERESULT_TYPE.Win);
        m_loseObject.Reveal(result == ERESULT_TYPE.Lose);
        m_drawObject.Reveal(result == ERESULT_TYPE.Draw);
    }

    /// <summary>Animates the change of the score from 0, and the total from the old to the new score.</summary>
    protected void SetScore(long before, long after)
    {
        m_beforeScore.OrNull()?.InitPoint(before);
        m_addedScore.OrNull()?.InitPoint(0);
        m_addedScore.OrNull()?.SetPoint(after - before);
        m_totalScore.OrNull()?.InitPoint(before);
        m_totalScore.OrNull()?.SetPoint(after);
    }
}
