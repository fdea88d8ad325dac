using OVMod.Engine;
using Raylib_cs;

namespace OVMod.Window;

/// <summary>A take in memory, and its players: each overlapping play needs one of its own.</summary>
internal sealed class LoadedSound
{
    private readonly Sound _source;
    private readonly List<Sound> _players = [];

    public unsafe LoadedSound(AudioClip clip, AudioTake take)
    {
        ReadOnlySpan<byte> bytes = clip.Read(take).Span;
        ReadOnlySpan<byte> ending = take.File.EndsWith(".wav", StringComparison.Ordinal) ? ".wav"u8 : ".qoa"u8;
        fixed (byte* data = bytes, type = ending)
        {
            Wave wave = Raylib.LoadWaveFromMemory((sbyte*)type, data, bytes.Length);
            if (wave.Data != null) _source = Raylib.LoadSoundFromWave(wave);
            Raylib.UnloadWave(wave);
        }
        if (_source.FrameCount == 0) Log.Warning($"Sound {take.File} cannot be read");
    }

    public Stack<Sound> Free { get; } = new();

    /// <summary>False when the file could not be read: the sound is left out.</summary>
    public bool TryTake(out Sound sound)
    {
        sound = default;
        if (_source.FrameCount == 0) return false;
        if (Free.TryPop(out sound)) return true;
        _players.Add(sound = Raylib.LoadSoundAlias(_source));
        return true;
    }

    public void Unload()
    {
        foreach (Sound sound in _players) Raylib.UnloadSoundAlias(sound);
        if (_source.FrameCount > 0) Raylib.UnloadSound(_source);
    }
}
