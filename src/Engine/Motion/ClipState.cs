namespace OVMod.Engine.Motion;

/// <summary>A clip as one player plays it.</summary>
public sealed class ClipState
{
    private readonly ClipPlayer _player;
    private bool _enabled, _fresh;
    private float _time, _stepped;
    private float _weight = 1, _weightBefore = 1;
    private float _fadeFrom, _fadeTo, _fadeTime, _fadeDone = 1;

    internal ClipState(ClipPlayer player, Clip clip, ClipTarget target)
    {
        (_player, Clip, Target) = (player, clip, target);
        Additive = clip.Additive;
    }

    public Clip Clip { get; internal set; }

    public string Name => Clip.Name;

    /// <summary>In seconds.</summary>
    public float Length => Clip.Length;

    /// <summary>Higher layers cover lower ones where both move the same parts.</summary>
    public int Layer
    {
        get;
        set
        {
            field = value;
            _player.Reorder();
        }
    }

    /// <summary>Setting it ends a cross-fade.</summary>
    public float Weight
    {
        get => _weight;
        set
        {
            if (IsShown && MathF.Abs(value - _weight) > .3f)
                Jump();
            _weight = value;
            _fadeDone = 1;
        }
    }

    public WrapMode Wrap { get; set; }

    /// <summary>True while the clip plays, also while it holds its last moment.</summary>
    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value)
                return;
            if (value)
                Restart();
            else
                Jump();
            _enabled = value;
            WayBack = false;
        }
    }

    /// <summary>Negative: backwards.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Seconds from the start.</summary>
    public float Time
    {
        get => _time;
        set
        {
            if (IsShown && value != _time)
                Jump();
            (_time, _stepped, _fresh) = (value, 0, false);
        }
    }

    /// <summary>Laid over what plays, as the difference from the clip's first moment.</summary>
    public bool Additive { get; set; }

    /// <summary>A factor for each part; none: the clip moves all that it knows.</summary>
    public float[]? Mask { get; set; }

    internal ClipTarget Target { get; }

    /// <summary>Mixed by the owner itself, below all layers.</summary>
    internal bool IsGround { get; set; }

    /// <summary>The clip is over, but still finds back to where it started from.</summary>
    internal bool WayBack { get; private set; }

    internal bool IsShown => (_enabled || WayBack) && _weight > 0 && !IsGround;

    /// <summary>On its way out: what still happens in it is not heard.</summary>
    internal bool FadesOut => _fadeDone < 1 && _fadeTo == 0;

    private WrapMode ActualWrap => Wrap == WrapMode.Default ? Clip.Wrap : Wrap;

    private void Jump() => _player.Jumps |= !IsGround;

    private void Restart()
    {
        Jump();
        (_time, _stepped, _fresh) = (0, 0, true);
    }

    internal void Start(float fade)
    {
        bool runs = _enabled && !(ActualWrap == WrapMode.Hold && (Speed < 0 ? _time <= 0 : _time >= Length));
        bool fadesIn = _fadeDone < 1 && _fadeTo == 1;
        if (fade <= 0)
            Weight = 1;
        else if (!_enabled || !fadesIn && _weight < 1)
            Fade(_enabled ? _weight : 0, 1, fade);
        if (runs)
            return;
        bool jumped = _player.Jumps;
        Restart();
        if (fade > 0)
            _player.Jumps = jumped;
        _enabled = true;
        WayBack = false;
    }

    internal void FadeOut(float fade)
    {
        if (!_enabled || fade <= 0)
            Stop();
        else if (!FadesOut)
            Fade(_weight, 0, fade);
    }

    private void Fade(float from, float to, float time)
        => (_weight, _fadeFrom, _fadeTo, _fadeTime, _fadeDone) = (from, from, to, time, 0);

    internal void Stop()
    {
        if (IsShown)
            Jump();
        _enabled = WayBack = false;
        (_time, _stepped, _fadeDone) = (0, 0, 1);
    }

    /// <summary>Goes on by a tick and tells the player what happens in it.</summary>
    internal void Advance(float seconds)
    {
        _weightBefore = _weight;
        if (WayBack)
        {
            GoBack(seconds * Speed);
            return;
        }
        if (!_enabled)
            return;
        float way = seconds * Speed;
        if (way < 0 && _fresh && _time <= 0)
            _time = Length; // started backwards
        _fresh = false;
        if (way > 0)
            Forwards(way);
        else if (way < 0)
            Backwards(way);
        else
            _stepped = 0;
        if (_fadeDone < 1)
            GoOnFading(seconds);
    }

    private void GoBack(float way)
    {
        if (_time >= Clip.End || way <= 0)
        {
            Stop();
            return;
        }
        float from = _time;
        _time = MathF.Min(from + way, Clip.End);
        _stepped = _time - from;
    }

    private void GoOnFading(float seconds)
    {
        _fadeDone = MathF.Min(1, _fadeDone + seconds / _fadeTime);
        _weight = _fadeFrom + (_fadeTo - _fadeFrom) * (_fadeDone * _fadeDone * (3 - 2 * _fadeDone));
        if (_fadeDone >= 1 && _fadeTo == 0)
            Stop();
    }

    private void Forwards(float way)
    {
        float from = _time, to = from + way;
        var wrap = ActualWrap;
        if (wrap == WrapMode.Loop && Length > 0)
        {
            for (; to >= Length; (from, to) = (0, to - Length))
                _player.Collect(this, from, Length, atEnd: true);
            _player.Collect(this, from, to, atEnd: false);
            (_time, _stepped) = (to, way);
            return;
        }
        bool arrives = to >= Length;
        _player.Collect(this, from, MathF.Min(to, Length), arrives && from < Length);
        _time = MathF.Min(to, arrives && wrap == WrapMode.Once ? Clip.End : Length);
        _stepped = _time - from;
        if (arrives && wrap == WrapMode.Once)
            (_enabled, WayBack) = (false, true); // at least this last moment is still shown
    }

    private void Backwards(float way)
    {
        float from = _time, to = from + way;
        var wrap = ActualWrap;
        if (wrap == WrapMode.Loop && Length > 0)
        {
            for (; to <= 0; (from, to) = (Length, to + Length))
                _player.CollectBackwards(this, from, 0, atStart: true);
            _player.CollectBackwards(this, from, to, atStart: false);
            (_time, _stepped) = (to, way);
            return;
        }
        bool arrives = to <= 0;
        _player.CollectBackwards(this, from, MathF.Max(to, 0), arrives && from > 0);
        _time = MathF.Max(to, 0);
        _stepped = _time - from;
        if (arrives && wrap == WrapMode.Once)
            (_enabled, WayBack) = (false, true);
    }

    /// <summary>For a moment between the last tick (0) and this one (1).</summary>
    internal float TimeAt(float share)
    {
        float time = _time - _stepped * (1 - share);
        return ActualWrap == WrapMode.Loop && Length > 0 ? time - MathF.Floor(time / Length) * Length : time;
    }

    internal float WeightAt(float share) => _weightBefore + (_weight - _weightBefore) * share;
}
