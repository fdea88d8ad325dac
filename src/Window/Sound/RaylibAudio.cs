using OVMod.Engine;
using Raylib_cs;

namespace OVMod.Window;

/// <summary>The loudspeaker behind the game's mixer. Single sounds play from memory, loops and music while they are unpacked.</summary>
internal sealed class RaylibAudio : AudioMixer, IDisposable
{
    /// <summary>What is left, a picture later, of a sound that was cut off: a hard end would click.</summary>
    private const float FadeShare = 0.45f;

    private struct Player
    {
        public LoadedSound? From;
        public Sound Sound;
        public LongSound? Loop;
        public float Volume;
    }

    private readonly Dictionary<AudioTake, LoadedSound> _loaded = [];
    private readonly Player[] _players = new Player[MostVoices];
    private readonly List<Player> _fading = [];
    private readonly LongSounds _long = new();
    private LongSound?[] _music = [];

    private RaylibAudio() { }

    /// <summary>None on a machine without sound: the game's own mixer then keeps time in silence.</summary>
    public static RaylibAudio? Open()
    {
        AlsaLog.Silence();
        Raylib.SetTraceLogLevel(TraceLogLevel.None);
        Raylib.InitAudioDevice();
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        if (Raylib.IsAudioDeviceReady()) return new RaylibAudio();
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
        Reset();
        _long.Dispose();
        foreach (LoadedSound sound in _loaded.Values) sound.Unload();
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
        if (!_loaded.TryGetValue(take, out LoadedSound? loaded)) _loaded[take] = loaded = new LoadedSound(clip, take);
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
}
