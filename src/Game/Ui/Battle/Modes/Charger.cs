using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows the tickets that the player has, and the time until the others are refilled.</summary>
public sealed class Charger : Component
{
    public Label? m_curValueLabel, m_maxValueLabel, m_timeLabel;

    /// <summary>Visible while tickets are still to come.</summary>
    public Node? m_waitObject;

    /// <summary>When true, the time counts down to the next ticket instead of the last one.</summary>
    public bool m_divideNextValue;

    private Timebase.Charger? m_charger;

    public void SetCharget(Timebase.Charger? charger)
    {
        m_charger = charger;
        OnUpdate();
    }

    protected override void OnUpdate()
    {
        if (m_charger is not { } charger)
            return;
        m_curValueLabel.PrintNumber((long)charger.Current);
        m_maxValueLabel.PrintNumber((long)charger.Max);
        if (!m_timeLabel.Alive())
            return;
        var seconds = charger.Charging > 0 ? charger.RemainedSeconds : 0;
        if (m_divideNextValue && seconds > 0 && (int)Math.Round(1 / charger.Charging) is > 0 and var forOne)
            seconds %= forOne;
        m_waitObject.Reveal(seconds > 0);
        Span<char> text = stackalloc char[24];
        if (seconds <= 0)
            m_timeLabel.Text = "-";
        else if (text.TryWrite(Utils.Culture, $"{seconds / 3600:00}:{seconds % 3600 / 60:00}:{seconds % 60:00}", out var length))
            m_timeLabel.SetText(text[..length]);
    }
}
