using OVMod.Engine.Motion;
using OVMod.Engine.Rendering;

/// <summary>A visual effect: it plays for as long as its clips and particles last, then returns to the pool.</summary>
public class OVEffect : Component
{
    public bool m_playAutomatically = true;

    /// <summary>Returns to the pool when it has finished.</summary>
    public bool m_autoDestruct = true;

    /// <summary>Seconds that the effect lasts. Longer clips and particles extend it.</summary>
    public float m_duration;

    protected readonly List<ClipAnimation> m_animation = [];
    protected double m_startTime;

    protected override void OnCreate()
    {
        Node.GetAllBelow(m_animation);
        Enabled = m_playAutomatically && m_autoDestruct;
        foreach (var player in m_animation)
            m_duration = Math.Max(m_duration, player.Clip?.Length ?? 0);
        // These views disappear by themselves when they are over. Here the pool needs their object again.
        foreach (var view in Node.EachBelow<EffectView>(true))
        {
            view.Vanish = false;
            if (float.IsFinite(view.Duration))
                m_duration = Math.Max(m_duration, view.Duration);
        }
        foreach (var view in Node.EachBelow<PulseView>(true))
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

    /// <summary>Stops the effect and returns the seconds for which it is still visible.</summary>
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
