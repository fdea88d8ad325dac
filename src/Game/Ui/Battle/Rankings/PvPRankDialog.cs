using HttpRecvData;
using OVMod.Data;
using OVMod.Network;

namespace OVMod.UI;

/// <summary>The ranking of one of the two arenas.</summary>
public abstract class PvPRankDialog : RankDialog
{
    private PvPRankerInfo? m_localRankInfo;
    private RewardListPanel? m_achieveRewardListPanel;
    private IReadOnlyList<MatchInfo> m_achieveRewards = [];
    private CPvPInfo? m_pvpInfo;
    private bool m_showsAll;

    /// <summary>The player's own record has arrived.</summary>
    public bool isMyInfo => m_pvpInfo is not null;

    protected abstract Timebase.Charger? TicketCharger { get; }

    /// <summary>Why the arena is still closed; none when it is open.</summary>
    protected abstract string? LockedGuide { get; }

    protected abstract EPVP_TYPE GetPvPType();

    protected abstract MatchInfo? GetRankingRewardInfo(CPvPInfo info);

    protected abstract MatchInfo? GetParticipationRewardInfo(CPvPInfo info);

    protected abstract IReadOnlyList<PvPInfo> GetSeasonRankingRewards();

    protected abstract IReadOnlyList<MatchInfo> GetParticipationRewards();

    protected override uint GetToken() => PlayerManager.LocalPlayer?.PvPPoints ?? 0;

    public override void SetStage(Stage? stage)
    {
        base.SetStage(stage);
        var leagues = GetSeasonRankingRewards();
        (m_seasonRankingRewards, m_participationRewards) = (leagues, GetParticipationRewards());
        m_achieveRewards = [.. leagues.Where(static league => league.AchieveReward is not null)];
        m_chargingInfo.OrNull()?.SetCharget(TicketCharger);
    }

    public override void OpenSubPanels()
    {
        if (LockedGuide is { } textId)
            DialogManager.Open<GuideDialog>("COMMON_GUIDE_DIALOG")?.SetMessage(textId).AddCloseCallback(OnBack);
        base.OpenSubPanels();
    }

    public override void OnOpenTokenShop() => TokenShopDialog.Open(EPOINT_TYPE.PVP_POINTS);

    public void OnToggleAchiveRewards() => ShowRewards(m_achieveRewardListPanel, m_achieveRewards);

    public void OnToggleTotalRanking() => Choose(showsAll: true);

    public void OnToggleLeagueRanking() => Choose(showsAll: false);

    private void Choose(bool showsAll)
    {
        if (!IsSwitchedOn)
            return;
        m_showsAll = showsAll;
        RequestRankingList();
    }

    protected override void OnStart()
    {
        if (m_stage is null)
            SetStage(StageTable.Instance.GetFirstStage("PVP_" + GetPvPType(), ""));
        ShowRecord(PlayerManager.LocalPlayer?.GetPvPInfo(GetPvPType()) ?? new CPvPInfo());
        base.OnStart();
    }

    protected override void RequestRankingInfo() => HttpNetworkManager.Instance?.ReqPvpInfo((byte)GetPvPType(), OnLocalPlayerRecord);

    private void OnLocalPlayerRecord(IRecv response)
    {
        TellFailure(response);
        if (!this.Alive() || response is not SPvpInfoRecv { isSuccess: true, PvpInfo: { } info } answer)
            return;
        m_pvpInfo = info;
        ShowRecord(info);
        if (answer.Rewarded != 0)
            DialogManager.Notice("YOU_HAVE_BEEN_SEASON_REWARDED");
        RequestRankingList();
    }

    private void ShowRecord(CPvPInfo info)
    {
        m_localRankInfo.OrNull()?.SetInfo(info);
        SetExpectedRewardInfo(GetRankingRewardInfo(info), GetParticipationRewardInfo(info));
    }

    /// <summary>The league's list has to wait for the player's record.</summary>
    private void RequestRankingList()
    {
        if (m_showsAll)
            HttpNetworkManager.Instance?.ReqPvpRank((byte)GetPvPType(), OnRankingList);
        else if (m_pvpInfo is { } info)
            HttpNetworkManager.Instance?.ReqPvpLeagueRank((byte)GetPvPType(), (byte)info.ranking.league, OnRankingList);
    }

    private void OnRankingList(IRecv response)
    {
        TellFailure(response);
        if (this.Alive() && response is SRankRecv { isSuccess: true } answer)
            UpdateRankerList(0, answer.RankerList);
    }

    private static void TellFailure(IRecv response)
    {
        if (!response.isSuccess)
            DialogManager.Notice("PVP_NO_RANKING");
    }
}
