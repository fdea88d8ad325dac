using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.Network;

namespace OVMod.UI;

/// <summary>The campaign: the stages of one episode, and the ways to its neighbours.</summary>
public partial class AdventureMapDialog : Dialog
{
    /// <summary>An episode as the screen lists it.</summary>
    public sealed class Episode
    {
        public int m_index;
        public string m_name = "";
        public Engine.Templates.NodeTemplate? m_planetPrefab;
    }

    private Label? m_labelEpisode, m_labelDesc;
    private Node? m_stageSample;
    private Button? m_buttonPrev, m_buttonNext;
    private readonly List<Node> m_stages = [];
    private List<Data.Episode> m_episodes = [];
    private int m_episode;

    protected override void OnCreate()
    {
        base.OnCreate();
        m_stageSample.OrNull()?.SetActive(false);
        for (var each = EpisodeTable.Instance.GetFirstEpisode(); each is not null; each = each.Next)
            m_episodes.Add(each);
        if (PlayRecordManager.IsInitialized || HttpNetworkManager.Instance?.ReqPvERecord(_ => ShowNext()) != true)
            ShowNext();
    }

    /// <summary>The episode in which the player has to go on.</summary>
    private void ShowNext()
    {
        if (IsDestroyed)
            return;
        var next = StageTable.Instance.GetStageList("PVE").Find(static stage => !PlayRecordManager.IsCompleted(stage) && PlayRecordManager.IsPlayable(stage));
        Show(Math.Max(0, m_episodes.FindIndex(each => each.Id == next?.Episode)), next?.Diff ?? 0);
    }

    private int m_diff;

    public void OnPrevEpisode() => Show(m_episode - 1, m_diff);

    public void OnNextEpisode() => Show(m_episode + 1, m_diff);

    private void Show(int episode, int diff)
    {
        if ((uint)episode >= (uint)m_episodes.Count || !m_stageSample.Alive())
            return;
        (m_episode, m_diff) = (episode, diff);
        if (m_labelEpisode.Alive())
            m_labelEpisode.Text = m_episodes[episode].Title;
        if (m_labelDesc.Alive())
            m_labelDesc.Text = m_episodes[episode].Desc;
        if (m_buttonPrev.Alive())
            m_buttonPrev.Enabled = episode > 0;
        if (m_buttonNext.Alive())
            m_buttonNext.Enabled = episode < m_episodes.Count - 1;
        foreach (var old in m_stages)
            old.Destroy();
        m_stages.Clear();
        foreach (var stage in StageTable.Instance.GetStageList("PVE", m_episodes[episode].Id, diff))
        {
            var row = m_stageSample.Clone(m_stageSample.Parent, "Stage" + stage.Index);
            row.SetActive(true);
            row.Get<StageInfo>()?.SetInfo(stage);
            m_stages.Add(row);
        }
    }
}
