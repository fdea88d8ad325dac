namespace OVMod.Engine;

/// <summary>
/// A sound that is unpacked while it plays: a layer of music or a loop. The game sets it, the sound thread mixes it;
/// volume and side glide, so that steps of the game are not heard.
/// </summary>
public sealed class LongSound(QoaDecoder file, bool loops)
{
    /// <summary>Frames a second of the mix.</summary>
    public const int Rate = 48000;

    private readonly short[] _piece = new short[QoaDecoder.MostFrames * file.Channels];
    private int _at, _count;
    private double _part = 1;
    private float _left, _right, _nextLeft, _nextRight, _gainLeft, _gainRight;
    private volatile float _volume, _pan, _pitch = 1;
    private volatile bool _isStopped;

    /// <param name="pan">-1 left to 1 right</param>
    public void Set(float volume, float pan, float pitch) => (_volume, _pan, _pitch) = (volume, pan, pitch);

    /// <summary>Ends it with the next mix, without a click.</summary>
    public void Stop() => _isStopped = true;

    public bool IsOver { get; private set; }

    /// <summary>Adds itself to a stereo mix, left and right in turn.</summary>
    public void Mix(Span<float> mix)
    {
        if (IsOver) return;
        float volume = _isStopped ? 0 : _volume, pan = _pan;
        int frames = mix.Length / 2;
        float stepLeft = (volume * Side(-pan) - _gainLeft) / frames, stepRight = (volume * Side(pan) - _gainRight) / frames;
        double step = (double)file.Rate / Rate * _pitch;
        for (int i = 0; i < frames; i++)
        {
            for (; _part >= 1; _part--)
                if (!Next())
                {
                    IsOver = true;
                    return;
                }
            _gainLeft += stepLeft;
            _gainRight += stepRight;
            mix[i * 2] += (_left + (float)_part * (_nextLeft - _left)) * _gainLeft;
            mix[i * 2 + 1] += (_right + (float)_part * (_nextRight - _right)) * _gainRight;
            _part += step;
        }
        IsOver |= _isStopped;
    }

    /// <summary>The loudspeaker's own law: in the middle 1, and a little more on the side it comes from.</summary>
    private static float Side(float towards)
    {
        float x = 0.5f + 0.5f * towards;
        return 0.5f * x * (3 - x * x) / 0.6875f;
    }

    private bool Next()
    {
        (_left, _right) = (_nextLeft, _nextRight);
        if (_at == _count)
        {
            _at = 0;
            _count = file.Read(_piece);
            if (_count == 0 && loops)
            {
                file.Rewind();
                _count = file.Read(_piece);
            }
            if (_count == 0) return false;
        }
        int channels = file.Channels;
        _nextLeft = _piece[_at * channels] / 32768f;
        _nextRight = _piece[_at * channels + channels - 1] / 32768f;
        _at++;
        return true;
    }
}
