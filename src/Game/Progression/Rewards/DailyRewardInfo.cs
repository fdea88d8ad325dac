/*
 * Fills one cell of the daily rewards: Initialize derives the day's state from the current day
 * count, and UpdateData prints it, so the state has to be stored before that call.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>One day's reward.</summary>
public class DailyRewardInfo : ArticleInfo
{
    private Label? m_labelDay;
    private Node? m_checkObject, m_todayObject;
    private uint m_day;
    private bool m_completed;

    public void Initialize(uint day, uint curDay)
    {
        m_day = day;
        // With curDay 3, days 1 to 3 count as completed and day 4 doesn't.
        m_completed = curDay >= day;
        m_todayObject.Reveal(m_completed);
        if (day < curDay && m_todayObject.OrNull()?.Get<TweenAlpha>() is { } tween)
            tween.From = 1; // only today's mark fades in
        if (DailyRewardTable.Instance.Find(Utils.Format("{0}", day)) is { } reward)
            SetArticle(reward.Type, reward.Value);
        UpdateData();
    }

    public override void UpdateData()
    {
        m_labelDay.Print(TextTable.Format("DAY", m_day));
        m_checkObject.Reveal(m_completed);
    }
}
