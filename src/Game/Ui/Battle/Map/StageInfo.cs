using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Shows a stage's objective and the player's best result.</summary>
public class StageInfo : Component
{
    private Label? m_title, m_mission, m_desc, m_labelEmphasis;
    private Node? m_validObject;
    private DeckRewardListPanel? m_rewardListPanel;
    private Node[] m_playGrade = [];
    private Stage? m_stage;
    private Action<Stage?>? m_selectedHandler;

    /// <summary>
    /// The possible rewards of a stage. The smallest group comes first, because it is what distinguishes the stage. Within a
    /// group, higher grades come first.
    /// </summary>
    public static List<Article> GetRewardList(Stage stage) =>
    [
        .. stage.Reward.Select(static group => StageRewardTable.Instance.GetRewardList([group]))
            .OrderBy(static articles => articles.Count)
            .SelectMany(static articles => articles.OrderByDescending(static article => article.Item?.Grade ?? uint.MaxValue))
            .DistinctBy(static article => article.Id),
    ];

    public void SetInfo(Stage? stage)
    {
        m_stage = stage;
        if (stage is null)
            return;
        m_title.Print(stage.Title);
        m_mission.Print(stage.MissionTitle);
        m_desc.Print(stage.Desc ?? stage.MissionDesc);
        m_rewardListPanel.OrNull()?.SetRewards(GetRewardList(stage));
        var badges = PlayRecordManager.FindRecord(stage)?.Badge ?? 0;
        for (var i = 0; i < m_playGrade.Length; i++)
            m_playGrade[i].SetActive(i < badges);
        m_labelEmphasis.Reveal(stage.Emphasis.Length > 0);
        m_labelEmphasis.Print(stage.Emphasis.Length > 0 ? TextTable.Localization("CAMPAIGN_" + stage.Emphasis) : "");
    }

    public void SetSelectHandler(Action<Stage?>? handler) => m_selectedHandler = handler;

    public void Open(bool open) => m_validObject.Reveal(open);

    public void OnSelected() => m_selectedHandler?.Invoke(m_stage);
}
