/*
 * Drives the particle systems below its node from the hooks of Booster. Prepare records each
 * system with its size at that moment; the other hooks play, stop or resize what is in that list,
 * so they reach no particles until Prepare has run.
 */
using OVMod.Engine.Rendering;

namespace OVMod.Fx;

/// <summary>A thruster flame made of particles. Their size follows the flame's.</summary>
public sealed class ParticleBooster : Booster
{
    private readonly List<(ParticleView System, float Size)> m_particleList = [];

    protected override void Prepare()
    {
        base.Prepare();
        foreach (var system in Node.EachBelow<ParticleView>())
            m_particleList.Add((system, system.Size));
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        foreach (var (system, _) in m_particleList)
            system.OrNull()?.Play();
    }

    protected override void OnDisable()
    {
        foreach (var (system, _) in m_particleList)
            system.OrNull()?.Stop();
        base.OnDisable();
    }

    protected override void OnUpdateScale(float scaleFactor)
    {
        // Scales the recorded size, not the present one, so that calls do not add up: size 2 at
        // factor 0.5 stays 1 however often this runs.
        foreach (var (system, size) in m_particleList)
            if (system.Alive())
                system.Size = size * scaleFactor;
    }
}
