using OVMod.Data;

namespace OVMod.UI;

/// <summary>The rewards that the war sends by mail: for each rank, or for the number of battles in a week.</summary>
public sealed class RvRRewardListPanel : RewardListPanel
{
    private bool m_byBattles;

    protected override void OnStart()
    {
        base.OnStart();
        SetRewardList([.. (m_byBattles ? RvRParticipationRewardTable.Instance.GetList() : RvRInfoTable.Instance.GetList().Cast<MatchInfo>()).OrderBy(row => row.Min)]);
    }
}

/// <summary>Has no icon of a league, since the war has only ranks.</summary>
public sealed class RvRRewardListElement : RewardListElement
{
    protected override void UpdateLeageIcon() { }
}
