using System.Runtime.Intrinsics;

namespace OVMod.ContentBuilder.Sound;

/// A room without recordings: six diffusers, then eight delay lines that feed each other. Highs die sooner than lows.
/// With `loop` set (the length of a music loop in seconds) the slow movement inside repeats with the loop, so no seam is heard.
sealed class Reverb
{
    static readonly double[] Milliseconds = [31.7, 37.1, 41.3, 43.9, 53.3, 59.9, 67.1, 73.7];
    static readonly double[] Diffusers = [3.59, 4.77, 9.31, 12.73, 19.6, 27.1];
    static readonly Vector256<float> EvenLines = Vector256.Create(1f, 0, 1, 0, 1, 0, 1, 0), OddLines = Vector256.Create(0f, 1, 0, 1, 0, 1, 0, 1);

    /// The eight lines side by side: sample n of line k lies at n * 8 + k.
    readonly float[] lines;
    readonly int[] delays = new int[8];
    readonly int mask, predelay;
    readonly Vector256<float> gains;
    readonly float damping;
    readonly Diffuser[] left, right;
    readonly float[] before = new float[1 << 14];
    readonly double turn;
    Vector256<float> damped;
    OnePole lowCutL = new(130), lowCutR = new(130);
    double angle;
    int now;

    public Reverb(double seconds, double damping = 4500, double predelay = 0.02, double loop = 0, double size = 1)
    {
        for (var n = 0; n < 8; n++)
        {
            var length = Milliseconds[n] * 0.001 * size;
            delays[n] = (int)(length * Mono.Rate) + 10;
            gains = gains.WithElement(n, (float)Math.Pow(10, -3 * length / seconds));
        }
        var room = 1024;
        while (room < delays[7] + 32) room *= 2;
        lines = new float[room * 8];
        mask = room - 1;
        left = [.. Diffusers.Select(ms => new Diffuser((int)(ms * 0.001 * Mono.Rate)))];
        right = [.. Diffusers.Select(ms => new Diffuser((int)(ms * 0.00107 * Mono.Rate)))];
        this.damping = (float)(1 - Math.Exp(-2 * Math.PI * damping / Mono.Rate));
        this.predelay = (int)(predelay * Mono.Rate);
        turn = 2 * Math.PI * (loop > 0 ? Math.Round(loop * 0.6) / loop : 0.6) / Mono.Rate;
    }

    public (float Left, float Right) Next(float inL, float inR)
    {
        before[now * 2 & 0x3FFF] = lowCutL.High(inL);
        before[now * 2 + 1 & 0x3FFF] = lowCutR.High(inR);
        var l = before[(now - predelay) * 2 & 0x3FFF];
        var r = before[(now - predelay) * 2 + 1 & 0x3FFF];
        foreach (var diffuser in left) l = diffuser.Next(l);
        foreach (var diffuser in right) r = diffuser.Next(r);

        // The lines grow and shrink by a few samples, the even ones against the odd ones.
        angle += turn;
        if (angle > 2 * Math.PI) angle -= 2 * Math.PI;
        var sway = (float)(Math.Sin(angle) * 10 + 12);
        var back = 24 - sway;
        int even = (int)sway, odd = (int)back;
        var nearer = Taps(even, odd);
        var heard = nearer + ((sway - even) * EvenLines + (back - odd) * OddLines) * (Taps(even + 1, odd + 1) - nearer);
        damped += damping * (heard - damped);
        var taps = damped * gains;
        (taps - Vector256.Create(0.25f * Vector256.Sum(taps)) + l * EvenLines + r * OddLines).CopyTo(lines, (now & mask) * 8);
        now++;
        // The first 60 ms come from the diffusers: without them a drum would be heard as single echoes.
        return ((taps[0] - taps[2] + taps[4] - taps[6] + 0.6f * l) * 0.5f, (taps[1] - taps[3] + taps[5] - taps[7] + 0.6f * r) * 0.5f);
    }

    Vector256<float> Taps(int even, int odd) => Vector256.Create(
        Tap(0, even), Tap(1, odd), Tap(2, even), Tap(3, odd), Tap(4, even), Tap(5, odd), Tap(6, even), Tap(7, odd));

    float Tap(int line, int back) => lines[(now - delays[line] - back & mask) * 8 + line];

    sealed class Diffuser(int length)
    {
        readonly float[] line = new float[length];
        int at;

        public float Next(float x)
        {
            var old = line[at];
            var y = old - 0.62f * x;
            line[at] = x + 0.62f * y;
            if (++at == line.Length) at = 0;
            return y;
        }
    }
}
