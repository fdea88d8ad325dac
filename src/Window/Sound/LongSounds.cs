using OVMod.Engine;
using Raylib_cs;

namespace OVMod.Window;

/// <summary>
/// Mixes music and loops into one stream, on a thread of its own. So they continue while the game loads, and the layers of a
/// piece stay exactly together.
/// </summary>
internal sealed class LongSounds : IDisposable
{
    /// <summary>The size of a buffer. Two of them are always filled, which is 170 ms of sound.</summary>
    private const int Frames = 4096;

    private readonly List<LongSound> m_playing = [];
    private readonly float[] m_mix = new float[Frames * 2];
    private readonly AudioStream m_stream;
    private readonly Thread m_thread;
    private volatile bool m_isClosing;

    public LongSounds()
    {
        Raylib.SetAudioStreamBufferSizeDefault(Frames);
        m_stream = Raylib.LoadAudioStream(LongSound.Rate, 32, 2);
        Raylib.SetAudioStreamBufferSizeDefault(0);
        Raylib.PlayAudioStream(m_stream);
        m_thread = new Thread(Run) { IsBackground = true, Name = "Long sounds", Priority = ThreadPriority.AboveNormal };
        m_thread.Start();
    }

    /// <summary>Starts several takes at the same moment. Each is silent until its volume is set, and null if its file is damaged.</summary>
    public LongSound?[] Start(AudioClip clip, IReadOnlyList<AudioTake> takes)
    {
        var sounds = new LongSound?[takes.Count];
        for (var i = 0; i < sounds.Length; i++)
        {
            try
            {
                sounds[i] = new LongSound(new QoaDecoder(clip.Read(takes[i])), clip.Loops);
            }
            catch (Exception e) when (e is InvalidDataException or FileNotFoundException)
            {
                Log.Warning($"Sound {takes[i].File}: {e.Message}");
            }
        }
        lock (m_playing)
            foreach (var sound in sounds)
                if (sound != null)
                    m_playing.Add(sound);
        return sounds;
    }

    public void Dispose()
    {
        m_isClosing = true;
        m_thread.Join();
        Raylib.UnloadAudioStream(m_stream);
    }

    private unsafe void Run()
    {
        while (!m_isClosing)
        {
            while (Raylib.IsAudioStreamProcessed(m_stream))
            {
                Array.Clear(m_mix);
                lock (m_playing)
                    for (var i = m_playing.Count - 1; i >= 0; i--)
                    {
                        m_playing[i].Mix(m_mix);
                        if (m_playing[i].IsOver)
                            m_playing.RemoveAt(i);
                    }
                fixed (float* mix = m_mix)
                    Raylib.UpdateAudioStream(m_stream, mix, Frames);
            }
            Thread.Sleep(5);
        }
    }
}
