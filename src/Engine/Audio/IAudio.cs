namespace OVMod.Engine;

/// <summary>A sound that was started. It may be asked about and changed at any time, also after it has ended.</summary>
public readonly record struct Voice(int Slot, int Number);

/// <summary>
/// How a sound fades with distance: full volume within <paramref name="Near"/> metres, silent from <paramref name="Far"/>
/// metres on.
/// </summary>
/// <param name="Blend">1: volume and pan follow the position. 0: the sound is the same everywhere</param>
public readonly record struct AudioRange(float Near, float Far, float Blend = 1)
{
    /// <summary>For a fight between units.</summary>
    public static readonly AudioRange Field = new(3, 40);

    /// <summary>For a fight between battleships.</summary>
    public static readonly AudioRange Space = new(20, 100);
}

/// <summary>
/// Plays music and sounds. Works the same without a loudspeaker: sounds end after their length, fades run, and the state can
/// be asked for.
/// </summary>
public interface IAudio
{
    /// <summary>Advances by real seconds. Called once per picture.</summary>
    void Update(float seconds);

    /// <summary>Stops everything at once and restores the default volumes.</summary>
    void Reset();

    void SetVolume(AudioKind kind, float volume);

    /// <summary>Muted sounds keep running silently.</summary>
    void Mute(AudioKind kind, bool muted);

    /// <summary>The piece that plays, or that begins once the last one has faded.</summary>
    AudioClip? Music { get; }

    /// <summary>
    /// Fades out the current piece, then fades in the new one; null ends the music. Does nothing when the piece is already
    /// playing.
    /// </summary>
    void PlayMusic(AudioClip? clip, float fadeSeconds);

    /// <summary>
    /// How hot the fight is, which brings in the second layer of battle music: 0 with no foe in sight, 0.4 with one,
    /// 1 when shots land. The music rises at once and calms down only after some quiet seconds.
    /// </summary>
    float Heat { get; set; }

    /// <summary>Sets the listener's position and rotation in the world.</summary>
    void Listen(Vector3 position, Quaternion rotation);

    /// <summary>Plays a sound that has no position, over whatever is playing.</summary>
    Voice Play(AudioClip clip, float volume = 1, float pitch = 1);

    /// <summary>
    /// Plays at a place in the world. Of one clip only the nearest few are heard. A looping clip sounds until it is stopped.
    /// </summary>
    Voice PlayAt(AudioClip clip, Vector3 position, AudioRange range, float volume = 1, float pitch = 1);

    bool IsPlaying(Voice voice);
    void Move(Voice voice, Vector3 position);
    void Change(Voice voice, float volume, float pitch);
    void Stop(Voice voice);

    /// <summary>How many sounds of the clip play now.</summary>
    int Count(AudioClip clip);
}
