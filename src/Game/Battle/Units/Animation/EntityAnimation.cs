/*
 * Registers clips as states of the unit's ClipAnimation, each with a layer, weight and wrap mode,
 * and plays them by name. Initialize comes first: it takes the owner and its ClipAnimation, then
 * calls the virtual InitAnimations, which subclasses extend with their own clips. Until then the
 * methods that play or change clips do nothing, and those that return a length give 0. In each
 * late update the idle clip's weight is renewed and a turn of the owner starts the rotation clip.
 * Event methods at the end pass what clips report on to the owner.
 */
using OVMod.Engine.Motion;
using OVMod.Engine.Rendering;
using OVMod.Engine.Templates;

namespace OVMod.Entity.Ani;

/// <summary>Plays the clips of a unit, each on its layer. All lengths that it returns are seconds.</summary>
[Order(Orders.Units + 50)]
public abstract class EntityAnimation : Component
{
    /// <summary>
    /// Layer numbers for SetAnimationClip. They are spaced, so offsets fit between them: the
    /// rotation clip gets 20 + 1 = 21 and the appearance clip 100 + 2 = 102, above the additional
    /// clips at 100.
    /// </summary>
    public const int OVANIMATION_MOVING_LAYER = 10;
    public const int OVANIMATION_DEFAULT_LAYER = 20;
    public const int OVANIMATION_MIX_LAYER = 30;
    public const int OVANIMATION_HIT_LAYER = 40;
    public const int OVANIMATION_ATTACK_LAYER = 80;
    public const int OVANIMATION_TOPMOST_LAYER = 100;

    /// <summary>
    /// Compared with the change of yaw between two late updates, not with a speed per second.
    /// </summary>
    private const float LeastTurn = 0.1f;

    public Clip? m_defaultAniClip;
    public Clip? m_appearanceAnimationClip;
    public Clip? m_rotationAnimationClip;
    public WrapMode m_defaultAniClipWrapMode = WrapMode.Loop;
    public Clip?[] m_additionalAniClips = [];

    /// <summary>When true, the component is disabled until its owner enables it.</summary>
    public bool m_managed;

    protected ClipAnimation? m_animation;
    protected Entity? m_owner;
    protected Vector3 m_moveDirection;

    /// <summary>
    /// Holds what SetAnimationClip registered, so that RemoveAnimations takes out these clips and
    /// leaves others of the same ClipAnimation alone.
    /// </summary>
    private readonly List<Clip> m_addedAnimationClips = [];
    private Vector3 m_eulerAngles;
    private bool m_initialized;

    /// <summary>The unit's direction of movement in the world. Its motor sets it in each frame.</summary>
    public Vector3 Moving
    {
        set => m_moveDirection = value;
    }

    protected override void OnCreate()
    {
        if (m_managed)
            Enabled = false;
    }

    protected override void OnEnable()
    {
        // Before Initialize there is no ClipAnimation yet; the default clip then starts through
        // InitAnimations, which registers it as enabled.
        if (!m_animation.Alive())
            return;
        m_animation.Enabled = true;
        if (m_defaultAniClip is not null)
            m_animation.Play(m_defaultAniClip.Name);
    }

    protected override void OnDisable()
    {
        if (m_animation.Alive())
            m_animation.Enabled = false;
    }

    public bool Initialize(Entity? entity)
    {
        if (!entity.Alive())
            return false;
        m_owner = entity;
        m_animation = entity.m_animation.OrNull();
        // Starting from the present rotation keeps the first late update from taking the unit's
        // initial heading for a turn.
        m_eulerAngles = Angles.ToEuler(entity.Node.WorldRotation);
        // A component that already has a place in the tree keeps it; only a loose one is hung
        // below the unit.
        if (Node.Parent is null)
            Node.Attach(entity.Node);
        if (!m_initialized)
            InitAnimations();
        return true;
    }

    public virtual bool InitAnimations()
    {
        if (!m_animation.Alive())
            return false;
        // Set only once a ClipAnimation is there, so an Initialize that found none lets a later
        // call try again. After a success, further calls renew the owner but don't register the
        // clips twice.
        m_initialized = true;
        SetAnimationClip(m_defaultAniClip, OVANIMATION_DEFAULT_LAYER, 1, m_defaultAniClipWrapMode, true);
        m_animation.Clip = m_defaultAniClip;
        SetAnimationClip(m_rotationAnimationClip, OVANIMATION_DEFAULT_LAYER + 1, 0, WrapMode.Once);
        SetAnimationClip(m_appearanceAnimationClip, OVANIMATION_TOPMOST_LAYER + 2, 1, WrapMode.Hold);
        foreach (var clip in m_additionalAniClips)
            SetAnimationClip(clip, OVANIMATION_TOPMOST_LAYER, 1, WrapMode.Default);
        return true;
    }

    public bool SetAnimationClip(Clip? clip, int layer, float weight, WrapMode wrapMode, bool enable = false)
    {
        // A state that already has the clip's name is reused and reconfigured; otherwise the clip
        // is added. A null clip gives false, which lets callers pass optional clips without
        // checking them.
        if (clip is null || !m_animation.Alive() || (m_animation[clip.Name] ?? m_animation.AddClip(clip)) is not { } state)
            return false;
        (state.Layer, state.Weight, state.Wrap, state.Enabled) = (layer, weight, wrapMode, enable);
        m_addedAnimationClips.Add(clip);
        return true;
    }

