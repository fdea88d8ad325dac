using HttpRecvData;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A stage of the campaign is won: stars, what the units have learnt, rewards, and the way to the next stage.</summary>
public class AdvenureResultDialog : PlayResultDialog
{
    private const float BetweenStars = 0.3f, BetweenRewards = 0.2f;

    private Node[] m_gradeArray = [];
    private Label? m_labelGamePoints, m_labelNextStage;
    /// <summary>Say what a booster has doubled.</summary>
    private Node? m_doubleGamePoints, m_doubleItems;
    private Node[] m_doubleExpArray = [];
    private AudioClip? m_starSound, m_rewardSound;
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
        foreach (var later in (Node?[])[.. m_gradeArray, .. m_doubleExpArray, m_doubleGamePoints, m_doubleItems, m_rewardSample])
            later?.SetActive(false);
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
        var next = Data.StageTable.Instance.NextStage(m_stage);
        m_buttonNext.OrNull()?.Enabled = next is not null;
        m_labelNextStage.OrNull()?.Text = next?.MissionTitle ?? "";
        Run(Reveal());
    }

    private IEnumerator<Wait> Reveal()
    {
        yield return Wait.Seconds(0.3f);
        var stars = m_playScene.Alive() ? (int)m_playScene.PlayGrade + 1 : 1;
        for (var i = 0; i < stars && i < m_gradeArray.Length; i++)
        {
            Drop(m_gradeArray[i], m_starSound);
            yield return Wait.Seconds(BetweenStars);
        }
        foreach (var bar in m_characterExpInfo)
            bar.StartProgressing();
        if (m_resultResponse.DoubleGamePoint)
            Drop(m_doubleGamePoints);
        if (m_resultResponse.DoubleItem && m_resultResponse.Reward.AddItemInfo is { Count: > 0 })
            Drop(m_doubleItems);
        foreach (var mark in m_resultResponse.DoubleExp ? m_doubleExpArray : [])
            Drop(mark);
        if (!m_rewardSample.Alive())
            yield break;
        var places = m_rewardPlaces;
        foreach (var (id, count) in Rewards())
        {
            if (--places < 0)
                yield break;
            var cell = m_rewardSample.Clone(m_rewardSample.Parent);
            cell.Get<ArticleInfo>()?.SetArticle(id, count);
            Drop(cell, m_rewardSound);
            yield return Wait.Seconds(BetweenRewards);
        }
    }

    private static void Drop(Node? node, AudioClip? sound = null)
    {
        if (node is null)
            return;
        if (sound is not null)
            Audio.Manager.Instance?.PlayUISfx(sound);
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
