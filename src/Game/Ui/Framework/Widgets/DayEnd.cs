using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A label that says when the day or the week ends on the game's clock, since what is daily or weekly starts again then.</summary>
public sealed class DayEnd : Component
{
    /// <summary>The id of a text with {0} for the time left.</summary>
    [Names("tb_text")]
    private string m_text = "DAY_ENDS_IN";
    private bool m_isWeek;
    private int m_shown = -1;

    /// <summary>The time left of this day.</summary>
    public static string TimeLeft => TextTable.MakeTimeText(Seconds(isWeek: false));

    public void Show(string textId, bool isWeek)
    {
        (m_text, m_isWeek, m_shown) = (textId, isWeek, -1);
        Print();
    }

    protected override void OnStart() => Print();

    protected override void OnLateUpdate() => Print();

    private void Print()
    {
        var seconds = Seconds(m_isWeek);
        if (seconds == m_shown)
            return;
        m_shown = seconds;
        Get<Label>().Print(TextTable.Format(m_text, TextTable.MakeTimeText(seconds)));
    }

    /// <summary>The seconds left, in whole minutes until the last hour, whose text has seconds.</summary>
    private static int Seconds(bool isWeek)
    {
        // A week ends with Sunday.
        var left = (int)UCTime.CalcRemainedSecondsToMidnight() + (isWeek ? (7 - (int)UCTime.Now.DayOfWeek) % 7 * 86400 : 0);
        return left < 3600 ? left : left / 60 * 60;
    }
}
