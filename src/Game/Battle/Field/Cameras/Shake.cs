namespace OVMod.Cam;

/// <summary>Trembles with full strength for a while, then less and less.</summary>
public sealed class Shake
{
    private float m_duration, m_intensity = 0.7f, m_decreaseFactor = 1;

    public bool IsActive { get; private set; }

    public void Start(float duration, float intensity, float decreaseFactor) =>
        (m_duration, m_intensity, m_decreaseFactor, IsActive) = (duration, intensity, decreaseFactor, true);

    /// <summary>This frame's offset.</summary>
    public Vector3 Next()
    {
        if (m_duration > 0)
            m_duration -= GameTime.PhysicsStep;
        else if (m_intensity > 0)
            m_intensity -= GameTime.PhysicsStep * m_decreaseFactor;
        else
        {
            IsActive = false;
            return Vector3.Zero;
        }
        // Not from the battle's own dice: what is seen must not change what happens.
        var random = Random.Shared;
        var offset = new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) * 2 - Vector3.One;
        return offset / Math.Max(1, offset.Length()) * Math.Max(0, m_intensity);
    }
}
