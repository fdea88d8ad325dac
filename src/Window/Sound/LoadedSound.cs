/*
 * Decodes one take into a source sound and lends out aliases of it, which share its samples but
 * play independently; the borrower pushes an alias onto Free when it has finished.
 */
using OVMod.Engine;
using Raylib_cs;

namespace OVMod.Window;

/// <summary>A sound in memory. Sounds that overlap need a player each.</summary>
internal sealed class LoadedSound
{
    /// <summary>
    /// Stays at its default, with FrameCount 0, if decoding fails; TryTake and Unload test for
    /// that.
    /// </summary>
    private readonly Sound m_source;
    private readonly List<Sound> m_players = [];

    public unsafe LoadedSound(AudioClip clip, AudioTake take)
    {
        var bytes = clip.Read(take).Span;
        // Raylib picks the decoder by this ending. It reads up to a zero byte, which C# places
        // after u8 literals.
        var ending = take.File.EndsWith(".wav", StringComparison.Ordinal) ? ".wav"u8 : ".qoa"u8;
        fixed (byte* data = bytes, type = ending)
        {
            var wave = Raylib.LoadWaveFromMemory((sbyte*)type, data, bytes.Length);
            if (wave.Data != null)
                m_source = Raylib.LoadSoundFromWave(wave);
            Raylib.UnloadWave(wave);
        }
        if (m_source.FrameCount == 0)
            Log.Warning($"Sound {take.File} cannot be read");
    }

    public Stack<Sound> Free { get; } = new();

    /// <summary>Returns a free player. Returns false when the sound's file cannot be read.</summary>
    public bool TryTake(out Sound sound)
    {
        sound = default;
        if (m_source.FrameCount == 0)
            return false;
        if (Free.TryPop(out sound))
            return true;
        m_players.Add(sound = Raylib.LoadSoundAlias(m_source));
        return true;
    }

    public void Unload()
    {
        // Aliases go first, because they point into the samples of the source.
        foreach (var sound in m_players)
            Raylib.UnloadSoundAlias(sound);
        if (m_source.FrameCount > 0)
            Raylib.UnloadSound(m_source);
    }
}
