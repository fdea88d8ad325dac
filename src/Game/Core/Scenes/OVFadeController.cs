using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>
/// The cover of the whole screen: fading out covers it, fading in uncovers it. The newest fade takes over at once, and the
/// handler of the one before is never called. Runs on scaled time; its picture moves at the display's rate.
/// </summary>
[Order(Orders.Managers)]
public sealed class OVFadeController : Component
{
    private static OVFadeController? s_instance;

    /// <summary>A colour that was set before there was a cover, for the next one.</summary>
    private static Color? s_waitingColor;

    public Color m_defaultFadeColor = Color.White;
    public bool m_defaultFadeOut = true;
    public float m_defaultFadeDuration = 1;
    public float m_startAtDelay;
    public bool m_startAtFadeIn = true;

    /// <summary>Run once, after the first fade that uncovers the screen.</summary>
    public Handlers m_onFirstFadeIn { get; } = new();

    private Widget? m_cover;
    private Color m_fadeColor = Color.White;
    private Action? m_finishHandler;
    private float m_from, m_to, m_duration, m_time, m_lastTime;

    public static bool IsProgress { get; private set; }

    /// <summary>True while the cover can be seen.</summary>
    public static bool IsCovered => IsProgress || Instance is { m_to: > 0 };

    public static OVFadeController? Instance => s_instance.OrNull();

    /// <param name="strength">How much the cover hides at the start: 1 for everything</param>
    public static float FadeIn(float time, Action? finishHandler = null, float strength = 1) => Instance?.Fade(strength, 0, time, finishHandler) ?? 0;

    /// <param name="strength">How much the cover hides at the end: 1 for everything</param>
    public static float FadeOut(float time, Action? finishHandler = null, float strength = 1) => Instance?.Fade(0, strength, time, finishHandler) ?? 0;

    public static void SetFadeColor(Color color)
    {
        if (Instance is { } instance)
            instance.m_fadeColor = color;
        else
            s_waitingColor = color;
    }

    /// <summary>Ends any fade and shows the screen covered or uncovered.</summary>
    public static void SetDefault(bool isFadeOut) => Instance?.Show(isFadeOut);

    protected override void OnCreate()
    {
        m_cover = Get<Widget>();
        m_fadeColor = s_waitingColor ?? m_defaultFadeColor;
        s_waitingColor = null;
        s_instance = this;
        Show(m_defaultFadeOut);
    }

    protected override void OnStart()
    {
        if (!m_defaultFadeOut || !m_startAtFadeIn || IsProgress)
            return;
        if (m_startAtDelay > 0)
            Delay(m_startAtDelay, StartFadeIn);
        else
            StartFadeIn();
    }

    protected override void OnUpdate()
    {
        if (!IsProgress)
            return;
        m_lastTime = m_time;
        m_time += GameTime.Delta;
        if (m_time >= m_duration)
            Finish();
    }

    protected override void OnDisplay()
    {
        if (IsProgress && m_cover.Alive())
            Paint((m_lastTime + (m_time - m_lastTime) * Loop.Blend) / m_duration);
    }

    protected override void OnDestroy()
    {
        if (s_instance != this)
            return;
        s_instance = null;
        IsProgress = false;
    }

    private void StartFadeIn()
    {
        if (!IsProgress)
            Fade(1, 0, m_defaultFadeDuration, null);
    }

    private float Fade(float from, float to, float time, Action? finishHandler)
    {
        CancelDelays();
        IsProgress = true;
        m_finishHandler = finishHandler;
        (m_from, m_to) = (from, to);
        (m_duration, m_time, m_lastTime) = (time, 0, 0);
        Paint(0);
        if (time <= 0)
            Finish();
        return time;
    }

    private void Finish()
    {
        IsProgress = false;
        Paint(1);
        if (m_to == 0)
            OnFadeInFinished();
        else
            OnFadeOutFinished();
    }

    private void OnFadeOutFinished() => m_finishHandler?.Invoke();

    private void OnFadeInFinished()
    {
        m_onFirstFadeIn.Call(this);
        m_onFirstFadeIn.Clear();
        m_finishHandler?.Invoke();
    }

    private void Show(bool isFadeOut)
    {
        IsProgress = false;
        m_from = m_to = isFadeOut ? 1 : 0;
        Paint(1);
    }

    private void Paint(float share)
    {
        if (!m_cover.Alive())
            return;
        var alpha = m_from + (m_to - m_from) * Math.Clamp(share, 0, 1);
        m_cover.Color = m_fadeColor.WithAlpha(alpha);
        m_cover.Enabled = alpha > 0;
    }
}
