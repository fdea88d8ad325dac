using OVMod.Engine.Motion;
using OVMod.Engine.Rendering;

/// <summary>A visual effect: plays, lasts as long as its clips and particles do, and goes back to the pool.</summary>
public class OVEffect : Component
{
    public bool m_playAutomatically = true;

    /// <summary>Gives itself back when it is over.</summary>
    public bool m_autoDestruct = true;

    /// <summary>Seconds; what it is made of can make it longer.</summary>
    public float m_duration;

    protected readonly List<ClipAnimation> m_animation = [];
    protected double m_startTime;

    protected override void OnCreate()
    {
        Node.GetAllBelow(m_animation);
        Enabled = m_playAutomatically && m_autoDestruct;
        foreach (var player in m_animation)
            m_duration = Math.Max(m_duration, player.Clip?.Length ?? 0);
        // Effects that are drawn from their age are over by themselves; here the pool keeps their object.
        foreach (var view in Node.GetAllBelow<EffectView>(true))
        {
            view.Vanish = false;
            if (float.IsFinite(view.Duration))
                m_duration = Math.Max(m_duration, view.Duration);
        }
        foreach (var view in Node.GetAllBelow<PulseView>(true))
            m_duration = Math.Max(m_duration, view.Wait + view.Life);
    }

    protected override void OnEnable()
    {
        if (m_playAutomatically)
            Play();
    }

    public virtual bool IsPlaying() => GameTime.Now - m_startTime < m_duration;

    public virtual void Play()
    {
        m_startTime = GameTime.Now;
        if (m_autoDestruct)
            Enabled = true;
        foreach (var player in m_animation)
            player.Play();
    }

    public virtual void Play(Vector3 position)
    {
        SetPosition(position);
        Play();
    }

    public void SetPosition(Vector3 position) => Node.WorldPosition = position;

    /// <summary>Returns for how long its end can still be seen.</summary>
    public virtual float Stop()
    {
        foreach (var player in m_animation)
            player.Stop();
        if (m_autoDestruct)
            ImmDestroy();
        return 0;
    }

    public void ImmDestroy() => OVPoolManager.Destroy(Node);

    protected override void OnLateUpdate()
    {
        if (m_autoDestruct && !IsPlaying())
            Stop();
    }
}

/// <summary>With particles that all leave at once.</summary>
public class OVEffectWithParticle : OVEffect
{
    private sealed record Instance(ParticleView m_emitter, int m_emission);

    private readonly List<Instance> m_emitter = [];

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var emitter in Node.GetAllBelow<ParticleView>())
        {
            emitter.PlayAtOnce = false;
            emitter.Stop();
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
        foreach (var instance in m_emitter)
            instance.m_emitter.Enabled = false;
        return base.Stop();
    }
}

/// <summary>With particle systems that play for a time of their own.</summary>
public class OVEffectWithParticleSystem : OVEffect
{
    public ParticleView[] m_particleSystems = [];

    protected override void OnCreate()
    {
        base.OnCreate();
        if (m_particleSystems.Length == 0)
        {
            m_particleSystems = [.. Node.GetAllBelow<ParticleView>()];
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

/// <summary>A thing that folds out, stays, and folds in again when it is told to.</summary>
public class EffectWithMeshAnimation : OVEffect
{
    public Clip? m_activateAnimationClip, m_activeAnimationClip, m_inactivateAnimationClip;

    private ClipAnimation? Player => m_animation.Count > 0 ? m_animation[0] : null;

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var clip in (Clip?[])[m_activateAnimationClip, m_activeAnimationClip, m_inactivateAnimationClip])
            if (clip is not null)
                Player?.AddClip(clip);
    }

    public override void Play()
    {
        base.Play();
        CancelDelay(PlayActive);
        if (m_activateAnimationClip is null)
        {
            PlayActive();
            return;
        }
        Player?.Play(m_activateAnimationClip.Name);
        Delay(m_activateAnimationClip.Length, PlayActive);
    }

    private void PlayActive()
    {
        if (m_activeAnimationClip is not null)
            Player?.Play(m_activeAnimationClip.Name);
    }

    public override float Stop()
    {
        CancelDelay(PlayActive);
        if (m_inactivateAnimationClip is null)
        {
            ImmDestroy();
            return 0;
        }
        Player?.Play(m_inactivateAnimationClip.Name);
        return m_inactivateAnimationClip.Length;
    }

    protected override void OnLateUpdate() { }
}
