/*
 * Shows the diary pages of one episode at a time, with a tab for each episode. SetEpisode is the
 * single way to change the episode: OnStart calls it with a starting choice and OnSelectedFilter
 * with the chosen tab's name. It then refreshes the list, and updateList picks the pages whose
 * first parameter is a stage of that episode.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The diary: the player's pages of one episode. Pages with a claimable reward come first.</summary>
public class StoryListDialog : AchievementsDialog
{
    public sealed class EpisodeFilter
    {
        public string m_name = "";
        public Toggle? m_toggleButton;
    }

    private const string Diary = "DIARY";

    private EpisodeFilter[] m_episodeFilter = [];

    /// <summary>Shown when the list is empty.</summary>
    private Label? m_labelComment;
    private EpisodeFilter? m_curEpisode;

    public void SetEpisode(string episode)
    {
        // A name without a tab leaves the present episode and list as they are.
        if (Array.Find(m_episodeFilter, filter => filter.m_name == episode) is not { } chosen)
            return;
        // Set before the toggle, so that OnSelectedFilter sees the same name and does not choose
        // the episode again.
        m_curEpisode = chosen;
        chosen.m_toggleButton.OrNull()?.Set(true, quietly: true);
        UpdateList();
    }

    /// <summary>Shows an episode. Its tab has the same name.</summary>
    public void OnSelectedFilter()
    {
        if (Toggle.Current is { Value: true } tab && tab.Node.Name != m_curEpisode?.m_name)
            SetEpisode(tab.Node.Name);
    }

    protected override void updateList()
    {
        var pages = AchievementManager.Counters?.GetAchievementList(Diary).FindAll(page => EpisodeOf(page) == m_curEpisode?.m_name) ?? [];
        m_achievementsList.AddRange(Sorted(pages.Where(page => page.IsCompletion)));
        m_achievementsList.AddRange(Sorted(pages.Where(page => page.IsRewarded)));
        m_focusedInfo.Reveal(m_achievementsList.Count > 0);
        m_labelComment.Reveal(m_achievementsList.Count == 0);
        Focus(m_achievementsList.FirstOrDefault());
    }

    protected override void OnStart()
    {
        base.OnStart();
        // Opens at the episode of a completed page, else at that of the first PVE stage.
        SetEpisode(EpisodeOf(AchievementManager.Counters?.GetCompletedAchievement(Diary)) ?? StageTable.Instance.GetFirstStage("PVE", "")?.Episode ?? "");
        IgawrksManager.Retention("war_log_open");
    }

    /// <summary>
    /// Null without a page, without parameters or when the stage is not in the table.
    /// </summary>
    private static string? EpisodeOf(Ach.Achievement? page) =>
        page?.Reference?.Parameter is [var stage, ..] ? StageTable.Instance.Find(stage)?.Episode : null;
}
