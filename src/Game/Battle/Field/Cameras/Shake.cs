namespace OVMod.Cam;

/// <summary>Shakes the camera with full strength for the duration, then ever more weakly.</summary>
public sealed class Shake : Effect
{
    private float m_duration, m_intensity = 0.7f, m_decreaseFactor = 1;

    public void Start(float duration, float intensity, float decreaseFactor)
    {
        (m_duration, m_intensity, m_decreaseFactor) = (duration, intensity, decreaseFactor);
        OnStart();
    }

    /// <summary>Counts each frame as one physics step, however long the frame is.</summary>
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
        // Not GameRandom: the random numbers of a battle must be the same with and without a shake.
        var random = Random.Shared;
        var offset = new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) * 2 - Vector3.One;
        return offset / Math.Max(1, offset.Length()) * Math.Max(0, m_intensity);
    }
}
