namespace OVMod.Engine;

/// <summary>
/// A sound that is decoded while it plays: a layer of music or a loop. The game calls <see cref="Set"/>, the sound thread
/// calls <see cref="Mix"/>. Volume and pan change gradually, so that the game's ticks are not heard.
/// </summary>
public sealed class LongSound(QoaDecoder file, bool loops)
{
    /// <summary>Sample rate of the mix.</summary>
    public const int Rate = 48000;

    private readonly short[] m_piece = new short[QoaDecoder.MostFrames * file.Channels];
    private int m_at, m_count;
    private double m_part = 1;
    private float m_left, m_right, m_nextLeft, m_nextRight, m_gainLeft, m_gainRight;
    private volatile float m_volume, m_pan, m_pitch = 1;
    private volatile bool m_isStopped;

    /// <param name="pan">-1 left to 1 right</param>
    public void Set(float volume, float pan, float pitch) => (m_volume, m_pan, m_pitch) = (volume, pan, pitch);

    /// <summary>Fades the sound out within the next mix, which avoids a click.</summary>
    public void Stop() => m_isStopped = true;

    public bool IsOver { get; private set; }

    /// <summary>Adds itself to a stereo mix, left and right in turn.</summary>
    public void Mix(Span<float> mix)
    {
        if (IsOver)
            return;
        float volume = m_isStopped ? 0 : m_volume, pan = m_pan;
        var frames = mix.Length / 2;
        float stepLeft = (volume * Side(-pan) - m_gainLeft) / frames, stepRight = (volume * Side(pan) - m_gainRight) / frames;
        var step = (double)file.Rate / Rate * m_pitch;
        for (var i = 0; i < frames; i++)
        {
            for (; m_part >= 1; m_part--)
                if (!Next())
                {
                    IsOver = true;
                    return;
                }
            m_gainLeft += stepLeft;
            m_gainRight += stepRight;
            mix[i * 2] += (m_left + (float)m_part * (m_nextLeft - m_left)) * m_gainLeft;
            mix[i * 2 + 1] += (m_right + (float)m_part * (m_nextRight - m_right)) * m_gainRight;
            m_part += step;
        }
        IsOver |= m_isStopped;
    }

    /// <summary>
    /// The volume of one side: 1 in the middle, 1.45 when the sound is wholly on that side. Short sounds are panned by the
    /// same curve.
    /// </summary>
    private static float Side(float towards)
    {
        var x = 0.5f + 0.5f * towards;
        return 0.5f * x * (3 - x * x) / 0.6875f;
    }

    private bool Next()
    {
        (m_left, m_right) = (m_nextLeft, m_nextRight);
        if (m_at == m_count)
        {
            m_at = 0;
            m_count = file.Read(m_piece);
            if (m_count == 0 && loops)
            {
                file.Rewind();
                m_count = file.Read(m_piece);
            }
            if (m_count == 0)
                return false;
        }
        var channels = file.Channels;
        m_nextLeft = m_piece[m_at * channels] / 32768f;
        m_nextRight = m_piece[m_at * channels + channels - 1] / 32768f;
        m_at++;
        return true;
    }
}
