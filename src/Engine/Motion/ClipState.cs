namespace OVMod.Engine.Motion;

/// <summary>How one player plays a clip: its time, speed, weight and layer.</summary>
public sealed class ClipState
{
    private readonly ClipPlayer m_player;
    private bool m_enabled, m_fresh;
    private float m_time, m_stepped;
    private float m_weight = 1, m_weightBefore = 1;
    private float m_fadeFrom, m_fadeTo, m_fadeTime, m_fadeDone = 1;

    internal ClipState(ClipPlayer player, Clip clip, ClipTarget target)
    {
        (m_player, Clip, Target) = (player, clip, target);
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
            m_player.Reorder();
        }
    }

    /// <summary>Setting it ends a cross-fade.</summary>
    public float Weight
    {
        get => m_weight;
        set
        {
            if (IsShown && MathF.Abs(value - m_weight) > .3f)
                Jump();
            m_weight = value;
            m_fadeDone = 1;
        }
    }

    public WrapMode Wrap { get; set; }

    /// <summary>True while the clip plays, also while it holds its last moment.</summary>
    public bool Enabled
    {
        get => m_enabled;
        set
        {
            if (m_enabled == value)
                return;
            if (value)
                Restart();
            else
                Jump();
            m_enabled = value;
            WayBack = false;
        }
    }

    /// <summary>1 is normal; a negative speed plays backwards.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Seconds from the start.</summary>
    public float Time
    {
        get => m_time;
        set
        {
            if (IsShown && value != m_time)
                Jump();
            (m_time, m_stepped, m_fresh) = (value, 0, false);
        }
    }

    /// <summary>Adds the clip's difference from its own first pose to the other clips.</summary>
    public bool Additive { get; set; }

    /// <summary>A weight for each part; null: the clip moves all its parts.</summary>
    public float[]? Mask { get; set; }

    internal ClipTarget Target { get; }

    /// <summary>An idle or gait clip, which the <see cref="GaitMixer"/> mixes below all layers.</summary>
    internal bool IsGround { get; set; }

    /// <summary>The clip is over and plays its way back, see <see cref="Clip.End"/>.</summary>
    internal bool WayBack { get; private set; }

    internal bool IsShown => (m_enabled || WayBack) && m_weight > 0 && !IsGround;

    /// <summary>The clip is fading out, and its events are no longer raised.</summary>
    internal bool FadesOut => m_fadeDone < 1 && m_fadeTo == 0;

    private WrapMode ActualWrap => Wrap == WrapMode.Default ? Clip.Wrap : Wrap;

    private void Jump() => m_player.Jumps |= !IsGround;

    private void Restart()
    {
        Jump();
        (m_time, m_stepped, m_fresh) = (0, 0, true);
    }

    internal void Start(float fade)
    {
        var runs = m_enabled && !(ActualWrap == WrapMode.Hold && (Speed < 0 ? m_time <= 0 : m_time >= Length));
        var fadesIn = m_fadeDone < 1 && m_fadeTo == 1;
        if (fade <= 0)
            Weight = 1;
        else if (!m_enabled || !fadesIn && m_weight < 1)
            Fade(m_enabled ? m_weight : 0, 1, fade);
        if (runs)
            return;
        var jumped = m_player.Jumps;
        Restart();
        if (fade > 0)
            m_player.Jumps = jumped;
        m_enabled = true;
        WayBack = false;
    }

    internal void FadeOut(float fade)
    {
        if (!m_enabled || fade <= 0)
            Stop();
        else if (!FadesOut)
            Fade(m_weight, 0, fade);
    }

    private void Fade(float from, float to, float time)
        => (m_weight, m_fadeFrom, m_fadeTo, m_fadeTime, m_fadeDone) = (from, from, to, time, 0);

    internal void Stop()
    {
        if (IsShown)
            Jump();
        m_enabled = WayBack = false;
        (m_time, m_stepped, m_fadeDone) = (0, 0, 1);
    }

    /// <summary>Advances by a tick, and reports the events in it to the player.</summary>
    internal void Advance(float seconds)
    {
        m_weightBefore = m_weight;
        if (WayBack)
        {
            GoBack(seconds * Speed);
            return;
        }
        if (!m_enabled)
            return;
        var way = seconds * Speed;
        if (way < 0 && m_fresh && m_time <= 0)
            m_time = Length; // started backwards
        m_fresh = false;
        if (way > 0)
            Forwards(way);
        else if (way < 0)
            Backwards(way);
        else
            m_stepped = 0;
        if (m_fadeDone < 1)
            GoOnFading(seconds);
    }

    private void GoBack(float way)
    {
        if (m_time >= Clip.End || way <= 0)
        {
            Stop();
            return;
        }
        var from = m_time;
        m_time = MathF.Min(from + way, Clip.End);
        m_stepped = m_time - from;
    }

    private void GoOnFading(float seconds)
    {
        m_fadeDone = MathF.Min(1, m_fadeDone + seconds / m_fadeTime);
        m_weight = m_fadeFrom + (m_fadeTo - m_fadeFrom) * (m_fadeDone * m_fadeDone * (3 - 2 * m_fadeDone));
        if (m_fadeDone >= 1 && m_fadeTo == 0)
            Stop();
    }

    private void Forwards(float way)
    {
        float from = m_time, to = from + way;
        var wrap = ActualWrap;
        if (wrap == WrapMode.Loop && Length > 0)
        {
            for (; to >= Length; (from, to) = (0, to - Length))
                m_player.Collect(this, from, Length, atEnd: true);
            m_player.Collect(this, from, to, atEnd: false);
            (m_time, m_stepped) = (to, way);
            return;
        }
        var arrives = to >= Length;
        m_player.Collect(this, from, MathF.Min(to, Length), arrives && from < Length);
        m_time = MathF.Min(to, arrives && wrap == WrapMode.Once ? Clip.End : Length);
        m_stepped = m_time - from;
        if (arrives && wrap == WrapMode.Once)
            (m_enabled, WayBack) = (false, true); // at least this last moment is still shown
    }

    private void Backwards(float way)
    {
        float from = m_time, to = from + way;
        var wrap = ActualWrap;
        if (wrap == WrapMode.Loop && Length > 0)
        {
            for (; to <= 0; (from, to) = (Length, to + Length))
                m_player.CollectBackwards(this, from, 0, atStart: true);
            m_player.CollectBackwards(this, from, to, atStart: false);
            (m_time, m_stepped) = (to, way);
            return;
        }
        var arrives = to <= 0;
        m_player.CollectBackwards(this, from, MathF.Max(to, 0), arrives && from > 0);
        m_time = MathF.Max(to, 0);
        m_stepped = m_time - from;
        if (arrives && wrap == WrapMode.Once)
            (m_enabled, WayBack) = (false, true);
    }

    /// <summary>The clip's time at a moment between the last tick (0) and this one (1).</summary>
    internal float TimeAt(float share)
    {
        var time = m_time - m_stepped * (1 - share);
        return ActualWrap == WrapMode.Loop && Length > 0 ? time - MathF.Floor(time / Length) * Length : time;
    }

    internal float WeightAt(float share) => m_weightBefore + (m_weight - m_weightBefore) * share;
}
