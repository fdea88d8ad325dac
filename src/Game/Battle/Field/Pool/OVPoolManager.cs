using OVMod.Engine.Templates;
using OVMod.Template;

/// <summary>
/// Reuses objects that appear and disappear all the time, such as shots, flashes and explosions. Every battle scene has one
/// pool; in other scenes nothing is spawned.
/// </summary>
public sealed class OVPoolManager : Singleton<OVPoolManager>
{
    private readonly HashSet<Node> m_activatedObjects = [];
    private readonly Dictionary<NodeTemplate, OVPoolCache> m_cacheTable = [];
    private readonly List<NodeTemplate> m_unused = [];
    private Node m_rootTransform = null!;

    /// <summary>The number of instances in use.</summary>
    public static int ActivatedCount => IsValidInstance ? Instance!.m_activatedObjects.Count : 0;

    protected override void Initialize()
    {
        base.Initialize();
        m_rootTransform = new Node("- OV_OBJECT_POOL_SYSTEM -");
    }

    /// <summary>Takes an instance from the pool, places it and activates it. Returns null without a template or a pool.</summary>
    public static Node? Spawn(NodeTemplate? template, Vector3 position, Quaternion rotation) =>
        template is not null && IsValidInstance ? Instance!.Take(template, position, rotation) : null;

    public static Node? Spawn(NodeTemplate? template) => Spawn(template, Vector3.Zero, Quaternion.Identity);

    /// <summary>An instance that is not in use, to read its settings. Returns null without a template or a pool.</summary>
    public static Node? Look(NodeTemplate? template) => template is not null && IsValidInstance ? Instance!.CacheOf(template).NextObject : null;

    /// <summary>Returns an instance to the pool. An object that is not from the pool is destroyed.</summary>
    public static void Destroy(Node? instance)
    {
        if (instance.Alive() && IsValidInstance)
            Instance!.GiveBack(instance);
    }

    /// <summary>Drops every cache that has no instance in use.</summary>
    public static void UnloadUnusedCache()
    {
        if (IsValidInstance)
            Instance!.Unload();
    }

    private OVPoolCache CacheOf(NodeTemplate template)
    {
        if (!m_cacheTable.TryGetValue(template, out var cache))
            m_cacheTable[template] = cache = new OVPoolCache(this, template, m_rootTransform);
        return cache;
    }

    private Node? Take(NodeTemplate template, Vector3 position, Quaternion rotation)
    {
        if (CacheOf(template).GetAvailableObject() is not { } instance)
            return null;
        instance.WorldPosition = position;
        instance.WorldRotation = rotation;
        instance.SetActive(true);
        instance.Jump();
        m_activatedObjects.Add(instance);
        if (instance.Get<OVEffect>() is { } effect)
        {
            effect.m_playAutomatically = effect.m_autoDestruct = true;
            effect.Play();
        }
        return instance;
    }

    private void GiveBack(Node instance)
    {
        if (m_activatedObjects.Remove(instance))
        {
            instance.Get<OVPoolCacheHelper>()?.Cache.Restore(instance);
            return;
        }
        // An instance that has a helper is already back in the pool, and must not be destroyed.
        if (instance.Get<OVPoolCacheHelper>() is null)
            instance.Destroy();
    }

    internal void Forget(Node instance) => m_activatedObjects.Remove(instance);

    private void Unload()
    {
        m_unused.Clear();
        foreach (var (template, cache) in m_cacheTable)
            if (cache.IsInvalid)
                m_unused.Add(template);
        foreach (var template in m_unused)
            if (m_cacheTable.Remove(template, out var cache))
                cache.Clear();
    }

    protected override void OnDestroy()
    {
        foreach (var cache in m_cacheTable.Values)
            cache.Clear();
        m_cacheTable.Clear();
        m_activatedObjects.Clear();
        m_rootTransform.OrNull()?.Destroy();
        base.OnDestroy();
    }
}
