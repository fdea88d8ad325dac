namespace OVMod.Fx;

/// <summary>Makes its object tremble in size.</summary>
public sealed class ScaleWiggle : Component
{
    public float m_maxWiggle = 1;

    /// <summary>The share of the way to the next size that is covered in a frame.</summary>
    public float m_speed = 0.5f;

    /// <summary>The size around which it trembles.</summary>
    public float m_defScale;

    private float m_targetScale, m_prevScale, m_targetTime;

    protected override void OnStart()
    {
        m_defScale = m_targetScale = m_prevScale = Node.Scale.X;
        m_targetTime = 1;
    }

    protected override void OnUpdate()
    {
        if (m_targetTime >= 1)
        {
            m_targetTime = 0;
            m_targetScale = m_defScale + m_defScale * (FxRandom.Value * m_maxWiggle) / 2;
            m_prevScale = Node.Scale.X;
        }
        else
            m_targetTime += m_speed;
        Node.Scale = new Vector3(m_prevScale + (m_targetScale - m_prevScale) * Math.Clamp(m_targetTime, 0, 1));
    }
}
