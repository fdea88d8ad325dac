namespace OVMod.Audio;

/// <summary>Plays one sound of the world at its place. The <see cref="Manager"/> reuses a player when its sound is over.</summary>
public sealed class Player : Component
{
    private AudioSource? m_audioSource;

    public bool IsPlaying => m_audioSource is { IsPlaying: true };

    public void Play(AudioClip? audioClip, Vector3 position, float volume)
    {
        if (audioClip is null || m_audioSource is not { } source)
            return;
        Node.WorldPosition = position;
        (source.Volume, source.Clip) = (volume, audioClip);
        source.Play();
    }

    /// <summary>Plays a sound at the object's position, over what is already playing.</summary>
    public void Play(AudioClip? audioClip, float volume)
    {
        if (audioClip is not null)
            m_audioSource?.PlayOnce(audioClip, volume);
    }

    public void Stop() => m_audioSource?.Stop();

    protected override void OnCreate() => m_audioSource = Get<AudioSource>();
}
