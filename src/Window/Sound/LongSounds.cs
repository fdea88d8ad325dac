using OVMod.Engine;
using Raylib_cs;

namespace OVMod.Window;

/// <summary>
/// Music and loops, mixed into one stream by a thread of their own: they go on while the game is busy loading, and the
/// layers of a piece stay together to the sample.
/// </summary>
internal sealed class LongSounds : IDisposable
{
    /// <summary>Two of these are always waiting, 170 ms in all. A device that asks for more at once is not known.</summary>
    private const int Frames = 4096;

    private readonly List<LongSound> _playing = [];
    private readonly float[] _mix = new float[Frames * 2];
    private readonly AudioStream _stream;
    private readonly Thread _thread;
    private volatile bool _isClosing;

    public LongSounds()
    {
        Raylib.SetAudioStreamBufferSizeDefault(Frames);
        _stream = Raylib.LoadAudioStream(LongSound.Rate, 32, 2);
        Raylib.SetAudioStreamBufferSizeDefault(0);
        Raylib.PlayAudioStream(_stream);
        _thread = new Thread(Run) { IsBackground = true, Name = "Long sounds", Priority = ThreadPriority.AboveNormal };
        _thread.Start();
    }

    /// <summary>Starts the takes together; each is silent until it is given a volume. A damaged file is left out.</summary>
    public LongSound?[] Start(AudioClip clip, IReadOnlyList<AudioTake> takes)
    {
        var sounds = new LongSound?[takes.Count];
        for (int i = 0; i < sounds.Length; i++)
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
        lock (_playing)
            foreach (LongSound? sound in sounds)
                if (sound != null) _playing.Add(sound);
        return sounds;
    }

    public void Dispose()
    {
        _isClosing = true;
        _thread.Join();
        Raylib.UnloadAudioStream(_stream);
    }

    private unsafe void Run()
    {
        while (!_isClosing)
        {
            while (Raylib.IsAudioStreamProcessed(_stream))
            {
                Array.Clear(_mix);
                lock (_playing)
                    for (int i = _playing.Count - 1; i >= 0; i--)
                    {
                        _playing[i].Mix(_mix);
                        if (_playing[i].IsOver) _playing.RemoveAt(i);
                    }
                fixed (float* mix = _mix) Raylib.UpdateAudioStream(_stream, mix, Frames);
            }
            Thread.Sleep(5);
        }
    }
}
