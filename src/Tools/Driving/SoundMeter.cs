/*
 * Takes the place of a real audio output: the mixer's calls start, change and stop tapes, and
 * Update adds up the playing ones into a stereo buffer for the time that has passed. The buffer is
 * only measured, for its peak and its power, and then dropped. ToString turns the figures gathered
 * over all updates into decibels.
 */
using System.Globalization;
using System.Runtime.InteropServices;

namespace OVMod.Tools.Driving;

/// <summary>Mixes the game's sound as a loudspeaker would, also without a window, and measures it.</summary>
public sealed class SoundMeter : AudioMixer
{
    private readonly Tape?[] m_voices = new Tape?[MostVoices];
    /// <summary>
    /// Holds sounds and music layers alike. A stopped or finished tape leaves it at the end of an
    /// Update, though its slot may still refer to it.
    /// </summary>
    private readonly List<Tape> m_playing = [];
    private Tape?[] m_music = [];
    /// <summary>
    /// The sum of squared samples and their number. Left and right count separately, so the
    /// quotient is the mean power of one channel.
    /// </summary>
    private double m_power, m_frames;
    private float m_peak;

    /// <summary>The peak of each frame.</summary>
    private readonly List<float> m_peaks = [];

    public override void Update(float seconds)
    {
        base.Update(seconds);
        // Left and right samples alternate, hence the doubled length.
        var mix = new float[(int)(seconds * LongSound.Rate) * 2];
        foreach (var sound in m_playing)
            sound.Mix(mix);
        m_playing.RemoveAll(static sound => sound.IsOver);
        var peak = 0f;
        foreach (var sample in mix)
        {
            // The sum is not clipped, so loud mixes can read above 0 dB.
            peak = Math.Max(peak, Math.Abs(sample) * MasterVolume);
            m_power += sample * sample * MasterVolume * MasterVolume;
        }
        m_frames += mix.Length;
        m_peak = Math.Max(m_peak, peak);
        m_peaks.Add(peak);
    }

    public override string ToString()
    {
        // Sorting in place loses the order of the frames, which nothing else needs. With 200
        // peaks, index 198 is read, the second highest. At least one Update must have come before.
        m_peaks.Sort();
        return string.Create(CultureInfo.InvariantCulture,
            $"peak {Decibels(m_peak):0.0} dB of full scale, one frame in a hundred above {Decibels(m_peaks[m_peaks.Count * 99 / 100]):0.0}, on average {Decibels(Math.Sqrt(m_power / Math.Max(m_frames, 1))):0.0}");
    }

    protected override void StartSound(int slot, AudioClip clip, AudioTake take, float volume, float pan, float pitch)
    {
        m_voices[slot] = Start(clip, take);
        // A new tape has no volume on either side and would stay silent without this.
        SetSound(slot, volume, pan, pitch);
    }

    protected override void SetSound(int slot, float volume, float pan, float pitch) => m_voices[slot]?.Set(volume, pan, pitch);

    protected override void StopSound(int slot)
    {
        m_voices[slot]?.Stop();
        m_voices[slot] = null;
    }

    protected override void StartMusic(AudioClip? clip)
    {
        foreach (var layer in m_music)
            layer?.Stop();
        // One tape for each take, all begun together so that the layers keep in step. They are
        // silent until SetMusic.
        m_music = clip is null ? [] : [.. clip.Takes.Select(take => Start(clip, take))];
    }

    protected override void SetMusic(int layer, float volume) => m_music[layer]?.Set(volume, 0, 1);

    private Tape Start(AudioClip clip, AudioTake take)
    {
        var tape = new Tape(clip.Read(take), take.File, clip.Loops);
        m_playing.Add(tape);
        return tape;
    }

    /// <summary>
    /// The floor of 1e-6 turns silence into -120 dB instead of minus infinity.
    /// </summary>
    private static double Decibels(double level) => 20 * Math.Log10(Math.Max(level, 1e-6));

    /// <summary>A recording that plays from memory.</summary>
    private sealed class Tape
    {
        private const int WavHeader = 44;

        private readonly short[] m_samples;
        private readonly int m_channels, m_rate;
        private readonly bool m_loops;
        private double m_at;
        private float m_left, m_right, m_pitch = 1;

        public Tape(ReadOnlyMemory<byte> file, string name, bool loops)
        {
            m_loops = loops;
            if (name.EndsWith(".wav", StringComparison.Ordinal))
            {
                (m_channels, m_rate) = (BitConverter.ToInt16(file.Span[22..]), BitConverter.ToInt32(file.Span[24..]));
                // Expects 16-bit samples straight after a header of 44 bytes.
                m_samples = MemoryMarshal.Cast<byte, short>(file.Span[WavHeader..]).ToArray();
                return;
            }
            var decoder = new QoaDecoder(file);
            (m_channels, m_rate) = (decoder.Channels, decoder.Rate);
            // Leaves spare room beyond the stated length; the array is cut to what was really
            // read. Read counts frames, so the index grows by that times the channels.
            m_samples = new short[(decoder.Length + QoaDecoder.MostFrames) * m_channels];
            var count = 0;
            for (int read; (read = decoder.Read(m_samples.AsSpan(count))) > 0;)
                count += read * m_channels;
            Array.Resize(ref m_samples, count);
        }

        public bool IsOver { get; private set; }

        public void Stop() => IsOver = true;

        public void Set(float volume, float pan, float pitch) => (m_left, m_right, m_pitch) = (volume * Side(-pan), volume * Side(pan), pitch);

        public void Mix(float[] mix)
        {
            // A recording at half the output rate gives a step of 0.5, so each of its frames is
            // used twice at pitch 1.
            var step = (double)m_rate / LongSound.Rate * m_pitch;
            var length = m_samples.Length / m_channels;
            for (var i = 0; i < mix.Length && !IsOver; i += 2, m_at += step)
            {
                // Subtracting keeps the fraction, so a loop does not drift. An empty recording
                // still ends at the next test, even if it loops.
                if (m_at >= length && m_loops)
                    m_at -= length;
                if (IsOver = m_at >= length)
                    break;
                var frame = (int)m_at * m_channels;
                mix[i] += m_samples[frame] / 32768f * m_left;
                // With one channel this is the same sample as on the left.
                mix[i + 1] += m_samples[frame + m_channels - 1] / 32768f * m_right;
            }
        }

        /// <summary>
        /// A smooth curve from 0 at -1 to 1 at 1. The centre gives 0.6875 on both sides, about 3 dB
        /// below full.
        /// </summary>
        private static float Side(float towards)
        {
            var x = 0.5f + 0.5f * towards;
            return 0.5f * x * (3 - x * x);
        }
    }
}
