using System.Runtime.Intrinsics;

namespace OVMod.ContentBuilder.Sound;

/// <summary>
/// A room without recordings: six diffusers, then eight delay lines that feed each other. Highs die sooner than lows.
/// With `loop` set (the length of a music loop in seconds) the slow movement inside repeats with the loop, so no seam is heard.
/// </summary>
internal sealed class Reverb
{
    private static readonly double[] Milliseconds = [31.7, 37.1, 41.3, 43.9, 53.3, 59.9, 67.1, 73.7];
    private static readonly double[] Diffusers = [3.59, 4.77, 9.31, 12.73, 19.6, 27.1];
    private static readonly Vector256<float> EvenLines = Vector256.Create(1f, 0, 1, 0, 1, 0, 1, 0), OddLines = Vector256.Create(0f, 1, 0, 1, 0, 1, 0, 1);

    /// <summary>The eight lines side by side: sample n of line k lies at n * 8 + k.</summary>
    private readonly float[] _lines;
    private readonly int[] _delays = new int[8];
    private readonly int _mask, _predelay;
    private readonly Vector256<float> _gains;
    private readonly float _damping;
    private readonly Diffuser[] _left, _right;
    private readonly float[] _before = new float[1 << 14];
    private readonly double _turn;
    private Vector256<float> _damped;
    private OnePole _lowCutL = new(130), _lowCutR = new(130);
    private double _angle;
    private int _now;

    public Reverb(double seconds, double damping = 4500, double predelay = 0.02, double loop = 0, double size = 1)
    {
        for (var n = 0; n < 8; n++)
        {
            var length = Milliseconds[n] * 0.001 * size;
            _delays[n] = (int)(length * Mono.Rate) + 10;
            _gains = _gains.WithElement(n, (float)Math.Pow(10, -3 * length / seconds));
        }
        var room = 1024;
        while (room < _delays[7] + 32) room *= 2;
        _lines = new float[room * 8];
        _mask = room - 1;
        _left = [.. Diffusers.Select(ms => new Diffuser((int)(ms * 0.001 * Mono.Rate)))];
        _right = [.. Diffusers.Select(ms => new Diffuser((int)(ms * 0.00107 * Mono.Rate)))];
        _damping = (float)(1 - Math.Exp(-2 * Math.PI * damping / Mono.Rate));
        _predelay = (int)(predelay * Mono.Rate);
        _turn = 2 * Math.PI * (loop > 0 ? Math.Round(loop * 0.6) / loop : 0.6) / Mono.Rate;
    }

    public (float Left, float Right) Next(float inL, float inR)
    {
        _before[_now * 2 & 0x3FFF] = _lowCutL.High(inL);
        _before[_now * 2 + 1 & 0x3FFF] = _lowCutR.High(inR);
        var l = _before[(_now - _predelay) * 2 & 0x3FFF];
        var r = _before[(_now - _predelay) * 2 + 1 & 0x3FFF];
        foreach (var diffuser in _left) l = diffuser.Next(l);
        foreach (var diffuser in _right) r = diffuser.Next(r);

        // The lines grow and shrink by a few samples, the even ones against the odd ones.
        _angle += _turn;
        if (_angle > 2 * Math.PI) _angle -= 2 * Math.PI;
        var sway = (float)(Math.Sin(_angle) * 10 + 12);
        var back = 24 - sway;
        int even = (int)sway, odd = (int)back;
        var nearer = Taps(even, odd);
        var heard = nearer + ((sway - even) * EvenLines + (back - odd) * OddLines) * (Taps(even + 1, odd + 1) - nearer);
        _damped += _damping * (heard - _damped);
        var taps = _damped * _gains;
        (taps - Vector256.Create(0.25f * Vector256.Sum(taps)) + l * EvenLines + r * OddLines).CopyTo(_lines, (_now & _mask) * 8);
        _now++;
        // The first 60 ms come from the diffusers: without them a drum would be heard as single echoes.
        return ((taps[0] - taps[2] + taps[4] - taps[6] + 0.6f * l) * 0.5f, (taps[1] - taps[3] + taps[5] - taps[7] + 0.6f * r) * 0.5f);
    }

    private Vector256<float> Taps(int even, int odd) => Vector256.Create(
        Tap(0, even), Tap(1, odd), Tap(2, even), Tap(3, odd), Tap(4, even), Tap(5, odd), Tap(6, even), Tap(7, odd));

    private float Tap(int line, int back) => _lines[(_now - _delays[line] - back & _mask) * 8 + line];

    private sealed class Diffuser(int length)
    {
        private readonly float[] _line = new float[length];
        private int _at;

        public float Next(float x)
        {
            var old = _line[_at];
            var y = old - 0.62f * x;
            _line[_at] = x + 0.62f * y;
            if (++_at == _line.Length) _at = 0;
            return y;
        }
    }
}
