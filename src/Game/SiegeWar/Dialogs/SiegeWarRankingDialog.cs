/*
 * Shows the player's own rank and score for three periods, plus one panel that is either a ranking
 * list or a reward list. The tab handlers go through UpdateRank or UpdateReward, and Show switches
 * the panels and records the choice in m_wanted. Server answers arrive later through callbacks,
 * which compare their period with m_wanted before touching the list. A new day reloads the
 * player's own figures and the open ranking.
 */
using System.Globalization;
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI.SiegeWar;

/// <summary>The rankings by honours of today, this week and all time, and their rewards.</summary>
public sealed class SiegeWarRankingDialog : Dialog
{
    private Label? m_rankDay, m_rankWeek, m_rankAll, m_scoreDay, m_scoreWeek, m_scoreAll;
    private RankerListPanel? m_rankingPanel;
    private SiegeWarRankRewardListPanel? m_rewardPanel;

    /// <summary>The ranking whose tab is on; null while rewards are shown.</summary>
    private EPOINT_RANK_TYPE? m_wanted;

    public void OnRankDay() => UpdateRank(EPOINT_RANK_TYPE.DAILY_SGW_POINT_RANK);

    public void OnRankWeek() => UpdateRank(EPOINT_RANK_TYPE.WEEKLY_SGW_POINT_RANK);

    public void OnRankAll() => UpdateRank(EPOINT_RANK_TYPE.SGW_POINT_RANK);

    public void OnRewardDay() => UpdateReward(EPOINT_RANK_TYPE.DAILY_SGW_POINT_RANK);

    public void OnRewardWeek() => UpdateReward(EPOINT_RANK_TYPE.WEEKLY_SGW_POINT_RANK);

    protected override void OnStart()
    {
        base.OnStart();
        Bus.ListenFor(this, Message.SYSTEM_NEW_DAY, () => ServerCall.Quietly(OnNewDay));
        FetchOwn();
    }

    private void OnNewDay()
    {
        FetchOwn();
        // While rewards are shown m_wanted is null, so no list is requested.
        if (m_wanted is { } ranking)
            Fetch(ranking);
    }

    private void FetchOwn() => SiegeWarSystem.Instance?.SiegeWarRankReward(ranks =>
    {
        // One answer carries the entries of all three periods; each call picks its own by type.
        ShowOwn(ranks, EPOINT_RANK_TYPE.DAILY_SGW_POINT_RANK, m_rankDay, m_scoreDay);
        ShowOwn(ranks, EPOINT_RANK_TYPE.WEEKLY_SGW_POINT_RANK, m_rankWeek, m_scoreWeek);
        ShowOwn(ranks, EPOINT_RANK_TYPE.SGW_POINT_RANK, m_rankAll, m_scoreAll);
    });

    private static void ShowOwn(List<SGW_RANK_INFO>? ranks, EPOINT_RANK_TYPE type, Label? rankLabel, Label? scoreLabel)
    {
        if (ranks is null)
        {
            rankLabel.Print("");
            return;
        }
        var own = ranks.Find(rank => rank.Type == (byte)type);
        // Rank 0 means unranked and prints the localized text instead of a number; rank 5 prints
        // "5" followed by the localized tag.
        rankLabel.Print(own.Rank == 0 ? TextTable.Localization("SIEGEWAR_RANK_NOT") : Utils.Format("{0}{1}", own.Rank, TextTable.Localization("RANKING_TAG")));
        scoreLabel.PrintNumber(own.Score);
    }

    private void UpdateRank(EPOINT_RANK_TYPE type)
    {
        // Goes on only for a toggle that is on, so a call from one being switched off cannot
        // change the panels.
        if (Toggle.Current is not { Value: true })
            return;
        // Show must run before Fetch, because the answer is dropped unless m_wanted already equals
        // the requested type.
        Show(type);
        Fetch(type);
    }

    /// <summary>Loads the ranking of a period. A late answer for another period is ignored, and after a failure the old list is hidden.</summary>
    private void Fetch(EPOINT_RANK_TYPE type) => SiegeWarSystem.Instance?.SiegeWarRankList(type, lines =>
    {
        if (this.Alive() && m_wanted == type)
            m_rankingPanel.OrNull()?.UpdateRankerList(0, lines?.ConvertAll(line => new CRanker
            {
                uid = line.UserIdx.ToString(CultureInfo.InvariantCulture),
                name = line.szName,
                icon = line.szIcon,
                ranking = new CRanking { rank = line.Rank, score = line.Score },
            }));
    }, () => m_rankingPanel.Reveal(m_wanted is not null && m_wanted != type));

    private void UpdateReward(EPOINT_RANK_TYPE type)
    {
        if (Toggle.Current is not { Value: true })
            return;
        // Null also makes ranking answers still under way fail the check in Fetch, so they cannot
        // replace the rewards.
        Show(null);
        // Rewards come from a local table keyed by the ranking type, so no server call is needed.
        m_rewardPanel.OrNull()?.SetRewardList(SiegewarRankingRewardTable.Instance.GetList((uint)type));
    }

    private void Show(EPOINT_RANK_TYPE? ranking)
    {
        m_wanted = ranking;
        m_rankingPanel.Reveal(ranking is not null);
        m_rewardPanel.Reveal(ranking is null);
    }
}
