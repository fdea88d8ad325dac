namespace OVMod.Cam;

/// <summary>Trembles with full strength for a while, then less and less.</summary>
public sealed class Shake : Effect
{
    private float m_duration, m_intensity = 0.7f, m_decreaseFactor = 1;

    public void Start(float duration, float intensity, float decreaseFactor)
    {
        (m_duration, m_intensity, m_decreaseFactor) = (duration, intensity, decreaseFactor);
        OnStart();
    }

    /// <summary>Each frame counts as one physics step, however long it is.</summary>
    public override Vector3 OnUpdate(float deltaTime)
    {
        if (m_duration > 0)
            m_duration -= GameTime.PhysicsStep;
        else if (m_intensity > 0)
            m_intensity -= GameTime.PhysicsStep * m_decreaseFactor;
        else
        {
            OnEnd();
            return Vector3.Zero;
        }
        // Not GameRandom: a shake must not change the battle's draws.
        var random = Random.Shared;
        var offset = new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) * 2 - Vector3.One;
        return offset / Math.Max(1, offset.Length()) * Math.Max(0, m_intensity);
    }
}
