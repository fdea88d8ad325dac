using OVMod.Engine.Motion;
using OVMod.Engine.Rendering;
using OVMod.Entity.Ani;
using OVMod.Entity.Equip;

namespace OVMod.Entity;

/// <summary>Everything that takes part in a battle. Searches and effects are in the other parts of the class.</summary>
[Order(Orders.Units)]
public abstract partial class Entity : Component, ITarget, ISimpleTarget, EventReceiver.IEventTarget
{
    private static int s_refUniqueId;

    public Node? m_transform;
    public Drawable? m_renderer;
    public bool m_auroCalculateCollisionSize = true;

    /// <summary>Distances to this object are measured to a circle of this radius.</summary>
    public float m_collisionSize = 1;

    /// <summary>When true, the entity appears by itself in its first frame.</summary>
    public bool m_autoAppearence = true;

    /// <summary>When false, the dead body stays.</summary>
    public bool m_isDestroyCorpse = true;

    public AudioSource? m_audioSource;

    protected internal ClipAnimation? m_animation;
    protected internal EntityAnimation? m_animationController;
    protected OVHitHelper? m_hitHelper;
    protected MountHelper? m_mountHelper;
    protected OVMaterialEffect? m_materialEffect;
    protected float m_colliderSize = 1;

    private readonly List<IHolder> m_holderList = [];
    private readonly List<ISimpleChecker> m_simpleChecker = [];
    private bool m_prepared, m_appearanced, m_isFalling;

    public int UniqueID { get; private set; }

    public bool IsVisible { get; private set; } = true;

    public Vector3 StartPosition { get; private set; }

    public Vector3 StartRotation { get; private set; }

    public float ColliderSize => m_colliderSize;

    public MountHelper? MountHelper => m_mountHelper.OrNull();

    public Node HitTransform => m_hitHelper.OrNull()?.HitTransform ?? Node;

    public Vector3 HitPosition => HitTransform.WorldPosition;

    protected float AppearanceDelay { get; private set; }

    /// <summary>Restarts the numbering of battle units.</summary>
    public static void ResetUniqueRefId() => s_refUniqueId = 0;

    protected override void OnCreate()
    {
        UniqueID = ++s_refUniqueId;
        m_audioSource ??= Get<AudioSource>() ?? AddAudioSource();
        m_audioSource.SpatialBlend = 0.5f; // audible on the whole battlefield
        m_transform ??= Node;
        Init();
    }

    private AudioSource AddAudioSource()
    {
        var source = new AudioSource { MinDistance = 1, MaxDistance = 20 };
        Node.Add(source);
        return source;
    }

    protected virtual void Init() => PrepareComponents();

    /// <summary>Finds the entity's parts. Returns false when that was done before.</summary>
    protected virtual bool PrepareComponents()
    {
        if (m_prepared)
            return false;
        FindParts();
        return m_prepared = true;
    }

    /// <summary>Finds the parts on the entity and its model. Called again when the model has changed.</summary>
    protected void FindParts()
    {
        m_animation = Node.GetBelow<ClipAnimation>(true);
        if (m_animation is not null && m_animation.Node.GetBelow<EventReceiver>(true) is { } receiver)
            receiver.m_target = this;
        m_animationController = Node.GetBelow<EntityAnimation>(true);
        m_animationController?.Initialize(this);
        m_hitHelper = Node.GetBelow<OVHitHelper>(true);
        m_mountHelper = Node.GetBelow<MountHelper>(true);
        m_mountHelper?.Init();
        m_renderer ??= Get<Drawable>();
        if (m_auroCalculateCollisionSize)
            m_colliderSize = SizeOf(Get<Collider>()) ?? m_colliderSize;
        m_materialEffect = Node.GetBelow<OVMaterialEffect>(true);
    }

    protected override void OnStart()
    {
        StartPosition = Node.WorldPosition;
        StartRotation = Angles.ToEuler(Node.WorldRotation);
        CollectInstancers();
        if (m_autoAppearence)
            Appearance(false, 0);
    }

