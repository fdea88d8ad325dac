using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The round of daily rewards, a cell for each day in the order of their names.</summary>
public partial class DailyRewardPanel : Panel
{
    private DailyRewardInfo[] m_dailyInfoArray = [];
    private uint m_curDays;

    public void SetDays(uint days)
    {
        m_curDays = days;
        UpdateStatus();
    }

    public void UpdateStatus()
    {
        for (var i = 0; i < m_dailyInfoArray.Length; i++)
            m_dailyInfoArray[i].Initialize((uint)i + 1, m_curDays);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_dailyInfoArray = [.. Node.GetAllBelow<DailyRewardInfo>(inactiveToo: true).OrderBy(cell => cell.Node.Name, StringComparer.Ordinal)];
    }
}

/// <summary>One day's reward.</summary>
public partial class DailyRewardInfo : ArticleInfo
{
    private Label? m_labelDay;
    private Node? m_checkObject, m_todayObject;
    private uint m_day;
    private bool m_completed;

    public void Initialize(uint day, uint curDay)
    {
        m_day = day;
        m_completed = curDay >= day;
        m_todayObject.OrNull()?.SetActive(m_completed);
        if (day < curDay && m_todayObject.OrNull()?.Get<TweenAlpha>() is { } tween)
            tween.From = 1; // only today's fades in
        if (DailyRewardTable.Instance.Find(Utils.Format("{0}", day)) is { } reward)
            SetArticle(reward.Type, reward.Value);
        UpdateData();
    }

    public override void UpdateData()
    {
        Show(m_labelDay, Utils.SafeFormat(TextTable.Localization("DAY"), m_day));
        m_checkObject.OrNull()?.SetActive(m_completed);
    }
}
