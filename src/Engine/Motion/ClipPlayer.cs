using System.Runtime.InteropServices;

namespace OVMod.Engine.Motion;

/// <summary>
/// Plays clips by name. Each has a layer, a weight and a wrap mode; starting one stops the others of its layer. The player
/// keeps time, fades and events. Its owner applies the poses.
/// </summary>
public sealed class ClipPlayer
{
    // Shared by all players. When a listener advances another player, the events of that one are added behind and removed again.
    private static readonly List<(ClipState State, ClipEvent Event)> s_happened = [];

    private readonly Dictionary<string, ClipState> m_byName = new(StringComparer.Ordinal);
    private readonly List<ClipState> m_states = [];
    private bool m_reorder;

    /// <summary>Seconds of a cross-fade where the caller gives none.</summary>
    public float DefaultFade { get; set; } = .3f;

    /// <summary>Called for each event, once the clips have moved on.</summary>
    public Action<ClipState, ClipEvent>? Happened { get; set; }

    public ClipState? this[string name] => m_byName.GetValueOrDefault(name);

    public int Count => m_states.Count;

    /// <summary>The higher layers first.</summary>
    public ReadOnlySpan<ClipState> States
    {
        get
        {
            if (m_reorder)
            {
                m_reorder = false;
                // An insertion sort keeps the order within a layer and allocates nothing. The states are few and nearly sorted.
                for (var i = 1; i < m_states.Count; i++)
                    for (var k = i; k > 0 && m_states[k - 1].Layer < m_states[k].Layer; k--)
                        (m_states[k - 1], m_states[k]) = (m_states[k], m_states[k - 1]);
            }
            return CollectionsMarshal.AsSpan(m_states);
        }
    }

    /// <summary>Set when a clip's time or weight has changed abruptly. The owner then blends from the last pose shown.</summary>
    internal bool Jumps { get; set; }

    public bool IsPlaying
    {
        get
        {
            foreach (var state in m_states)
                if (state.Enabled)
                    return true;
            return false;
        }
    }

    /// <summary>Adds a clip, or returns the state of the one that has this name already.</summary>
    public ClipState Add(Clip clip, ClipTarget target) => Add(clip, target, ground: false);

    internal ClipState Add(Clip clip, ClipTarget target, bool ground)
    {
        if (m_byName.TryGetValue(clip.Name, out var state))
            return state;
        state = new ClipState(this, clip, target) { IsGround = ground };
        m_byName.Add(clip.Name, state);
        m_states.Add(state);
        m_reorder = true;
        return state;
    }

    public bool Remove(string name)
    {
        if (!m_byName.Remove(name, out var state))
            return false;
        state.Stop();
        m_states.Remove(state);
        return true;
    }

    /// <summary>Starts a clip at once. One that plays already goes on.</summary>
    public bool Play(string name) => CrossFade(name, 0);

    /// <summary>Fades a clip in and the others of its layer out. A negative fade takes the default time.</summary>
    public bool CrossFade(string name, float fade = -1)
    {
        if (!m_byName.TryGetValue(name, out var state))
            return false;
        if (fade < 0)
            fade = DefaultFade;
        foreach (var other in m_states)
            if (other != state && other.Layer == state.Layer && (other.Enabled || other.WayBack))
                other.FadeOut(fade);
        state.Start(fade);
        return true;
    }

    public void Stop(string name) => this[name]?.Stop();

    public void Stop()
    {
        foreach (var state in m_states)
            state.Stop();
    }

    public void Advance(float seconds)
    {
        var first = s_happened.Count;
        try
        {
            foreach (var state in States)
                state.Advance(seconds);
            // A listener may start, stop and remove clips, so events come last.
            var end = s_happened.Count;
            for (var i = first; i < end; i++)
                Happened?.Invoke(s_happened[i].State, s_happened[i].Event);
        }
        finally
        {
            s_happened.RemoveRange(first, s_happened.Count - first);
        }
    }

    internal void Reorder() => m_reorder = true;

    internal void Collect(ClipState state, float from, float to, bool atEnd)
    {
        if (state.FadesOut)
            return;
        foreach (ref readonly var e in state.Clip.EventSpan)
            if (e.Time >= from && (e.Time < to || atEnd && e.Time <= to))
                s_happened.Add((state, e));
    }

    internal void CollectBackwards(ClipState state, float from, float to, bool atStart)
    {
        if (state.FadesOut)
            return;
        var events = state.Clip.EventSpan;
        for (var i = events.Length - 1; i >= 0; i--)
            if (events[i].Time <= from && (events[i].Time > to || atStart && events[i].Time >= to))
                s_happened.Add((state, events[i]));
    }
}
