/*
 * Flips one shared flag whenever 1 / m_frequency seconds have passed and hands it to all targets,
 * so they blink in step.
 */
using OVMod.UI;

/// <summary>Shows and hides objects in turn.</summary>
public sealed class OVBlink : Component
{
    /// <summary>Changes between shown and hidden, a second.</summary>
    public float m_frequency = 10;

    public Node[] m_targetObjects = [];

    private double m_lastToggleTime;
    private bool m_visible;

    protected override void OnEnable()
    {
        m_visible = true;
        m_lastToggleTime = GameTime.Now;
    }

    protected override void OnLateUpdate()
    {
        // At 10 the gap is 0.1 s. A frequency of 0 gives an infinite gap, so nothing toggles.
        if (GameTime.Now <= m_lastToggleTime + 1 / m_frequency)
            return;
        m_visible = !m_visible;
        m_lastToggleTime = GameTime.Now;
        foreach (var target in m_targetObjects)
            target.Reveal(m_visible);
    }
}
