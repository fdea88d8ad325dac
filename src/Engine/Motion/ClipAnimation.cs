namespace OVMod.Engine.Motion;

/// <summary>
/// Plays clips on an object and its children: doors, cranes, cameras, effects. Each clip has a layer, a weight and a wrap
/// mode. A clip's events call the method of that name on all components of this object.
/// </summary>
[Order(Orders.ClipAnimation)]
public class ClipAnimation : Component
{
    private PartTree? m_tree;

    public ClipAnimation() => Player.Happened = (_, e) => Tell(e);

    /// <summary>The default clip, played where no name is given.</summary>
    public Clip? Clip { get; set; }

    /// <summary>More clips, to be played by name.</summary>
    public Clip[] Clips { get; set; } = [];

    /// <summary>Plays the default clip whenever the object appears.</summary>
    public bool PlayAutomatically { get; set; } = true;

    /// <summary>Seconds of a cross-fade where the caller gives none.</summary>
    public float DefaultFade
    {
        get => Player.DefaultFade;
        set => Player.DefaultFade = value;
    }

    /// <summary>True while any clip plays.</summary>
    public bool IsPlaying => Player.IsPlaying;

    /// <summary>The state of a clip, or null when it has not been added.</summary>
    public ClipState? this[string name] => Player[name];

    /// <summary>All clips, higher layers first.</summary>
    public ReadOnlySpan<ClipState> States => Player.States;

    protected ClipPlayer Player { get; } = new();

    /// <summary>Adds a clip under its own name, or returns the state of the one that has this name already.</summary>
    public virtual ClipState? AddClip(Clip clip)
    {
        if (clip is CurveClip curves)
            return (m_tree ??= new PartTree(Node)).Add(Player, curves);
        Log.Warning($"{this}: clip {clip.Name} is made for a mech");
        return null;
    }

    public bool RemoveClip(string name) => Player.Remove(name);

    /// <summary>Limits a clip to an object and its children; null removes the limit.</summary>
    public virtual void Limit(ClipState state, Node? top) => m_tree?.Limit(state, top);

    /// <summary>Plays the default clip.</summary>
    public bool Play() => Clip != null && AddClip(Clip) is { } state && Player.Play(state.Name);

    /// <summary>Plays a clip at once and stops the others of its layer; false when there is none of that name.</summary>
    public bool Play(string name) => Player.Play(name);

    /// <summary>Fades a clip in and the others of its layer out. A negative fade takes the default time.</summary>
    public bool CrossFade(string name, float fade = -1) => Player.CrossFade(name, fade);

    public void Stop() => Player.Stop();

    public void Stop(string name) => Player.Stop(name);

    public bool IsPlayingClip(string name) => Player[name] is { Enabled: true };

    /// <summary>Applies the clips' present pose at once, without waiting for the end of the tick.</summary>
    public virtual void Sample() => m_tree?.Show(Player);

    protected override void OnCreate()
    {
        if (Clip != null)
            AddClip(Clip);
        foreach (var clip in Clips)
            AddClip(clip);
    }

    protected override void OnEnable()
    {
        if (PlayAutomatically)
            Play();
    }

    protected override void OnLateUpdate()
    {
        Player.Advance(GameTime.Delta);
        Sample();
    }

    private protected void Tell(ClipEvent e)
    {
        var components = Node.Components;
        for (var i = 0; i < components.Count; i++)
            if (!components[i].IsDestroyed)
                MemberCalls.Call(components[i], e);
    }
}
