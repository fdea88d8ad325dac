/*
 * Fills the reward lists from local tables and shows an empty record. SetStage prepares the lists,
 * then OnStart leads through the base class to RequestRankingInfo, which opens the sub panels.
 */
using OVMod.Data;

namespace OVMod.UI;

/// <summary>Shows the rewards for the ranks of the survival mode. The server has no such ranking, so the player's record is always empty.</summary>
public sealed class SurvivalRankDialog : RankDialog
{
    private readonly CSurInfo m_surInfo = new();
    private SurvivalRankerInfo? m_localRankInfo;

    protected override string? LockedGuide => PlayerManager.LocalPlayer?.IsAvailableSurvival == true ? null : "SUR_EXPLAIN";

    public override void SetStage(Stage? stage)
    {
        base.SetStage(stage);
        m_seasonRankingRewards = SurInfoTable.Instance.GetList();
        // Ranks without weekly rewards are left out, or they would appear as rows with no reward.
        m_weeklyRankingRewards = [.. m_seasonRankingRewards.Where(static rank => rank.WeeklyRewardList.Count > 0)];
        m_participationRewards = SurParticipationRewardTable.Instance.GetList();
        m_chargingInfo.OrNull()?.SetCharget(PlayerManager.LocalPlayer?.SurTicketCharger);
    }

    public override void OnOpenTokenShop() => TokenShopDialog.Open(EPOINT_TYPE.SUR_POINTS);

    protected override uint GetToken() => PlayerManager.LocalPlayer?.SurPoints ?? 0;

    protected override void RequestRankingInfo()
    {
        m_localRankInfo.OrNull()?.SetInfo(m_surInfo);
        // No reply is awaited here, so the sub panels, and the guide if the mode is locked, open
        // directly.
        OpenSubPanels();
    }

    protected override void OnStart()
    {
        // Runs before the base method, which opens the sub panels, so that the stage and reward
        // lists are already set.
        if (m_stage is null)
            SetStage(StageTable.Instance.GetFirstStage(nameof(EDAILY_MODES.SURVIVAL), ""));
        base.OnStart();
    }
}
