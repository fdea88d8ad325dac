/*
 * Takes over the emitters below its node, so that particles appear when Play emits them in one go.
 * The base class keeps the time and calls Stop at the end.
 */
using OVMod.Engine.Rendering;

/// <summary>An effect that emits all its particles at once.</summary>
public class OVEffectWithParticle : OVEffect
{
    private sealed record Instance(ParticleView m_emitter, int m_emission);

    private readonly List<Instance> m_emitter = [];

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var emitter in Node.EachBelow<ParticleView>())
        {
            emitter.PlayAtOnce = false;
            emitter.Stop();
            // The larger number wins, with the rate cut to a whole number: burst 5 and rate 12.7
            // emit 12.
            m_emitter.Add(new Instance(emitter, Math.Max(emitter.Burst, (int)emitter.Rate)));
            m_duration = Math.Max(m_duration, emitter.LongestLife);
        }
    }

    public override void Play()
    {
        base.Play();
        foreach (var instance in m_emitter)
        {
            instance.m_emitter.Enabled = true;
            instance.m_emitter.Clear();
            instance.m_emitter.Emit(instance.m_emission);
        }
    }

    public override float Stop()
    {
        // Play enables the emitters again, which a reused effect relies on.
        foreach (var instance in m_emitter)
            instance.m_emitter.Enabled = false;
        return base.Stop();
    }
}
