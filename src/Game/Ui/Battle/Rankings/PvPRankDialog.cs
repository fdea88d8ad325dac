/*
 * Shows the player's arena record, the rewards it promises and a list of rankers. OnStart first
 * draws the record held locally; RequestRankingInfo fetches the server's, and OnLocalPlayerRecord
 * stores it, redraws and asks for the list. The league list needs that stored record, while the
 * total ranking does not. Subclasses supply the arena type, the tickets and the reward tables.
 */
using HttpRecvData;
using OVMod.Data;

namespace OVMod.UI;

/// <summary>The ranking of one of the two arenas.</summary>
public abstract class PvPRankDialog : RankDialog
{
    private PvPRankerInfo? m_localRankInfo;
    private RewardListPanel? m_achieveRewardListPanel;
    private IReadOnlyList<MatchInfo> m_achieveRewards = [];
    /// <summary>
    /// Stays null until the server answers; the local record drawn in OnStart is not stored here.
    /// </summary>
    private CPvPInfo? m_pvpInfo;
    private bool m_showsAll;

    /// <summary>True when the player's own record has arrived.</summary>
    public bool isMyInfo => m_pvpInfo is not null;

    protected abstract Timebase.Charger? TicketCharger { get; }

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
        // Leagues without an achievement reward are left out, so this list can be shorter than the
        // season rewards.
        m_achieveRewards = [.. leagues.Where(static league => league.AchieveReward is not null)];
        m_chargingInfo.OrNull()?.SetCharget(TicketCharger);
    }

    public override void OnOpenTokenShop() => TokenShopDialog.Open(EPOINT_TYPE.PVP_POINTS);

    public void OnToggleAchiveRewards() => ShowRewards(m_achieveRewardListPanel, m_achieveRewards);

    public void OnToggleTotalRanking() => Choose(showsAll: true);

    public void OnToggleLeagueRanking() => Choose(showsAll: false);

    private void Choose(bool showsAll)
    {
        // While IsSwitchedOn is false, the call changes neither the chosen list nor sends a
        // request.
        if (!IsSwitchedOn)
            return;
        m_showsAll = showsAll;
        RequestRankingList();
    }

    protected override void OnStart()
    {
        // A stage set before the start is kept; otherwise the first stage of this arena's category
        // is used.
        if (m_stage is null)
            SetStage(StageTable.Instance.GetFirstStage("PVP_" + GetPvPType(), ""));
        // Fills the panel before the server answers, with an empty record if the player has none.
        ShowRecord(PlayerManager.LocalPlayer?.GetPvPInfo(GetPvPType()) ?? new CPvPInfo());
        base.OnStart();
    }

    protected override void RequestRankingInfo() =>
        ServerCall.Load<SPvpInfoRecv>((http, answer) => http.ReqPvpInfo((byte)GetPvPType(), answer), OnLocalPlayerRecord, OnFailed, refusalText: null);

    private void OnLocalPlayerRecord(SPvpInfoRecv answer)
    {
        // The answer can arrive after the dialog is gone, or without a record; then no list is
        // requested from here.
        if (!this.Alive() || answer.PvpInfo is not { } info)
            return;
        m_pvpInfo = info;
        ShowRecord(info);
        // A season reward was granted with this answer, so the mail list is reloaded along with
        // the notice.
        if (answer.Rewarded != 0)
        {
            DialogManager.Notice("YOU_HAVE_BEEN_SEASON_REWARDED");
            MailSystem.Instance?.UpdateMailList(null);
        }
        RequestRankingList();
    }

    private void ShowRecord(CPvPInfo info)
    {
        m_localRankInfo.OrNull()?.SetInfo(info);
        SetExpectedRewardInfo(GetRankingRewardInfo(info), GetParticipationRewardInfo(info));
    }

    /// <summary>
    /// Requests the list of the player's league. Until the player's own record has arrived it does nothing; the arrival
    /// calls it again.
    /// </summary>
    private void RequestRankingList()
    {
        var type = (byte)GetPvPType();
        // The total ranking is requested by arena type alone; the league request also needs the
        // league number from the player's record.
        if (m_showsAll)
            ServerCall.Load<SRankRecv>((http, answer) => http.ReqPvpRank(type, answer), OnRankingList, OnFailed, refusalText: null);
        else if (m_pvpInfo is { } info)
            ServerCall.Load<SRankRecv>((http, answer) => http.ReqPvpLeagueRank(type, (byte)info.ranking.league, answer), OnRankingList, OnFailed, refusalText: null);
    }

    private void OnRankingList(SRankRecv answer)
    {
        if (this.Alive())
            UpdateRankerList(0, answer.RankerList);
    }

    private void OnFailed() => m_rankerListPanel.OrNull()?.ShowFailure();
}
