using OVMod.Engine.Rendering;
using OVMod.Engine.Templates;
using OVMod.Template;
using OVMod.UI;

namespace OVMod.Audio;

/// <summary>Plays music, interface sounds and sounds of the world, and moves the listener.</summary>
[Order(Orders.Cameras + 10)]
public sealed partial class Manager : SystemSingleton<Manager>
{
    public sealed class UISfxInfo
    {
        public SfxType m_type;
        public AudioClip? m_clip;
    }

    /// <summary>A clip with the volume at which it is played.</summary>
    public sealed class OverEffect(AudioClip? audioClip, float volume)
    {
        public readonly AudioClip? m_audioClip = audioClip;
        public readonly float m_volume = volume;
    }

    public enum FadeType
    {
        NONE = 0,
        FADE_IN = 1,
        FADE_OUT = 2,
    }

    /// <summary>The music's volume relative to the other sounds.</summary>
    public const float BGM_FACTOR = 0.5f;

    private const string MusicBundle = "bgm";

    /// <summary>The sounds that controls ask for by kind.</summary>
    public UISfxInfo[] m_uiSfxInfo = [];

    /// <summary>The template of a <see cref="Player"/>, and the object that holds all of them.</summary>
    public NodeTemplate? m_effectPrefab;
    public Node? m_effectGroup;

    private readonly Dictionary<SfxType, AudioClip?> m_uiSfxClips = [];
    private readonly List<Player> m_poolList = [], m_usedList = [];
    private int m_instanceCount;
    private float m_bgmVolume = 1;
    private string? m_bgmCurrent;
    private AssetManager.Bundle? m_bgmBundle;
    private Node? m_audioListenerTransform, m_audioListenerSrcTransform;

    public bool IsMutedEffect { get; private set; }

    private static IAudio Mixer => AudioMixer.Main;

    public void MuteMusic(bool mute) => Mixer.Mute(AudioKind.Music, mute);

    public void MuteEffect(bool mute)
    {
        IsMutedEffect = Engine.Ui.UiSounds.IsMuted = mute;
        Mixer.Mute(AudioKind.Effect, mute);
    }

    public void ApplyMusicVolume()
    {
        m_bgmVolume = App.BGVolume;
        Mixer.SetVolume(AudioKind.Music, m_bgmVolume * BGM_FACTOR);
    }

    public void ApplyEffectVolume()
    {
        Mixer.SetVolume(AudioKind.Effect, App.FXVolume);
        Mixer.SetVolume(AudioKind.Interface, App.FXVolume);
    }

    /// <summary>Fades to another piece of music. The last call counts, even during a fade.</summary>
    public void PlayMusic(string? audioClip, float fadeTime)
    {
        if (string.IsNullOrEmpty(audioClip))
        {
            StopMusic(fadeTime);
            return;
        }
        if (m_bgmCurrent == audioClip)
            return;
        Forget();
        var clip = AssetManager.Instance?.LoadAsset<AudioClip>(MusicBundle, audioClip, out m_bgmBundle);
        // Loading a missing piece takes no reference to its bundle, so there is none to release.
        (m_bgmCurrent, m_bgmBundle) = clip is null ? (null, null) : (audioClip, m_bgmBundle);
        Mixer.PlayMusic(clip, fadeTime);
    }

    /// <summary>Plays a piece that comes with the program, for the time before the music's bundle is downloaded.</summary>
    public void PlayProgramMusic(AudioClip? clip, float fadeTime)
    {
        Forget();
        Mixer.PlayMusic(clip, fadeTime);
    }

    public void StopMusic(float fadeTime)
    {
        Forget();
        Mixer.PlayMusic(null, fadeTime);
    }

    public void PlayEffect(AudioClip? clip, Vector3 position)
    {
        if (clip is null || IsMutedEffect || TakePlayer() is not { } player)
            return;
        player.Node.SetActive(true);
        player.Play(SampleOf(clip), position, 1);
        m_usedList.Add(player);
    }

    public void PlayEffect(AudioSource? source, AudioClip? clip)
    {
        if (source.Alive() && !IsMutedEffect && SampleOf(clip) is { } sound)
            source.PlayOnce(sound);
    }

    public void PlayUISfx(AudioClip? clip, float volume = 1)
    {
        if (!IsMutedEffect && SampleOf(clip) is { } sound)
            Mixer.Play(sound, volume);
    }

    public void PlayUISfx(SfxType type)
    {
        if (m_uiSfxClips.TryGetValue(type, out var clip))
            PlayUISfx(clip);
        else if (type != SfxType.NONE)
            Logger.Error("Invalid ui sfx type - " + type);
    }

    /// <summary>Stops the sounds of the world. Music and interface go on, and an object's own sounds end with it.</summary>
    public void StopAll()
    {
        foreach (var player in m_usedList)
            if (player.IsPlaying)
                player.Stop();
    }

    public void SetListener(Node? transform)
    {
        m_audioListenerSrcTransform = transform;
        if (transform is null && m_audioListenerTransform.Alive())
            (m_audioListenerTransform.Position, m_audioListenerTransform.Rotation) = (Vector3.Zero, Quaternion.Identity);
    }

    public void SetListener(Camera? camera) => SetListener(camera?.Node);

    /// <summary>Stops moving the listener with its object, and leaves it where it is.</summary>
    public void ResetListener() => m_audioListenerSrcTransform = null;

    public void PrepareUISfxClips()
    {
        foreach (var info in m_uiSfxInfo)
            if (!m_uiSfxClips.TryAdd(info.m_type, SampleOf(info.m_clip)))
                Logger.Error("Already exist sfx in table - type:" + info.m_type);
    }

    protected override void Initialize()
    {
        base.Initialize();
        m_audioListenerTransform = new Node("LISTENER", Node);
        m_audioListenerTransform.Add<AudioListener>();
        m_uiSfxClips.Clear();
        m_usingSample &= OperatingSystem.IsWindows() || OperatingSystem.IsMacOS();
        if (!m_usingSample)
            PrepareUISfxClips();
    }

    protected override void OnLateUpdate()
    {
        FollowListener();
        for (var i = 0; i < m_usedList.Count;)
        {
            var player = m_usedList[i];
            if (player.IsPlaying)
            {
                i++;
                continue;
            }
            m_usedList.RemoveAt(i);
            player.Node.SetActive(false);
            m_poolList.Add(player);
        }
    }

    private void FollowListener()
    {
        if (!m_audioListenerSrcTransform.Alive() || !m_audioListenerTransform.Alive())
            return;
        m_audioListenerTransform.WorldPosition = m_audioListenerSrcTransform.WorldPosition;
        m_audioListenerTransform.WorldRotation = m_audioListenerSrcTransform.WorldRotation;
    }

    /// <summary>Takes a free player, or creates one.</summary>
    private Player? TakePlayer()
    {
        if (m_poolList.Count > 0)
        {
            var player = m_poolList[^1];
            m_poolList.RemoveAt(m_poolList.Count - 1);
            return player;
        }
        return m_effectPrefab?.Instantiate(m_effectGroup ?? Node, Utils.Format("AUDIO_EFFECT_{0:00}", m_instanceCount++)).Get<Player>();
    }

    private void Forget()
    {
        if (m_bgmBundle is not null)
            AssetManager.Instance?.UnloadAsset(null, m_bgmBundle);
        (m_bgmBundle, m_bgmCurrent) = (null, null);
    }
}
