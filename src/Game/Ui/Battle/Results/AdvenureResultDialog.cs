using HttpRecvData;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A stage of the campaign is won: stars, what the units have learnt, rewards, and the way to the next stage.</summary>
public partial class AdvenureResultDialog : PlayResultDialog
{
    private const float BetweenStars = 0.3f, BetweenRewards = 0.2f;

    private Node[] m_gradeArray = [];
    private Label? m_labelGamePoints;
    private CharInstanceInfo[] m_characterInfo = [];
    private ProgressiveExp[] m_characterExpInfo = [];
    private Node? m_rewardSample;
    private int m_rewardPlaces = 5;
    private Button? m_buttonRetry, m_buttonNext;
    private SPveEndRecv m_resultResponse;
    private bool m_isNextStage;

    public void SetResultInfo(Scene.Play playScene, SPveEndRecv resultResponse)
    {
        m_resultResponse = resultResponse;
        SetResultInfo(playScene);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var star in m_gradeArray)
            star.SetActive(false);
        m_rewardSample.OrNull()?.SetActive(false);
    }

    protected override void UpdateInfo()
    {
        base.UpdateInfo();
        if (m_labelGamePoints.Alive())
            m_labelGamePoints.Text = Utils.Format("{0:n0}", m_resultResponse.Reward.AddPointInfo?.GetValueOrDefault((uint)EPOINT_TYPE.GAME_POINTS) ?? 0);
        var card = 0;
        foreach (var member in PlayerManager.LocalPlayer?.PreparedTeam?.GetList() ?? [])
            if (!member.IsNoLevel && card < m_characterInfo.Length)
            {
                m_characterInfo[card].SetCharacter(member);
                m_characterExpInfo[card++].SetCharacter(member);
            }
        for (; card < m_characterInfo.Length; card++)
            m_characterInfo[card].Node.SetActive(false);
        if (m_buttonNext.Alive())
            m_buttonNext.Enabled = Data.StageTable.Instance.NextStage(m_stage) is not null;
        Run(Reveal());
    }

    private IEnumerator<Wait> Reveal()
    {
        yield return Wait.Seconds(0.3f);
        var stars = m_playScene.Alive() ? (int)m_playScene.PlayGrade + 1 : 1;
        for (var i = 0; i < stars && i < m_gradeArray.Length; i++)
        {
            Drop(m_gradeArray[i]);
            yield return Wait.Seconds(BetweenStars);
        }
        foreach (var bar in m_characterExpInfo)
            bar.StartProgressing();
        if (!m_rewardSample.Alive())
            yield break;
        var places = m_rewardPlaces;
        foreach (var (id, count) in Rewards())
        {
            if (--places < 0)
                yield break;
            var cell = m_rewardSample.Clone(m_rewardSample.Parent);
            cell.Get<ArticleInfo>()?.SetArticle(id, count);
            Drop(cell);
            yield return Wait.Seconds(BetweenRewards);
        }
    }

    private static void Drop(Node node)
    {
        node.SetActive(true);
        node.Scale = new Vector3(2);
        OVTransform.ScaleTo(node, Vector3.One, 0.25f, "easeOutBack");
    }

    /// <summary>Units first, then things, then other money.</summary>
    private List<(string Id, uint Count)> Rewards()
    {
        var reward = m_resultResponse.Reward;
        var list = new List<(string, uint)>();
        foreach (var unit in reward.SetUnitInfo ?? [])
            list.Add((unit.UnitInfo.UnitRefId, 1));
        foreach (var (item, count) in reward.AddItemInfo ?? [])
            list.Add((item, (uint)count));
        foreach (var (type, count) in reward.AddPointInfo ?? [])
            if (type != (uint)EPOINT_TYPE.GAME_POINTS)
                list.Add((((EPOINT_TYPE)type).ToString(), (uint)count));
        return list;
    }

    public void OnSelectedNextStage()
    {
        m_isNextStage = true;
        Close();
    }

    /// <summary>After the lessons there is only one way.</summary>
    public void SetTutorialSuccessActiveButton()
    {
        if (m_buttonNext.Alive())
            m_buttonNext.Enabled = false;
        if (m_buttonRetry.Alive())
            m_buttonRetry.Enabled = false;
    }

    protected override void OnClosed()
    {
        if (m_isNextStage)
        {
            m_userChoice = UserChoice.None;
            Bus.Send(Message.NEXT_LEVEL);
        }
        base.OnClosed();
    }
}
