namespace OVMod.Engine.Ui;

/// <summary>
/// A bar that grows with its value, from 0 to 1. It changes its width instead of being cut off, so that a slanted end keeps
/// its shape.
/// </summary>
public class ProgressBar : Component, IArranger
{
    private float m_shown, m_trailShown, m_trailWait;

    public float Value
    {
        get;
        set
        {
            value = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
            if (field == value)
                return;
            if (value < field && Trail != null)
                m_trailWait = TrailDelay;
            field = value;
            if (Seconds <= 0 || !IsRunning)
                SkipToValue();
        }
    }

    /// <summary>The part that grows; can be exchanged at any time. A sprite with a fill style is filled instead.</summary>
    public Widget? Foreground { get; set; }

    /// <summary>Stays for a moment at the old value, for example to show the life that a hit has taken.</summary>
    public Widget? Trail { get; set; }
    public float TrailDelay { get; set; } = 0.3f;

    /// <summary>Seconds that the bar takes for its whole length; 0 jumps.</summary>
    public float Seconds { get; set; }

    /// <summary>Units between the bar's edge and the part that grows.</summary>
    public float Inset { get; set; }

    public bool Vertical { get; set; }

    /// <summary>Shows the value at once.</summary>
    public void SkipToValue()
    {
        m_shown = Value;
        if (m_trailWait <= 0 || !IsRunning)
            m_trailShown = Value;
    }

    protected override void OnDisplay()
    {
        var step = Seconds > 0 ? Loop.DisplayDelta / Seconds : 1;
        m_shown = m_shown < Value ? Math.Min(Value, m_shown + step) : Math.Max(Value, m_shown - step);
        if (Trail == null)
            return;
        if (m_trailShown <= m_shown)
            m_trailShown = m_shown;
        else if (m_trailWait > 0)
            m_trailWait -= Loop.DisplayDelta;
        else
            m_trailShown = Math.Max(m_shown, m_trailShown - Loop.DisplayDelta / 0.4f);
    }

    void IArranger.Arrange() => Arrange();

    protected virtual void Arrange()
    {
        var track = Track;
        Fit(Foreground, track, m_shown);
        Fit(Trail, track, m_trailShown);
    }

    protected Box Track => (Node.Get<Widget>()?.Box ?? default).Grown(-Inset);

    private void Fit(Widget? part, in Box track, float share)
    {
        if (!part.Alive())
            return;
        if (part is Sprite { Fill: not FillStyle.None } filled)
        {
            filled.Amount = share;
            return;
        }
        if (Vertical)
            part.Height = track.Height * share;
        else
            part.Width = track.Width * share;
        var pivot = part.Pivot.Share();
        var at = part.Node.Position;
        if (Vertical)
            at.Y = track.Bottom + pivot.Y * part.Height;
        else
            at.X = track.Left + pivot.X * part.Width;
        part.RestAt(at);
    }
}
