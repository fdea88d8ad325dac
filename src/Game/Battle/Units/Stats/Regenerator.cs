namespace OVMod.Stats;

/// <summary>
/// Life that a unit gains or loses each second: LPS as a fraction of the maximum life, RPS in points. Fractions of a point
/// are carried over to the next second.
/// </summary>
public sealed class Regenerator(Type type, float value, float duration)
{
    public readonly Type m_type = type;

    /// <summary>The amount per second. For an LPS with a duration, the fraction for the whole duration.</summary>
    public float m_value = value;
    public float m_duration = duration;
    public float m_remainedTime = duration;
    public float m_accumulatedValue;

    public void Reset() => m_value = m_duration = m_remainedTime = 0;

    /// <summary>Returns the whole points of life for one second.</summary>
    public float Regen(Controller controller)
    {
        var maxLife = controller.MaxLife;
        switch (m_type)
        {
            case Type.RPS:
                m_accumulatedValue += m_value;
                break;
            case Type.LPS when m_duration > 0:
                m_accumulatedValue += maxLife * (m_value / m_duration);
                break;
            case Type.LPS:
                m_accumulatedValue += m_value * maxLife;
                break;
            default:
                return 0;
        }

        var life = controller.Life;
        if (life == 0 || m_accumulatedValue > 0 && life >= maxLife) // dead units do not regenerate
            return 0;

        var whole = 0f;
        if (Math.Abs(m_accumulatedValue) >= 1)
        {
            whole = MathF.Truncate(m_accumulatedValue);
            m_accumulatedValue -= whole;
        }
        if (life + whole > maxLife)
            return (long)maxLife - life;
        return life + whole < 0 ? -(float)life : whole;
    }
}
