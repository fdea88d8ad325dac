namespace OVMod.Engine;

/// <summary>A place that sounds come from. They follow its object and end with it.</summary>
[Order(Orders.Cameras + 10)]
public sealed class AudioSource : Component
{
    private readonly List<(Voice Voice, float Volume)> _playing = [];

    /// <summary>What <see cref="Play"/> plays.</summary>
    public AudioClip? Clip;
    public float Volume = 1;
    public float Pitch = 1;
    public float MinDistance = AudioRange.Field.Near;
    public float MaxDistance = AudioRange.Field.Far;

    /// <summary>1: the place decides what is heard. 0: it decides nothing.</summary>
    public float SpatialBlend = 1;
    public bool PlayOnStart;

    public bool IsPlaying
    {
        get
        {
            foreach (var (voice, _) in _playing)
                if (AudioMixer.Main.IsPlaying(voice)) return true;
            return false;
        }
    }

    /// <summary>Starts the clip anew.</summary>
    public void Play()
    {
        Stop();
        if (Clip != null) PlayOnce(Clip);
    }

    /// <summary>Plays a clip over whatever plays here already.</summary>
    public void PlayOnce(AudioClip clip, float volume = 1)
    {
        Forget();
        Voice voice = AudioMixer.Main.PlayAt(clip, Node.WorldPosition, new AudioRange(MinDistance, MaxDistance, SpatialBlend), volume * Volume, Pitch);
        if (AudioMixer.Main.IsPlaying(voice)) _playing.Add((voice, volume));
    }

    public void Stop()
    {
        foreach (var (voice, _) in _playing) AudioMixer.Main.Stop(voice);
        _playing.Clear();
    }

    protected override void OnStart()
    {
        if (PlayOnStart) Play();
    }

    protected override void OnLateUpdate()
    {
        if (_playing.Count == 0) return;
        Forget();
        Vector3 position = Node.WorldPosition;
        foreach (var (voice, volume) in _playing)
        {
            AudioMixer.Main.Move(voice, position);
            AudioMixer.Main.Change(voice, volume * Volume, Pitch);
        }
    }

    protected override void OnDisable() => Stop();

    private void Forget()
    {
        for (int i = _playing.Count - 1; i >= 0; i--)
            if (!AudioMixer.Main.IsPlaying(_playing[i].Voice)) _playing.RemoveAt(i);
    }
}
