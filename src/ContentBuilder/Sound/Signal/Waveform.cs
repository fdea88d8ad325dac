using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace OVMod.ContentBuilder.Sound;

/// <summary>
/// One cycle of a waveform. It is stored once for each half octave, with only the harmonics below 20 kHz, which avoids
/// aliasing at every pitch.
/// </summary>
internal sealed class Waveform
{
    private const int Bits = 12, Size = 1 << Bits;
    private const double Lowest = 16;

    public static readonly Waveform Saw = new(n => 1.0 / n);
    public static readonly Waveform Square = new(n => n % 2 == 1 ? 1.0 / n : 0);
    public static readonly Waveform Triangle = new(n => n % 2 == 1 ? (n % 4 == 1 ? 1 : -1) / (double)(n * n) : 0);
    /// <summary>A narrow pulse, with a nasal sound.</summary>
    public static readonly Waveform Pulse = new(n => Math.Sin(Math.PI * n * 0.22) / n);

    private readonly float[][] m_tables = new float[21][];

    public Waveform(Func<int, double> harmonic)
    {
        var peak = 0f;
        for (var t = 0; t < m_tables.Length; t++)
        {
            var table = m_tables[t] = new float[Size + 1];
            var count = (int)Math.Min(600, 20000 / (Lowest * Math.Pow(2, (t + 1) / 2.0)));
            for (var n = 1; n <= Math.Max(1, count); n++)
            {
                var amount = harmonic(n) * (count < 4 ? 1 : 0.5 + 0.5 * Math.Cos(Math.PI * 0.5 * n / count));
                if (amount != 0)
                    AddHarmonic(table, n, amount);
            }
            if (t == 4)
                foreach (var x in table)
                    peak = Math.Max(peak, Math.Abs(x));
        }
        foreach (var table in m_tables)
            foreach (ref var x in table.AsSpan())
                x /= peak;
    }

    /// <summary>Adds a harmonic by rotating a vector, which is 20 times faster than computing the sine of each sample.</summary>
    private static void AddHarmonic(float[] table, int n, double amount)
    {
        double re = 1, im = 0, cos = Math.Cos(2 * Math.PI * n / Size), sin = Math.Sin(2 * Math.PI * n / Size);
        foreach (ref var x in table.AsSpan())
        {
            x += (float)(im * amount);
            (re, im) = (re * cos - im * sin, re * sin + im * cos);
        }
    }

    /// <summary>The table for tones of about this frequency. Call it once for each note.</summary>
    public float[] For(double freq) => m_tables[Math.Clamp((int)(2 * Math.Log2(freq * 1.03 / Lowest)), 0, m_tables.Length - 1)];

    /// <summary>Reads the table at a phase, of which 2^32 is a whole cycle.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static float Read(float[] table, uint phase)
    {
        ref var first = ref Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(table), phase >> 32 - Bits);
        return first + (phase << Bits) * (1f / uint.MaxValue) * (Unsafe.Add(ref first, 1) - first);
    }

    /// <summary>Converts cycles into a phase. Only the fraction of `turns` counts.</summary>
    public static uint Phase(double turns) => (uint)(long)((turns - Math.Floor(turns)) * 4294967295.0);
}
