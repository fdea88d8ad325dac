namespace OVMod.Engine.Ui;

public enum TweenStyle { Once, Loop, PingPong }

/// <summary>
/// Changes something of its object from one value to another, in real time, even while the game is paused. A tweener in a
/// template starts with its object, unless it is disabled there. After playing once it disables itself.
/// </summary>
public abstract class Tweener : Component
{
    /// <summary>The most seconds that one frame counts for, so that a long frame does not skip an opening animation.</summary>
    private const float LongestStep = 0.1f;

    /// <summary>Share of the time that has passed: 0 is the start, 1 the end.</summary>
    private float m_factor;
    private float m_wait;
    private bool m_forward = true;
    private Func<float, float> m_curve = Curves.Default;

    public float Duration { get; set; } = 0.2f;

    /// <summary>Seconds before a forward run begins.</summary>
    public float StartDelay { get; set; }

    public TweenStyle Style { get; set; }

    /// <summary>Name of the curve, such as "easeOutBack".</summary>
    public string Curve
    {
        get;
        set
        {
            field = value;
            m_curve = Curves.Get(value);
        }
    } = "";

    /// <summary>Raised after a run that plays once, in either direction.</summary>
    public Handlers Finished { get; } = new();

    /// <summary>Delay and duration together.</summary>
    public float Length => StartDelay + Duration;

    public void PlayForward() => Play(true);
    public void PlayReverse() => Play(false);

    /// <summary>Continues from its present value in the given direction.</summary>
    public void Play(bool forward)
    {
        m_forward = forward;
        m_wait = forward && m_factor <= 0 ? StartDelay : 0;
        Enabled = true;
    }

    /// <summary>Applies the start value; if it is running, it starts again.</summary>
    public void ResetToBeginning()
    {
        m_factor = 0;
        m_forward = true;
        m_wait = StartDelay;
        Apply(m_curve(0));
    }

    /// <summary>Takes the value that the object has now as the start.</summary>
    public abstract void StartFromCurrent();

    /// <param name="share">Share of the way from the start value to the end value; some curves go below 0 or above 1</param>
    protected abstract void Apply(float share);

    protected override void OnEnable()
    {
        if (m_factor <= 0 && m_forward)
            m_wait = StartDelay;
        Apply(m_curve(m_factor));
    }

    protected override void OnDisplay()
    {
        var step = Math.Min(Loop.DisplayDelta, LongestStep);
        if (m_wait > 0)
        {
            m_wait -= step;
            if (m_wait > 0)
                return;
            step = -m_wait;
        }
        var amount = Duration > 0 ? step / Duration : 1;
        m_factor += m_forward ? amount : -amount;
        switch (Style)
        {
            case TweenStyle.Loop:
                m_factor -= MathF.Floor(m_factor);
                break;
            case TweenStyle.PingPong when m_factor is > 1 or < 0:
                m_factor = Math.Clamp(m_factor > 1 ? 2 - m_factor : -m_factor, 0, 1);
                m_forward = !m_forward;
                break;
            case TweenStyle.Once when m_forward ? m_factor >= 1 : m_factor <= 0:
                m_factor = Math.Clamp(m_factor, 0, 1);
                Apply(m_curve(m_factor));
                Enabled = false;
                Finished.Call(Node);
                return;
        }
        Apply(m_curve(m_factor));
    }
}
