using OVMod.Engine.Templates;
using OVMod.Entity;
using OVMod.Entity.Helper;

/// <summary>
/// An attack on its way to its victims: a shot, a beam or an explosion. It comes from the pool, checks in each frame which
/// units it touches, hits them, and returns to the pool.
/// </summary>
public abstract class OVDamager : Component
{
    // One list for all: queries run on one thread and never inside each other.
    private static readonly List<Collider> s_found = [];

    public Hit m_hitInfo = new();

    /// <summary>Checks for hits once, as soon as it is spawned.</summary>
    public bool m_immediately;

    /// <summary>Hits every unit on its way once and flies on.</summary>
    public bool m_pierce;

    /// <summary>Flies through walls and floors.</summary>
    public bool m_ignoreStatic;

    /// <summary>Computes a projectile's life time from its range and speed.</summary>
    public bool m_autoRecalculateLifeTime = true;

    /// <summary>Seconds; 0 for no limit.</summary>
    public float m_lifeTime = 0.5f;

    /// <summary>The effect shown at the muzzle.</summary>
    public NodeTemplate? m_spawnEffect;

    /// <summary>The damager that it spawns when it touches something.</summary>
    public NodeTemplate? m_subDamagerPrefab;

    /// <summary>Spawns that damager also when the life time ends without a hit.</summary>
    public bool m_isSelfDestruct;

    /// <summary>Moves along with the muzzle that fired it.</summary>
    public bool m_isAttach;

    protected readonly List<Actor> m_collisionEntities = new(4);
    protected HashSet<int>? m_processedObjects;
    protected Vector3 m_targetPosition;
    protected int m_staticLayer, m_colLayerMask;
    protected double m_spawnTime;
    protected bool m_valid, m_isHit;

    private float m_authoredLifeTime;
    private bool m_isFirstCheck, m_alreadyDestruct;
    private OVSideLight? m_sideLight;

    /// <summary>What stops a shot.</summary>
    internal static int StaticLayers { get; } = Layers.Mask("Static", "Terrain");

    /// <summary>How far a projectile flies. Damagers that do not fly ignore it.</summary>
    public virtual float MaxRange { set { } }

    public OVMod.Data.Buff? Buff
    {
        get => m_hitInfo.Buff;
        set => m_hitInfo.Buff = value;
    }

    protected override void OnCreate()
    {
        m_authoredLifeTime = m_lifeTime;
        m_sideLight = Get<OVSideLight>();
        m_staticLayer = m_immediately || m_ignoreStatic ? 0 : StaticLayers;
        m_processedObjects = m_pierce && !m_immediately ? [] : null;
    }

    protected override void OnEnable()
    {
        m_isHit = m_alreadyDestruct = false;
        m_valid = m_isFirstCheck = true;
        m_spawnTime = GameTime.Now;
        m_lifeTime = m_authoredLifeTime; // drops the changes that the last shooter made to this pooled object
        m_hitInfo.Prepare();
    }

    protected override void OnDisable() => m_processedObjects?.Clear();

    public void Init(Actor? generator, float powerIncrease, bool isTechnique)
    {
        m_hitInfo.Generator = generator;
        m_hitInfo.PowerIncrease = powerIncrease;
        m_hitInfo.IsTechnique = isTechnique;
        m_sideLight.OrNull()?.Show(generator);
    }

    /// <summary>Aims at a position and returns the new rotation.</summary>
    public virtual Quaternion SetTarget(Vector3 position)
    {
        m_targetPosition = position;
        return Node.WorldRotation;
    }

    /// <summary>Tilts up or down towards a position without turning sideways, and returns the new rotation.</summary>
    protected Quaternion Incline(Vector3 position)
    {
        m_targetPosition = position;
        var way = position - Node.WorldPosition;
        if (way.LengthSquared() > 1e-8f)
            Node.WorldRotation = Angles.Looking(Node.Forward with { Y = Vector3.Normalize(way).Y }, Vector3.UnitY);
        return Node.WorldRotation;
    }

    public void SpawnMuzzle() =>
        OVPoolManager.Spawn(m_spawnEffect, Node.WorldPosition, Node.WorldRotation)?.Get<OVSideLight>()?.Show(m_hitInfo.Generator);

