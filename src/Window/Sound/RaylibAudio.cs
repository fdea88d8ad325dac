using System.Collections.Concurrent;
using OVMod.Engine;
using OVMod.Engine.Content;
using Raylib_cs;

namespace OVMod.Window;

/// <summary>Plays the sounds of the game's mixer. Short sounds are played from memory; loops and music are decoded while they play.</summary>
internal sealed class RaylibAudio : AudioMixer, IDisposable
{
    /// <summary>The volume that a stopped sound keeps from one frame to the next. Stopping it at once would click.</summary>
    private const float FadeShare = 0.45f;

    private const string EffectBundle = "program/sounds";

    private struct Player
    {
        public LoadedSound? From;
        public Sound Sound;
        public LongSound? Loop;
        public float Volume;
    }

    /// <summary>The longest times that the game waits for the sound device to open and to close. A sound server that hangs or was restarted never answers.</summary>
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(3), s_lastPatience = TimeSpan.FromSeconds(1);

    private readonly ConcurrentDictionary<AudioTake, Lazy<LoadedSound>> m_loaded = [];
    private readonly Player[] m_players = new Player[MostVoices];
    private readonly List<Player> m_fading = [];
    private readonly LongSounds m_long = new();
    private readonly Task m_preparation;
    private LongSound?[] m_music = [];
    private volatile bool m_isClosing;

    private RaylibAudio(ContentFolder content) => m_preparation = Task.Run(() => Prepare(content));

    /// <summary>Opens the sound device. Returns null when there is none; the game's own mixer then keeps the time without sound.</summary>
    public static RaylibAudio? Open(ContentFolder content)
    {
        AlsaLog.Silence();
        Raylib.SetTraceLogLevel(TraceLogLevel.None);
        var hasAnswered = Wait("Sound's begin", Raylib.InitAudioDevice, s_patience);
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        if (hasAnswered && Raylib.IsAudioDeviceReady())
        {
            Raylib.SetMasterVolume(MasterVolume);
            return new RaylibAudio(content);
        }
        Log.Warning("No sound device: the game plays in silence");
        return null;
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        for (var i = m_fading.Count - 1; i >= 0; i--)
        {
            var player = m_fading[i];
            player.Volume *= FadeShare;
            if (player.Volume > 0.005f && Raylib.IsSoundPlaying(player.Sound))
            {
                Raylib.SetSoundVolume(player.Sound, player.Volume);
                m_fading[i] = player;
                continue;
            }
            Raylib.StopSound(player.Sound);
            player.From!.Free.Push(player.Sound);
            m_fading.RemoveAt(i);
        }
    }

    public void Dispose()
    {
        m_isClosing = true;
        if (!Wait("Sound's end", Close, s_lastPatience))
            Log.Warning("The sound device does not close");
    }

    /// <summary>Returns false when the work is not done in time. It goes on then, on its own thread.</summary>
    private static bool Wait(string name, ThreadStart work, TimeSpan patience)
    {
        var thread = new Thread(work) { IsBackground = true, Name = name };
        thread.Start();
        return thread.Join(patience);
    }

    private void Close()
    {
        m_preparation.Wait();
        Reset();
        m_long.Dispose();
        foreach (var sound in m_loaded.Values)
            sound.Value.Unload();
        m_loaded.Clear();
        m_fading.Clear();
        Raylib.CloseAudioDevice();
    }

    protected override void StartSound(int slot, AudioClip clip, AudioTake take, float volume, float pan, float pitch)
    {
        ref var player = ref m_players[slot];
        if (clip.Loops)
        {
            player.Loop = m_long.Start(clip, [take])[0];
            SetSound(slot, volume, pan, pitch);
            return;
        }
        var loaded = Load(clip, take);
        if (!loaded.TryTake(out player.Sound))
            return;
        player.From = loaded;
        SetSound(slot, volume, pan, pitch);
        Raylib.PlaySound(player.Sound);
    }

    protected override void SetSound(int slot, float volume, float pan, float pitch)
    {
        ref var player = ref m_players[slot];
        player.Loop?.Set(volume, pan, pitch);
        if (player.From == null)
            return;
        player.Volume = volume;
        Raylib.SetSoundVolume(player.Sound, volume);
        Raylib.SetSoundPan(player.Sound, 0.5f - 0.5f * pan); // Raylib's pan goes from right to left
        Raylib.SetSoundPitch(player.Sound, pitch);
    }

    protected override void StopSound(int slot)
    {
        m_players[slot].Loop?.Stop();
        if (m_players[slot].From != null)
            m_fading.Add(m_players[slot]);
        m_players[slot] = default;
    }

    protected override void StartMusic(AudioClip? clip)
    {
        foreach (var layer in m_music)
            layer?.Stop();
        m_music = clip == null ? [] : m_long.Start(clip, clip.Takes);
    }

    protected override void SetMusic(int layer, float volume) => m_music[layer]?.Set(volume, 0, 1);

    /// <summary>Loads all effects in advance, because decoding one takes some milliseconds.</summary>
    private void Prepare(ContentFolder content)
    {
        if (content.Open(EffectBundle) is not { } bundle)
            return;
        foreach (var name in AudioClip.Names(bundle))
        {
            if (AudioClip.Load(bundle, name) is not { Loops: false } clip)
                continue;
            foreach (var take in clip.Takes)
            {
                if (m_isClosing)
                    return;
                Load(clip, take);
            }
        }
    }

    private LoadedSound Load(AudioClip clip, AudioTake take) =>
        (m_loaded.TryGetValue(take, out var loaded) ? loaded : LoadFirst(clip, take)).Value;

    private Lazy<LoadedSound> LoadFirst(AudioClip clip, AudioTake take) =>
        m_loaded.GetOrAdd(take, new Lazy<LoadedSound>(() => new LoadedSound(clip, take)));
}
