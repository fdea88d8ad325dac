/*
 * Plays and stops a set of particle systems together with the base effect, which decides when the
 * time is up.
 */
using OVMod.Engine.Rendering;

/// <summary>An effect whose particle systems emit for as long as each is set to.</summary>
public class OVEffectWithParticleSystem : OVEffect
{
    public ParticleView[] m_particleSystems = [];

    protected override void OnCreate()
    {
        base.OnCreate();
        // Systems assigned beforehand do not extend m_duration; it must already cover them.
        if (m_particleSystems.Length == 0)
        {
            m_particleSystems = Node.EachBelow<ParticleView>().ToArray();
            // The last particle can appear just as emission ends: 2 s of emission and 1.5 s of
            // life need 3.5 s.
            foreach (var system in m_particleSystems)
                m_duration = Math.Max(m_duration, system.Duration + system.LongestLife);
        }
        foreach (var system in m_particleSystems)
            system.PlayAtOnce = false;
    }

    public override void Play()
    {
        base.Play();
        foreach (var system in m_particleSystems)
        {
            system.Clear();
            system.Play();
        }
    }

    public override float Stop()
    {
        foreach (var system in m_particleSystems)
            system.Stop();
        return base.Stop();
    }
}
