using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Base of the ranking screens, with the list of players, the rewards, and a button to the mode's deck.</summary>
public abstract class RankDialog : Dialog
{
    protected RankerListPanel? m_rankerListPanel;

    /// <summary>The two tabs.</summary>
    protected Node? m_infoPanel, m_rewardPanel;
    protected RewardListPanel? m_weeklyRankingRewardListPanel, m_seasonRankingRewardListPanel, m_participationRewardListPanel;
    protected Charger? m_chargingInfo;
    protected Node? m_validRewardGroup, m_invalidRewardGroup;
    protected ArticleInfo[] m_expectedRankReward = [], m_expectedParticipationReward = [];
    protected Label? m_tokenLabel;
    [Names("dialog")]
    protected string m_leagueDialogName = "";
    protected Stage? m_stage;
    protected IReadOnlyList<MatchInfo> m_weeklyRankingRewards = [], m_seasonRankingRewards = [], m_participationRewards = [];

    private RewardListPanel? m_shownRewards;

    /// <summary>True when the toggle that was used is on now. Toggles also call their method when they are switched off.</summary>
    protected static bool IsSwitchedOn => Toggle.Current is not { Value: false };

    /// <summary>The id of a text that says why the mode is locked; null when it is open.</summary>
    protected abstract string? LockedGuide { get; }

    public virtual void SetStage(Stage? stage) => m_stage = stage;

    public override void OpenSubPanels()
    {
        if (LockedGuide is { } textId)
            DialogManager.Open<GuideDialog>("COMMON_GUIDE_DIALOG")?.SetMessage(textId).AddCloseCallback(OnBack);
        base.OpenSubPanels();
    }

    public void UpdateRankerList(uint league, List<CRanker>? rankerList)
    {
        m_rankerListPanel.OrNull()?.UpdateRankerList(league, rankerList);
        OpenSubPanels();
    }

    /// <summary>Shows the rewards that the player can expect at the end of the season.</summary>
    public void SetExpectedRewardInfo(MatchInfo? rankRewardInfo, MatchInfo? participationRewardInfo)
    {
        m_validRewardGroup.Reveal(rankRewardInfo is not null);
        m_invalidRewardGroup.Reveal(rankRewardInfo is null);
        RewardListElement.ShowRewards(m_expectedRankReward, rankRewardInfo?.SeasonRewardList ?? []);
        RewardListElement.ShowRewards(m_expectedParticipationReward, participationRewardInfo?.SeasonRewardList ?? []);
    }

    // ---------- buttons ----------

    public void OnReadyToMatch()
    {
        if (m_stage is { } stage)
            DialogManager.Open<DeckDialog>($"DECK_{stage.Category}_DIALOG")?.SetStageInfo(stage);
    }

    public void OnToggleInfo() => ShowTab(m_infoPanel, m_rewardPanel);

    public void OnToggleReward() => ShowTab(m_rewardPanel, m_infoPanel);

    public void OnToggleSeasonRankingRewards() => ShowRewards(m_seasonRankingRewardListPanel, m_seasonRankingRewards);

    public void OnToggleWeeklyRankingRewards() => ShowRewards(m_weeklyRankingRewardListPanel, m_weeklyRankingRewards);

    public void OnToggleParticipationRewards() => ShowRewards(m_participationRewardListPanel, m_participationRewards);

    public abstract void OnOpenTokenShop();

    public void OnLeagueInfo()
    {
        if (m_leagueDialogName.Length > 0)
            DialogManager.Open(m_leagueDialogName);
    }

    private static void ShowTab(Node? shown, Node? hidden)
    {
        if (!IsSwitchedOn)
            return;
        shown.Reveal(true);
        hidden.Reveal(false);
    }

    /// <summary>Shows one list of rewards and hides the others.</summary>
    protected void ShowRewards(RewardListPanel? panel, IReadOnlyList<MatchInfo> rewards)
    {
        if (!IsSwitchedOn || !panel.Alive())
            return;
        m_shownRewards.Reveal(false);
        m_shownRewards = panel;
        panel.Node.SetActive(true);
        panel.SetRewardArray([.. rewards]);
    }

    // ---------- steps that modes override ----------

    protected abstract void RequestRankingInfo();

    protected abstract uint GetToken();

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.UPDATE_ASSETS, UpdateToken);
    }

    protected override void OnStart()
    {
        base.OnStart();
        RequestRankingInfo();
        UpdateToken();
    }

    private void UpdateToken() => m_tokenLabel.PrintNumber(GetToken());
}