    protected override void OnUpdate() => UpdateDamager();

    protected void UpdateDamager()
    {
        if (m_isFirstCheck)
        {
            m_isFirstCheck = false;
            m_colLayerMask = StaticLayers;
            if (m_hitInfo.Generator is { } generator)
                m_colLayerMask |= generator.m_hostileLayerMask | generator.m_primaryHostileLayerMask;
        }
        var isOver = m_valid && !m_immediately && m_lifeTime > 0 && GameTime.Now - m_spawnTime >= m_lifeTime;
        if (isOver && !FlyOut())
        {
            OnInvalidate();
            return;
        }
        if (!m_valid)
            return;
        m_collisionEntities.Clear();
        var isFree = CheckCollision(m_collisionEntities);
        if (m_collisionEntities.Count > 0)
        {
            if (!OnHit(m_collisionEntities))
            {
                m_isHit = true;
                OnInvalidate();
            }
        }
        else if (!isFree && !m_pierce && !m_ignoreStatic)
            OnInvalidate();
        if (m_valid && (m_immediately || isOver))
            OnInvalidate();
    }

    /// <summary>Called when the life time is over. What flies goes to the end of its way, and returns true to look for hits there.</summary>
    protected virtual bool FlyOut() => false;

    /// <summary>Adds the units that the damager touches to the list. Returns false when it touches a wall or the floor.</summary>
    protected abstract bool CheckCollision(List<Actor> list);

    protected bool CheckBall(Vector3 center, float radius, List<Actor> list)
    {
        s_found.Clear();
        Physics.OverlapSphere(center, radius, m_colLayerMask, s_found);
        return Sort(list);
    }

    /// <summary>Looks for units in a row of spheres along a beam.</summary>
    protected bool CheckRow(Vector3 first, Vector3 step, int count, float radius, List<Actor> list)
    {
        s_found.Clear();
        for (var i = 0; i < count; i++)
            Physics.OverlapSphere(first + step * i, radius, m_colLayerMask, s_found);
        return Sort(list);
    }

    private bool Sort(List<Actor> list)
    {
        var isFree = true;
        foreach (var collider in s_found)
        {
            if ((m_staticLayer >> collider.Node.Layer & 1) != 0)
            {
                isFree = false;
                continue;
            }
            if (collider.Get<Actor>() is not { } unit || !unit.IsAttackable() || list.Contains(unit) || !IsValidTarget(unit))
                continue;
            list.Add(unit);
            if (!m_immediately && !m_pierce)
                break;
        }
        return isFree;
    }

    public bool IsValidTarget(Entity entity) => m_processedObjects?.Contains(entity.Node.Id) != true;

    /// <summary>Hits the units. Returns false when the damager is used up by that.</summary>
    public bool OnHit(List<Actor> units)
    {
        if (m_subDamagerPrefab is not null)
        {
            ActivateSubDamager();
            m_alreadyDestruct = true;
            return false;
        }
        m_hitInfo.OnHit(Node, units);
        if (m_processedObjects is null)
            return false;
        foreach (var unit in units)
            m_processedObjects.Add(unit.Node.Id);
        return true;
    }

    protected virtual void OnInvalidate()
    {
        m_valid = false;
        if (m_subDamagerPrefab is not null && m_isSelfDestruct && !m_alreadyDestruct)
            ActivateSubDamager();
        SelfDestroy();
    }

    public void ActivateSubDamager()
    {
        m_alreadyDestruct = true;
        if (OVPoolManager.Spawn(m_subDamagerPrefab, Node.WorldPosition, Quaternion.Identity)?.Get<OVDamager>() is not { } damager)
            return;
        damager.Init(m_hitInfo.Generator, m_hitInfo.PowerIncrease, m_hitInfo.IsTechnique);
        damager.Buff = m_hitInfo.Buff;
    }

    public virtual void SelfDestroy() => GiveBack();

    public void SelfDestroy(float delay)
    {
        if (delay > 0)
            Delay(delay, m_giveBack ??= GiveBack);
        else
            GiveBack();
    }

    private System.Action? m_giveBack;

    private void GiveBack() => OVPoolManager.Destroy(Node);
}
