using System.Collections.Concurrent;
using OVMod.Engine;
using OVMod.Engine.Content;
using Raylib_cs;

namespace OVMod.Window;

/// <summary>The loudspeaker behind the game's mixer. Single sounds play from memory, loops and music while they are unpacked.</summary>
internal sealed class RaylibAudio : AudioMixer, IDisposable
{
    /// <summary>What is left, a picture later, of a sound that was cut off: a hard end would click.</summary>
    private const float FadeShare = 0.45f;

    private const string EffectBundle = "program/sounds";

    private struct Player
    {
        public LoadedSound? From;
        public Sound Sound;
        public LongSound? Loop;
        public float Volume;
    }

    private readonly ConcurrentDictionary<AudioTake, Lazy<LoadedSound>> _loaded = [];
    private readonly Player[] _players = new Player[MostVoices];
    private readonly List<Player> _fading = [];
    private readonly LongSounds _long = new();
    private readonly Task _preparation;
    private LongSound?[] _music = [];
    private volatile bool _isClosing;

    private RaylibAudio(ContentFolder content) => _preparation = Task.Run(() => Prepare(content));

    /// <summary>None on a machine without sound: the game's own mixer then keeps time in silence.</summary>
    public static RaylibAudio? Open(ContentFolder content)
    {
        AlsaLog.Silence();
        Raylib.SetTraceLogLevel(TraceLogLevel.None);
        Raylib.InitAudioDevice();
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        if (Raylib.IsAudioDeviceReady()) return new RaylibAudio(content);
        Log.Info("No sound device: the game plays in silence");
        return null;
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        for (int i = _fading.Count - 1; i >= 0; i--)
        {
            Player player = _fading[i];
            player.Volume *= FadeShare;
            if (player.Volume > 0.005f && Raylib.IsSoundPlaying(player.Sound))
            {
                Raylib.SetSoundVolume(player.Sound, player.Volume);
                _fading[i] = player;
                continue;
            }
            Raylib.StopSound(player.Sound);
            player.From!.Free.Push(player.Sound);
            _fading.RemoveAt(i);
        }
    }

    public void Dispose()
    {
        _isClosing = true;
        _preparation.Wait();
        Reset();
        _long.Dispose();
        foreach (Lazy<LoadedSound> sound in _loaded.Values) sound.Value.Unload();
        _loaded.Clear();
        _fading.Clear();
        Raylib.CloseAudioDevice();
    }

    protected override void StartSound(int slot, AudioClip clip, AudioTake take, float volume, float pan, float pitch)
    {
        ref Player player = ref _players[slot];
        if (clip.Loops)
        {
            player.Loop = _long.Start(clip, [take])[0];
            SetSound(slot, volume, pan, pitch);
            return;
        }
        LoadedSound loaded = Load(clip, take);
        if (!loaded.TryTake(out player.Sound)) return;
        player.From = loaded;
        SetSound(slot, volume, pan, pitch);
        Raylib.PlaySound(player.Sound);
    }

    protected override void SetSound(int slot, float volume, float pan, float pitch)
    {
        ref Player player = ref _players[slot];
        player.Loop?.Set(volume, pan, pitch);
        if (player.From == null) return;
        player.Volume = volume;
        Raylib.SetSoundVolume(player.Sound, volume);
        Raylib.SetSoundPan(player.Sound, 0.5f - 0.5f * pan); // the library counts from right to left
        Raylib.SetSoundPitch(player.Sound, pitch);
    }

    protected override void StopSound(int slot)
    {
        _players[slot].Loop?.Stop();
        if (_players[slot].From != null) _fading.Add(_players[slot]);
        _players[slot] = default;
    }

    protected override void StartMusic(AudioClip? clip)
    {
        foreach (LongSound? layer in _music) layer?.Stop();
        _music = clip == null ? [] : _long.Start(clip, clip.Takes);
    }

    protected override void SetMusic(int layer, float volume) => _music[layer]?.Set(volume, 0, 1);

    /// <summary>Unpacking takes some milliseconds a sound: too long for the middle of a fight.</summary>
    private void Prepare(ContentFolder content)
    {
        if (content.Open(EffectBundle) is not { } bundle) return;
        foreach (string name in AudioClip.Names(bundle))
        {
            if (AudioClip.Load(bundle, name) is not { Loops: false } clip) continue;
            foreach (AudioTake take in clip.Takes)
            {
                if (_isClosing) return;
                Load(clip, take);
            }
        }
    }

    private LoadedSound Load(AudioClip clip, AudioTake take) =>
        (_loaded.TryGetValue(take, out Lazy<LoadedSound>? loaded) ? loaded : LoadFirst(clip, take)).Value;

    private Lazy<LoadedSound> LoadFirst(AudioClip clip, AudioTake take) =>
        _loaded.GetOrAdd(take, new Lazy<LoadedSound>(() => new LoadedSound(clip, take)));
}
