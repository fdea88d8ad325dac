namespace OVMod.Engine;

/// <summary>Plays sounds at its object's position. They follow the object and stop when it is disabled.</summary>
[Order(Orders.Cameras + 10)]
public sealed class AudioSource : Component
{
    private readonly List<(Voice Voice, AudioClip Clip, float Volume)> m_playing = new(4);

    /// <summary>What <see cref="Play"/> plays.</summary>
    public AudioClip? Clip;
    public float Volume = 1;
    public float Pitch = 1;
    public float MinDistance = AudioRange.Field.Near;
    public float MaxDistance = AudioRange.Field.Far;

    /// <summary>1 makes volume and pan follow the source's position; 0 ignores it.</summary>
    public float SpatialBlend = 1;
    public bool PlayOnStart;

    public bool IsPlaying
    {
        get
        {
            foreach (var (voice, _, _) in m_playing)
                if (AudioMixer.Main.IsPlaying(voice))
                    return true;
            return false;
        }
    }

    /// <summary>Starts the clip anew.</summary>
    public void Play()
    {
        Stop();
        if (Clip != null)
            PlayOnce(Clip);
    }

    /// <summary>Plays a clip over whatever plays here already.</summary>
    public void PlayOnce(AudioClip clip, float volume = 1)
    {
        Forget();
        var voice = AudioMixer.Main.PlayAt(clip, Node.WorldPosition, new AudioRange(MinDistance, MaxDistance, SpatialBlend), volume * Volume, Pitch);
        if (AudioMixer.Main.IsPlaying(voice))
            m_playing.Add((voice, clip, volume));
    }

    public void Stop()
    {
        foreach (var (voice, _, _) in m_playing)
            AudioMixer.Main.Stop(voice);
        m_playing.Clear();
    }

    protected override void OnStart()
    {
        if (PlayOnStart)
            Play();
    }

    /// <summary>Makes PlayOnStart work for pooled objects too, which are enabled again instead of created.</summary>
    protected override void OnEnable()
    {
        if (PlayOnStart && Started)
            Play();
    }

    protected override void OnLateUpdate()
    {
        if (m_playing.Count == 0)
            return;
        Forget();
        var position = Node.WorldPosition;
        foreach (var (voice, clip, volume) in m_playing)
        {
            AudioMixer.Main.Move(voice, position);
            AudioMixer.Main.Change(voice, clip.Loops && GameTime.Scale == 0 ? 0 : volume * Volume, Pitch);
        }
    }

    protected override void OnDisable() => Stop();

    private void Forget()
    {
        for (var i = m_playing.Count - 1; i >= 0; i--)
            if (!AudioMixer.Main.IsPlaying(m_playing[i].Voice))
                m_playing.RemoveAt(i);
    }
}