    /// <summary>Adds a clip on top of the other clips, limited to an object and everything below it.</summary>
    public bool SetAnimationMix(Node? top, Clip? clip)
    {
        // The clip must have been registered before, since its state is only looked up here and
        // not created. Without a state or a living top node nothing changes and the result is
        // false.
        if (!top.Alive() || clip is null || !m_animation.Alive() || m_animation[clip.Name] is not { } state)
            return false;
        state.Weight = 1;
        state.Additive = true;
        m_animation.Limit(state, top);
        return true;
    }

    public void RemoveAnimations()
    {
        if (!m_animation.Alive())
            return;
        // The default clip is cleared only if its own removal succeeded, so the ClipAnimation
        // doesn't keep pointing to a clip that it no longer has.
        foreach (var clip in m_addedAnimationClips)
            if (m_animation.RemoveClip(clip.Name) && m_animation.Clip == clip)
                m_animation.Clip = null;
        m_addedAnimationClips.Clear();
    }

    public virtual bool ResetController() => m_animation.Alive();

    public void SetSpeed(float speed)
    {
        if (!m_animation.Alive())
            return;
        foreach (var state in m_animation.States)
            state.Speed = speed;
    }

    public virtual float Activate(EntityAnimation? befAniController)
    {
        Enabled = true;
        return 0;
    }

    /// <summary>
    /// Like Activate, returns the seconds that the change takes; here it is immediate, hence 0.
    /// </summary>
    public virtual float Inactivate()
    {
        Enabled = false;
        return 0;
    }

    /// <summary>Plays the death animation and returns its length.</summary>
    public abstract float Invalidate();

    public virtual float Disable() => 0;

    /// <summary>Plays the hit reaction and returns its length.</summary>
    public virtual float Hit() => 0;

    public virtual float TagIn() => 0;

    public virtual float TagOut() => 0;

    public virtual void Victory(Camera? mainCamera, bool usingCameraAction) { }

    public virtual void Defeat(Camera? mainCamera, bool usingCameraAction) { }

    public virtual float Appearance() => PlayOwn(m_appearanceAnimationClip);

    public virtual void OnEndAppearance()
    {
        // The appearance is registered with WrapMode.Hold on the highest layer used here, so it is
        // stopped explicitly to let the lower layers show again.
        if (m_appearanceAnimationClip is { } clip && m_animation.Alive() && m_animation.IsPlayingClip(clip.Name))
            m_animation.Stop(clip.Name);
    }

    protected virtual float CalculateDefAnimationWeight() => 1;

    /// <summary>
    /// Runs in each late update and overwrites the default clip's weight. A subclass that wants to
    /// fade the idle clip overrides CalculateDefAnimationWeight, as a weight set elsewhere lasts
    /// only until the next update.
    /// </summary>
    protected virtual void UpdateIdleAnimation()
    {
        if (m_defaultAniClip is not null && m_animation.Alive() && m_animation[m_defaultAniClip.Name] is { } state)
            state.Weight = CalculateDefAnimationWeight();
    }

    protected override void OnLateUpdate()
    {
        UpdateIdleAnimation();
        if (m_rotationAnimationClip is null || !m_owner.Alive())
            return;
        var angles = Angles.ToEuler(m_owner.Node.WorldRotation);
        if (m_animation.Alive() && MathF.Abs(Angles.Difference(m_eulerAngles.Y, angles.Y)) >= LeastTurn)
            m_animation.CrossFade(m_rotationAnimationClip.Name);
        // Stored in each update, even without a turn, so small steps don't add up: yaw steps of
        // 0.05 never start the clip, while a single step of 0.1 does.
        m_eulerAngles = angles;
    }

    /// <summary>Plays a clip and returns its length, or 0 when there is none of that name.</summary>
    public float Play(string name, bool crossFade = false, WrapMode wrapMode = WrapMode.Default)
    {
        // Comes before the lookup, so even an unknown name enables the component, also a managed
        // one. Playing while disabled would be pointless, because OnDisable switches the
        // ClipAnimation off.
        Enabled = true;
        if (!m_animation.Alive() || m_animation[name] is not { } state)
            return 0;
        // Default means "keep the wrap mode given at registration"; any other value stays on the
        // state for later plays too.
        if (wrapMode != WrapMode.Default)
            state.Wrap = wrapMode;
        return m_animation.Play(name) ? state.Length : 0;
    }

    public float Play(string name, WrapMode wrapMode) => Play(name, false, wrapMode);

    public void PlayReverse(string name)
    {
        // A length above 0 proves that both the ClipAnimation and the state exist, which is why
        // the next line may skip the null checks.
        if (Play(name) > 0)
            m_animation![name]!.Speed = -1;
    }

    protected float PlayOwn(Clip? clip) => clip is null ? 0 : Play(clip.Name);

    public void Stop(string name) => m_animation.OrNull()?.Stop(name);

    public void Stop() => m_animation.OrNull()?.Stop();

    public void PlayEffect(NodeTemplate effect) => PlayEffect(Node, effect);

    public void PlayEffect(Node place, NodeTemplate effect) => OVPoolManager.Spawn(effect, place.WorldPosition, place.WorldRotation);

    // Clips call these methods when the component is on the animated object itself.

    public void OnAEGeneral(string eventTag) => m_owner.OrNull()?.OnAEGeneral(eventTag);

    public void OnAETrigger(float time) => m_owner.OrNull()?.OnAETrigger(time);

    public void OnAEInstance(string instanceName) => m_owner.OrNull()?.OnAEInstance(instanceName);

    public void OnAEPlayFX(string name) => m_owner.OrNull()?.OnAEPlayFX(name);

    public void AEventSoundFXSignal(int index) => m_owner.OrNull()?.OnAESoundFXSignal(index);

    public void OnAEMove(float distance) => m_owner.OrNull()?.OnAEMove(distance);
}
