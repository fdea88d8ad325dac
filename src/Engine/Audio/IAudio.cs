namespace OVMod.Engine;

/// <summary>A sound that was started. It may be asked about and changed at any time, also after it has ended.</summary>
public readonly record struct Voice(int Slot, int Number);

/// <summary>
/// How a sound fills the space round its place: full within <paramref name="Near"/>, gone at <paramref name="Far"/>.
/// </summary>
/// <param name="Blend">1: the place decides all. 0: it decides nothing, the sound is everywhere.</param>
public readonly record struct AudioRange(float Near, float Far, float Blend = 1)
{
    /// <summary>For a fight between units.</summary>
    public static readonly AudioRange Field = new(3, 40);

    /// <summary>For a fight between battleships.</summary>
    public static readonly AudioRange Space = new(20, 100);
}

/// <summary>
/// All that is heard. Works the same without a loudspeaker: sounds take their time, fades run, and what plays can be asked.
/// </summary>
public interface IAudio
{
    /// <summary>Moves on by real seconds; once a picture.</summary>
    void Update(float seconds);

    /// <summary>Ends everything at once and forgets the settings.</summary>
    void Reset();

    float GetVolume(AudioKind kind);
    void SetVolume(AudioKind kind, float volume);
    bool IsMuted(AudioKind kind);

    /// <summary>Muted sounds go on in silence.</summary>
    void Mute(AudioKind kind, bool muted);

    /// <summary>The piece that plays, or that begins once the last one has faded.</summary>
    AudioClip? Music { get; }

    /// <summary>False in the silence between two pieces and after the end of one that does not repeat.</summary>
    bool IsMusicPlaying { get; }

    /// <summary>
    /// Fades out what plays, then fades in the new piece, or nothing. The piece that plays already goes on undisturbed.
    /// </summary>
    void PlayMusic(AudioClip? clip, float fadeSeconds);

    /// <summary>
    /// How hot the fight is, which brings in the second layer of battle music: 0 with no foe in sight, 0.4 with one,
    /// 1 when shots land. The music rises at once and calms down only after some quiet seconds.
    /// </summary>
    float Heat { get; set; }

    /// <summary>Sets the listener's position and rotation in the world.</summary>
    void Listen(Vector3 position, Quaternion rotation);

    /// <summary>Plays over whatever sounds already, without a place.</summary>
    Voice Play(AudioClip clip, float volume = 1, float pitch = 1);

    /// <summary>
    /// Plays at a place in the world. Of one clip only the nearest few are heard. A looping clip sounds until it is stopped.
    /// </summary>
    Voice PlayAt(AudioClip clip, Vector3 position, AudioRange range, float volume = 1, float pitch = 1);

    bool IsPlaying(Voice voice);
    void Move(Voice voice, Vector3 position);
    void Change(Voice voice, float volume, float pitch);
    void Stop(Voice voice);
    void StopAll(AudioKind kind);

    /// <summary>How many sounds of the clip play now.</summary>
    int Count(AudioClip clip);
}
