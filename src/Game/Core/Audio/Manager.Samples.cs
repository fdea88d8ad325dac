/*
 * Lets WAV files in a folder beside the program stand in for the clips that callers ask to play.
 * While m_usingSample is set, DEV_LOAD_SAMPLES has to run before any sound is played, since its
 * routine fills m_samples and then registers the interface sounds. After that, SampleOf swaps
 * clips by name just before they are played.
 */
using System.Buffers.Binary;
using System.IO.Compression;

namespace OVMod.Audio;

// For sound designers: replaces every effect by a recording of the same name, to try it in the game.
public sealed partial class Manager
{
    /// <summary>Has an effect only on Windows and macOS.</summary>
    public bool m_usingSample;

    /// <summary>
    /// Keys are file names without extension and are case-sensitive: "Click.wav" does not replace a
    /// clip named "click".
    /// </summary>
    private readonly Dictionary<string, AudioClip> m_samples = new(StringComparer.Ordinal);

    private static string DEV_SAMPLE_PATH => Path.Combine(AppContext.BaseDirectory, "audio_sample");

    /// <summary>Reads all recordings, one per tick, and then calls back.</summary>
    public void DEV_LOAD_SAMPLES(Action? callback)
    {
        if (!m_usingSample)
        {
            callback?.Invoke();
            return;
        }
        Logger.Warning("Load sfx files...");
        // A missing folder counts as an empty one, so the callback still comes.
        Run(LoadSamples(Directory.Exists(DEV_SAMPLE_PATH) ? Directory.GetFiles(DEV_SAMPLE_PATH, "*.wav") : [], callback));
    }

    public AudioClip? DEV_GET_SAMPLE_CLIP(string clipName)
    {
        if (m_samples.TryGetValue(clipName, out var sample))
            return sample;
        Logger.Error("Invalid sample clip - " + clipName);
        return null;
    }

    /// <summary>
    /// With samples on, a clip without a recording becomes null and stays silent; it does not fall
    /// back to the built-in sound.
    /// </summary>
    private AudioClip? SampleOf(AudioClip? clip) => clip is null || !m_usingSample ? clip : DEV_GET_SAMPLE_CLIP(clip.Name);

    private IEnumerator<Wait> LoadSamples(string[] files, Action? callback)
    {
        m_samples.Clear();
        foreach (var file in files)
        {
            Logger.Trace(file);
            var name = Path.GetFileNameWithoutExtension(file);
            if (!m_samples.ContainsKey(name) && ReadSample(file, name) is { } clip)
            {
                m_samples.Add(name, clip);
                Logger.Trace("Add to sample dict - " + name);
            }
            yield return Wait.Frame;
        }
        // Initialize skips this when samples are on, because the lookup needs the filled
        // dictionary.
        PrepareUISfxClips();
        callback?.Invoke();
    }

    /// <summary>Reads a recording and wraps it in a bundle, since sounds are loaded from bundles.</summary>
    private static AudioClip? ReadSample(string file, string name)
    {
        try
        {
            var wav = File.ReadAllBytes(file);
            // Assumes a 44-byte header with the bytes per second at offset 28: 176,444 bytes at
            // 176,400 per second give 1 second.
            var seconds = (wav.Length - 44f) / BinaryPrimitives.ReadInt32LittleEndian(wav.AsSpan(28));
            var (about, text) = AudioClip.Describe(name, AudioKind.Effect, false, [new AudioTake(name + ".wav", seconds, 1)], null);
            var zip = new MemoryStream();
            // Disposing the archive writes its directory, so the bytes are taken only after this
            // block.
            using (var archive = new ZipArchive(zip, ZipArchiveMode.Create, leaveOpen: true))
            {
                // The first entry must be closed before the next opens, as an archive being
                // created allows one open entry.
                using (var writer = new StreamWriter(archive.CreateEntry(about).Open()))
                    writer.Write(text);
                using var sound = archive.CreateEntry(name + ".wav").Open();
                sound.Write(wav);
            }
            return AudioClip.Load(Engine.Content.Bundle.FromBytes(zip.ToArray(), "audio_sample"), name);
        }
        catch (Exception e) when (e is IOException or ArgumentOutOfRangeException or InvalidDataException)
        {
            Logger.Error($"{file}: {e.Message}");
            return null;
        }
    }
}
