using System.Runtime.Intrinsics;

namespace OVMod.ContentBuilder.Sound;

/// <summary>
/// The reverberation of a room: six diffusers, then eight delay lines that feed each other. High frequencies fade first. If
/// `loop` is set, to the length of a music loop in seconds, the movement inside repeats with the loop, so that no seam is
/// audible.
/// </summary>
internal sealed class Reverb
{
    private static readonly double[] s_milliseconds = [31.7, 37.1, 41.3, 43.9, 53.3, 59.9, 67.1, 73.7];
    private static readonly double[] s_diffusers = [3.59, 4.77, 9.31, 12.73, 19.6, 27.1];
    private static readonly Vector256<float> s_evenLines = Vector256.Create(1f, 0, 1, 0, 1, 0, 1, 0), s_oddLines = Vector256.Create(0f, 1, 0, 1, 0, 1, 0, 1);

    /// <summary>The eight lines interleaved: sample n of line k is at n * 8 + k.</summary>
    private readonly float[] m_lines;
    private readonly int[] m_delays = new int[8];
    private readonly int m_mask, m_predelay;
    private readonly Vector256<float> m_gains;
    private readonly float m_damping;
    private readonly Diffuser[] m_left, m_right;
    private readonly float[] m_before = new float[1 << 14];
    private readonly double m_turn;
    private Vector256<float> m_damped;
    private OnePole m_lowCutL = new(130), m_lowCutR = new(130);
    private double m_angle;
    private int m_now;

    public Reverb(double seconds, double damping = 4500, double predelay = 0.02, double loop = 0, double size = 1)
    {
        for (var n = 0; n < 8; n++)
        {
            var length = s_milliseconds[n] * 0.001 * size;
            m_delays[n] = (int)(length * Mono.Rate) + 10;
            m_gains = m_gains.WithElement(n, (float)Math.Pow(10, -3 * length / seconds));
        }
        var room = 1024;
        while (room < m_delays[7] + 32)
            room *= 2;
        m_lines = new float[room * 8];
        m_mask = room - 1;
        m_left = [.. s_diffusers.Select(ms => new Diffuser((int)(ms * 0.001 * Mono.Rate)))];
        m_right = [.. s_diffusers.Select(ms => new Diffuser((int)(ms * 0.00107 * Mono.Rate)))];
        m_damping = (float)(1 - Math.Exp(-2 * Math.PI * damping / Mono.Rate));
        m_predelay = (int)(predelay * Mono.Rate);
        m_turn = 2 * Math.PI * (loop > 0 ? Math.Round(loop * 0.6) / loop : 0.6) / Mono.Rate;
    }

    public (float Left, float Right) Next(float inL, float inR)
    {
        m_before[m_now * 2 & 0x3FFF] = m_lowCutL.High(inL);
        m_before[m_now * 2 + 1 & 0x3FFF] = m_lowCutR.High(inR);
        var l = m_before[(m_now - m_predelay) * 2 & 0x3FFF];
        var r = m_before[(m_now - m_predelay) * 2 + 1 & 0x3FFF];
        foreach (var diffuser in m_left)
            l = diffuser.Next(l);
        foreach (var diffuser in m_right)
            r = diffuser.Next(r);

        // The lengths of the lines change by a few samples, even and odd lines in opposite directions.
        m_angle += m_turn;
        if (m_angle > 2 * Math.PI)
            m_angle -= 2 * Math.PI;
        var sway = (float)(Math.Sin(m_angle) * 10 + 12);
        var back = 24 - sway;
        int even = (int)sway, odd = (int)back;
        var nearer = Taps(even, odd);
        var heard = nearer + ((sway - even) * s_evenLines + (back - odd) * s_oddLines) * (Taps(even + 1, odd + 1) - nearer);
        m_damped += m_damping * (heard - m_damped);
        var taps = m_damped * m_gains;
        (taps - Vector256.Create(0.25f * Vector256.Sum(taps)) + l * s_evenLines + r * s_oddLines).CopyTo(m_lines, (m_now & m_mask) * 8);
        m_now++;
        // The first 60 ms come from the diffusers. Without them, a drum would have single, separate echoes.
        return ((taps[0] - taps[2] + taps[4] - taps[6] + 0.6f * l) * 0.5f, (taps[1] - taps[3] + taps[5] - taps[7] + 0.6f * r) * 0.5f);
    }

    private Vector256<float> Taps(int even, int odd) => Vector256.Create(
        Tap(0, even), Tap(1, odd), Tap(2, even), Tap(3, odd), Tap(4, even), Tap(5, odd), Tap(6, even), Tap(7, odd));

    private float Tap(int line, int back) => m_lines[(m_now - m_delays[line] - back & m_mask) * 8 + line];

    private sealed class Diffuser(int length)
    {
        private readonly float[] m_line = new float[length];
        private int m_at;

        public float Next(float x)
        {
            var old = m_line[m_at];
            var y = old - 0.62f * x;
            m_line[m_at] = x + 0.62f * y;
            if (++m_at == m_line.Length)
                m_at = 0;
            return y;
        }
    }
}
