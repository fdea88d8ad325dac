namespace OVMod.Fx;

/// <summary>Lets its object pulse in size, as flames do.</summary>
public partial class Scale : Component
{
    public enum PulseType { MANAGED = 0, RANDOM = 1, PINGPONG = 2 }

    public PulseType m_pulseType = PulseType.PINGPONG;
    public float m_defaultScale = 1, m_minScale = 0.2f, m_maxScale = 0.5f, m_pulseSpeed = 1.5f;

    /// <summary>Multiplies the size.</summary>
    public float m_scaleFactor = 1;

    protected override void OnLateUpdate()
    {
        var now = GameTime.Now * m_pulseSpeed % 2;
        var size = m_pulseType == PulseType.RANDOM
            ? m_defaultScale + GameRandom.Range(m_minScale, m_maxScale)
            : Math.Max(m_minScale, m_defaultScale + (float)(now > 1 ? 2 - now : now)) * m_maxScale;
        Node.Scale = new Vector3(size * m_scaleFactor);
    }
}