    protected override void OnEnable()
    {
        InvalidateHolders();
        if (m_animationController.Alive())
            m_animationController.Enabled = true;
    }

    protected override void OnDisable()
    {
        if (m_animationController.Alive())
            m_animationController.Enabled = false;
    }

    /// <summary>Lets the entity appear. Returns false if it has appeared before.</summary>
    public virtual bool Appearance(bool wakeup, float delay)
    {
        if (m_appearanced)
            return false;
        m_appearanced = true;
        AppearanceDelay = delay;
        return true;
    }

    public virtual void SetPosition(Vector3 position) => Node.WorldPosition = position;

    public virtual void SetRotation(Quaternion rotation) => Node.WorldRotation = rotation;

    public virtual Vector3 GetPosition() => Node.WorldPosition;

    public virtual Quaternion GetRotation() => Node.WorldRotation;

    /// <summary>Shows or hides the entity by enabling it; its models stay as they are.</summary>
    public virtual void Show(bool show) => Enabled = IsVisible = show;

    public virtual bool IsAttackable() => false;

    public virtual List<Vector3>? GetValidSurroundPosition(float distance) => null;

    public virtual Vector3 GetCameraTargetPosition() => Node.WorldPosition;

    public virtual Node GetCameraTargetTransform() => Node;

    /// <summary>Destroys the unit with its death effect, now or after so many seconds.</summary>
    public virtual void OnInvalidated(float invalidateTime)
    {
        if (invalidateTime > 0 && Node.IsActive)
            Run(DestroyLater(invalidateTime));
        else
            FinishInvalidation();
    }

    public void ImmDestroy()
    {
        Enabled = false;
        m_animationController.OrNull()?.Stop();
        if (!m_isDestroyCorpse)
            return;
        // Routines do not run on an inactive object.
        if (Node.IsActive)
            Run(DestroyAfterStep());
        else
            Node.Destroy();
    }

    /// <summary>Shows the death effect of a unit that is still falling, because it is about to be hidden.</summary>
    public void EndFall()
    {
        if (m_isFalling)
            FinishInvalidation();
    }

    private IEnumerator<Wait> DestroyLater(float seconds)
    {
        m_isFalling = true;
        yield return Wait.Seconds(seconds);
        EndFall();
    }

    private void FinishInvalidation()
    {
        m_isFalling = false;
        m_hitHelper.OrNull()?.OnDeath(this);
        ImmDestroy();
    }

    private IEnumerator<Wait> DestroyAfterStep()
    {
        yield return Wait.Seconds(GameTime.PhysicsStep);
        Node.Destroy();
    }

    public void OnLockedByHolder(IHolder holder) => m_holderList.Add(holder);

    public void OnUnlockedByHolder(IHolder holder) => m_holderList.Remove(holder);

    public bool IsHolding() => m_holderList.Count > 0;

    public bool IsHolding(IHolder holder) => m_holderList.Contains(holder);

    protected void InvalidateHolders()
    {
        // A holder that looks for another target may remove itself from the list.
        for (var i = m_holderList.Count - 1; i >= 0; i--)
            if (i < m_holderList.Count)
                m_holderList[i].OnInvalidateTarget(this);
        m_holderList.Clear();
    }

    public void RegisterSimpleChecker(ISimpleChecker checker)
    {
        if (!m_simpleChecker.Contains(checker))
            m_simpleChecker.Add(checker);
    }

    public void OnSimpleChecked(string tag) => m_simpleChecker.RemoveAll(checker => checker.OnCheck(this, tag));

    private static float? SizeOf(Collider? collider) => collider switch
    {
        SphereCollider sphere => sphere.Radius * sphere.Node.Scale.Length(),
        CapsuleCollider capsule => capsule.Radius * capsule.Node.Scale.Length(),
        BoxCollider box => (box.Size * box.Node.WorldScale / 2).Length(),
        _ => null,
    };
}
