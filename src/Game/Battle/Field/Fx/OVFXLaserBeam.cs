/*
 * Shows a straight line along the node's local Z axis and changes its width and tint through the
 * phases of FxBase. Initialize gets the line and enters the wait phase, which hides it; the start
 * phase shows it and fades it in, play pulses the width, and stop fades it out. Both fades go
 * through Fade, while _Update scrolls the pattern. SetDistance needs the line, so it can be called
 * only after Initialize has fetched it.
 */
using OVMod.Engine.Rendering;

namespace OVMod.Fx;

/// <summary>A straight beam whose width trembles.</summary>
public sealed class OVFXLaserBeam : FxBase
{
    public enum PulseType { NORMAL = 0, RANDOM = 1, PINGPONG = 2 }

    public PulseType m_pulseType;
    public bool m_useTintColor;
    public Color m_tintColor = Color.White;

    /// <summary>How fast the pattern scrolls along the beam.</summary>
    public float m_scrollSpeed = 0.5f;

    public float m_defaultWidth = 1;
    public bool m_useScaleFading;
    public float m_length = 1;
    public float m_maxWidth = 0.5f, m_minWidth = 0.2f, m_pulseSpeed = 1.5f;

    private LineView m_renderer = null!;

    protected override void Initialize()
    {
        m_renderer = Node.GetOrAdd<LineView>();
        m_renderer.Beam = true;
        m_renderer.Width = m_defaultWidth;
        SetDistance(m_length);
        // NORMAL has no pulse, so the fades, which aim at m_defaultWidth + m_minWidth, have to end
        // at m_defaultWidth itself.
        if (m_pulseType == PulseType.NORMAL)
            m_minWidth = 0;
        OnEnterWait();
    }

    public void SetDistance(float distance)
    {
        m_length = distance;
        m_renderer.Points.Clear();
        m_renderer.Points.Add(Vector3.Zero);
        m_renderer.Points.Add(new Vector3(0, 0, distance));
    }

    protected override void OnEnterWait()
    {
        m_renderer.Enabled = false;
        // With scale fading it starts from 0, so that no full-width beam shows before the first
        // Fade.
        m_renderer.Width = m_useScaleFading ? 0 : m_defaultWidth;
    }

    protected override void OnEnterStart() => m_renderer.Enabled = true;

    protected override bool OnUpdateStart(float elapsed)
    {
        Fade(ShareIn(elapsed));
        return base.OnUpdateStart(elapsed);
    }

    /// <summary>
    /// With the default fields RANDOM gives widths from 1.2 to 1.5. PINGPONG uses m_maxWidth as a
    /// factor instead: if PingPong returns 0.5, the width is 1.5 * 0.5 = 0.75. NORMAL leaves the
    /// width as it was.
    /// </summary>
    protected override bool OnUpdatePlay(float elapsed)
    {
        if (m_pulseType == PulseType.RANDOM)
            m_renderer.Width = m_defaultWidth + FxRandom.Range(m_minWidth, m_maxWidth);
        else if (m_pulseType == PulseType.PINGPONG)
            m_renderer.Width = Math.Max(m_minWidth, m_defaultWidth + FxManager.PingPong(GameTime.Now * m_pulseSpeed)) * m_maxWidth;
        return base.OnUpdatePlay(elapsed);
    }

    protected override bool OnUpdateStop(float elapsed)
    {
        Fade(ShareOut(elapsed));
        return base.OnUpdateStop(elapsed);
    }

    protected override bool _Update(Status status, float elapsed)
    {
        m_renderer.Offset += GameTime.Delta * m_scrollSpeed;
        return true;
    }

    private void Fade(float share)
    {
        m_tintColor = m_tintColor with { A = share };
        if (m_useTintColor)
            m_renderer.Colour = m_tintColor;
        if (m_useScaleFading)
            m_renderer.Width = (m_defaultWidth + m_minWidth) * share;
    }
}
