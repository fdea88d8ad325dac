namespace OVMod.Engine.Ui;

/// <summary>A bar that grows with its value, from 0 to 1. It grows by its width, so that a leaning end keeps its shape.</summary>
public class ProgressBar : Component, IArranger
{
    private float _shown, _trailShown, _trailWait;

    public float Value
    {
        get;
        set
        {
            value = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
            if (field == value) return;
            if (value < field && Trail != null) _trailWait = TrailDelay;
            field = value;
            if (Seconds <= 0 || !IsRunning) SkipToValue();
        }
    }

    /// <summary>The part that grows; can be exchanged at any time. A sprite with a fill style is filled instead.</summary>
    public Widget? Foreground { get; set; }

    /// <summary>Stays for a moment where the bar was, as the life that a hit has taken.</summary>
    public Widget? Trail { get; set; }
    public float TrailDelay { get; set; } = 0.3f;

    /// <summary>How long the bar takes for its whole length; 0 jumps.</summary>
    public float Seconds { get; set; }

    /// <summary>Units between the bar's edge and the part that grows.</summary>
    public float Inset { get; set; }

    public bool Vertical { get; set; }

    /// <summary>Shows the value at once.</summary>
    public void SkipToValue()
    {
        _shown = Value;
        if (_trailWait <= 0 || !IsRunning) _trailShown = Value;
    }

    protected override void OnDisplay()
    {
        float step = Seconds > 0 ? Loop.DisplayDelta / Seconds : 1;
        _shown = _shown < Value ? Math.Min(Value, _shown + step) : Math.Max(Value, _shown - step);
        if (Trail == null) return;
        if (_trailShown <= _shown) _trailShown = _shown;
        else if (_trailWait > 0) _trailWait -= Loop.DisplayDelta;
        else _trailShown = Math.Max(_shown, _trailShown - Loop.DisplayDelta / 0.4f);
    }

    void IArranger.Arrange() => Arrange();

    protected virtual void Arrange()
    {
        Box track = Track;
        Fit(Foreground, track, _shown);
        Fit(Trail, track, _trailShown);
    }

    protected Box Track => (Node.Get<Widget>()?.Box ?? default).Grown(-Inset);

    private void Fit(Widget? part, in Box track, float share)
    {
        if (!part.Alive()) return;
        if (part is Sprite { Fill: not FillStyle.None } filled)
        {
            filled.Amount = share;
            return;
        }
        if (Vertical) part.Height = track.Height * share;
        else part.Width = track.Width * share;
        Vector2 pivot = part.Pivot.Share();
        Vector3 at = part.Node.Position;
        if (Vertical) at.Y = track.Bottom + pivot.Y * part.Height;
        else at.X = track.Left + pivot.X * part.Width;
        part.RestAt(at);
    }
}
