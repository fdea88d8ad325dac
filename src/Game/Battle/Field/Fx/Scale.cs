/*
 * Sizes its node through the phases of FxBase and hides the node's Drawable, if it has one, in the
 * wait phase. With m_useScaleFading, start and stop fade the size in and out; without it,
 * OnEnterStart sets one fixed size. Play computes a new size in each update according to
 * m_pulseType. m_scaleFactor counts only there, so a value given to SetScaleFactor in another
 * phase shows from the next play update.
 */
using OVMod.Engine.Rendering;

namespace OVMod.Fx;

/// <summary>Makes its object pulse in size, as flames do.</summary>
public class Scale : FxBase
{
    public enum PulseType { MANAGED = 0, RANDOM = 1, PINGPONG = 2 }

    public PulseType m_pulseType = PulseType.PINGPONG;
    public float m_defaultScale = 1, m_minScale = 0.2f, m_maxScale = 0.5f, m_pulseSpeed = 1.5f;
    public bool m_useScaleFading;

    /// <summary>Multiplies the size.</summary>
    public float m_scaleFactor = 1;

    private Drawable? m_renderer;

    public void SetScaleFactor(float factor) => m_scaleFactor = factor;

    protected override void Initialize()
    {
        m_renderer = Get<Drawable>();
        // Start and stop aim at m_defaultScale + m_minScale; with 0 here that is m_defaultScale
        // itself.
        if (m_pulseType == PulseType.MANAGED)
            m_minScale = 0;
        OnEnterWait();
    }

    private void Show(bool show)
    {
        if (m_renderer.Alive())
            m_renderer.Enabled = show;
    }

    protected override void OnEnterWait()
    {
        Show(false);
        Node.Scale = new Vector3(FxManager.s_scale);
    }

    protected override void OnEnterStart()
    {
        Show(true);
        if (!m_useScaleFading)
            Node.Scale = new Vector3(m_defaultScale + m_minScale);
    }

    protected override bool OnUpdateStart(float elapsed)
    {
        if (m_useScaleFading)
            Node.Scale = new Vector3((m_defaultScale + m_minScale) * ShareIn(elapsed));
        return base.OnUpdateStart(elapsed);
    }

    protected override bool OnUpdatePlay(float elapsed)
    {
        // With the default fields and a PingPong result of 0.25, PINGPONG gives 1.25 * 0.5 =
        // 0.625, while RANDOM gives 1.2 to 1.5. MANAGED takes the size shared through
        // FxManager.s_scale.
        var size = m_pulseType switch
        {
            PulseType.PINGPONG => Math.Max(m_minScale, m_defaultScale + FxManager.PingPong(GameTime.Now * m_pulseSpeed)) * m_maxScale,
            PulseType.RANDOM => m_defaultScale + FxRandom.Range(m_minScale, m_maxScale),
            _ => FxManager.s_scale,
        };
        Node.Scale = new Vector3(size * m_scaleFactor);
        return base.OnUpdatePlay(elapsed);
    }

    protected override bool OnUpdateStop(float elapsed)
    {
        if (m_useScaleFading)
            Node.Scale = new Vector3(ShareOut(elapsed) * (m_defaultScale + m_minScale));
        return base.OnUpdateStop(elapsed);
    }
}
