/*
 * Lists the badge rewards of one episode at one difficulty and lets the player step to the
 * neighbouring episodes. SetFilter stores the choice, sets the labels and arrows, and refreshes
 * the list if asked; the arrows come back to it through Step. The inherited UpdateList is relied
 * on to reach updateList, which fills m_achievementsList.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The rewards for the badges of an episode at one difficulty.</summary>
public class PvEAchievementsDialog : AchievementsDialog
{
    private static readonly string[] s_difficulties = ["NORMAL", "HARD", "HELL"];

    private AdventureMapDialog.Episode[] m_episodeTable = [];
    private Button? m_buttonPrevEpisode, m_buttonNextEpisode;
    private Label? m_episodeLabel, m_diffLabel;
    private string m_episode = "";
    private int m_diff;
    private AdventureMapDialog.Episode? m_curEpisodeInfo;

    /// <summary>
    /// The difficulty indexes s_difficulties, so it must be 0 to 2. OnStart builds the list itself,
    /// so a caller that sets the filter earlier can pass false for updateNow.
    /// </summary>
    public void SetFilter(string episode, int diff, bool updateNow)
    {
        (m_episode, m_diff) = (episode, diff);
        m_curEpisodeInfo = Array.Find(m_episodeTable, info => info.m_name == episode);
        m_buttonPrevEpisode.Reveal(Neighbour(-1) is not null);
        m_buttonNextEpisode.Reveal(Neighbour(1) is not null);
        m_episodeLabel.Print(TextTable.Localization(episode));
        m_diffLabel.Print(TextTable.Localization(s_difficulties[diff]));
        if (updateNow)
            UpdateList();
    }

    public void OnPrevEpisode() => Step(-1);

    public void OnNextEpisode() => Step(1);

    protected override void updateList()
    {
        var rows = AchievementTable.Instance.GetBadgeList(m_episode, m_diff);
        var own = AchievementManager.Counters?.GetAchievementList(rows) ?? [];
        // Unclaimed achievements come first, then table rows the player has no record of, then
        // those already rewarded.
        m_achievementsList.AddRange(Sorted(own.Where(each => !each.IsRewarded)));
        m_achievementsList.AddRange(rows.Where(row => !own.Exists(each => each.Id == row.Id)).OrderBy(row => row.Align));
        m_achievementsList.AddRange(Sorted(own.Where(each => each.IsRewarded)));
    }

    protected override void OnStart()
    {
        base.OnStart();
        UpdateList();
    }

    /// <summary>
    /// Null past either end of the table, which hides the arrow in SetFilter and makes Step do
    /// nothing.
    /// </summary>
    private AdventureMapDialog.Episode? Neighbour(int step) => m_curEpisodeInfo is { } current ? m_episodeTable.ElementAtOrDefault(current.m_index + step) : null;

    private void Step(int step)
    {
        if (Neighbour(step) is { } episode)
            SetFilter(episode.m_name, m_diff, true);
    }
}
