using HttpRecvData;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The result of a won campaign battle: grade, experience, rewards, and a button to the next stage.</summary>
public class AdvenureResultDialog : PlayResultDialog
{
    private const float BetweenStars = 0.3f, BetweenPanels = 0.2f, RewardDelay = 2;

    private Node[] m_gradeArray = [];
    private Label? m_labelGamePoints, m_labelNextStage;

    /// <summary>Takes the place of the next stage's button after the last stage, and leads to the lobby.</summary>
    private Node? m_lastStageButton;

    /// <summary>Says which lesson comes before the next stage.</summary>
    private Label? m_labelLesson;

    /// <summary>Says how quick a battle must be for all stars, when this one was not.</summary>
    private Label? m_labelLimit;
    /// <summary>Marks on the rewards that a booster has doubled.</summary>
    private Node? m_doubleGamePoints;
    private Node[] m_doubleExpArray = [], m_doubleItems = [];
    private AudioClip? m_starSound;
    private CharInstanceInfo[] m_characterInfo = [];
    private ProgressiveExp[] m_characterExpInfo = [];
    private PlayRewardPanel? m_rewardPanel;
    /// <summary>Opened one after another: the first panel before the stars appear, the others after them.</summary>
    private Panel[] m_subPanels = [];
    /// <summary>The grade shown when no battle scene is bound.</summary>
    private int m_clearGrade;
    private Button? m_buttonRetry, m_buttonNext;
    private SPveEndRecv m_resultResponse = new();
    private bool m_isNextStage;

    public void SetResultInfo(Scene.Play? playScene, SPveEndRecv resultResponse)
    {
        m_resultResponse = resultResponse;
        SetResultInfo(playScene);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var later in (Node?[])[.. m_gradeArray, .. m_doubleExpArray, .. m_doubleItems, m_doubleGamePoints])
            later?.SetActive(false);
        foreach (var panel in m_subPanels)
            panel.Get<UiPanel>()?.Alpha = 0;
    }

    protected override void UpdateInfo()
    {
        base.UpdateInfo();
        // The coins are removed from the list, because they have their own label.
        var rewards = m_resultResponse.Reward with { AddPointInfo = new(m_resultResponse.Reward.AddPointInfo ?? []) };
        rewards.AddPointInfo.Remove((uint)EPOINT_TYPE.GAME_POINTS, out var coins);
        m_labelGamePoints.PrintNumber(coins);
        m_rewardPanel.OrNull()?.SetResultInfo(rewards, RewardDelay);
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
        m_buttonNext.Reveal(next is not null);
        m_lastStageButton.Reveal(m_stage is not null && next is null);
        m_labelNextStage.Print(next?.Diff == m_stage?.Diff ? next?.MissionTitle : next?.Title);
        m_labelLesson.Print(next is not null && SubSystem.TutorialManager.Instance?.FindAvailable("Lobby") is { } lesson
            ? TextTable.Format("LESSON_FIRST", TextTable.Localization(lesson.Id + "_SUBJECT")) : "");
        m_labelLimit.Print(Stars < m_gradeArray.Length && m_stage is { HTime: > 0 } stage ? TextTable.Format("BATTLE_STAR_LIMIT", (int)stage.HTime / 60, (int)stage.HTime % 60) : "");
        Run(Reveal());
    }

    private int Stars => (m_playScene.Alive() ? (int)m_playScene.PlayGrade : m_clearGrade) + 1;

    private IEnumerator<Wait> Reveal()
    {
        yield return Wait.Seconds(0.1f);
        foreach (var panel in m_subPanels.Take(1))
        {
            panel.Open();
            yield return Wait.Seconds(BetweenPanels);
        }
        for (var i = 0; i < Stars && i < m_gradeArray.Length; i++)
        {
            Drop(m_gradeArray[i], m_starSound);
            yield return Wait.Seconds(BetweenStars);
        }
        foreach (var panel in m_subPanels.Skip(1))
        {
            panel.Open();
            yield return Wait.Seconds(BetweenPanels);
        }
        foreach (var bar in m_characterExpInfo)
            bar.StartProgressing();
        if (m_resultResponse.DoubleGamePoint)
            Drop(m_doubleGamePoints);
        foreach (var mark in m_resultResponse.DoubleExp ? m_doubleExpArray : [])
            Drop(mark);
        if (!m_resultResponse.DoubleItem)
            yield break;
        // In the list of rewards the items come after the units.
        var reward = m_resultResponse.Reward;
        foreach (var mark in m_doubleItems.Skip(reward.SetUnitInfo?.Count ?? 0).Take(reward.AddItemInfo?.Count(static item => item.Value > 0) ?? 0))
            Drop(mark);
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

    public void OnSelectedNextStage()
    {
        m_isNextStage = true;
        Close();
    }

    /// <summary>Hides the buttons that would lead out of the tutorial.</summary>
    public void SetTutorialSuccessActiveButton()
    {
        m_buttonNext.Allow(false);
        m_buttonRetry.Allow(false);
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
