namespace OVMod.UI;

/// <summary>The daily rewards. The cells stand for the days in the order of their names.</summary>
public class DailyRewardPanel : Panel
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
