using OVMod.Engine.Templates;

/// <summary>All instances of one template in the pool, both used and unused ones.</summary>
public sealed class OVPoolCache
{
    private readonly OVPoolManager m_manager;
    private readonly NodeTemplate m_prefab;
    private readonly Node m_group;
    private readonly int m_cacheSize = 1;
    private readonly List<Node> m_usedList = [], m_availableList = [];
    private int m_cacheIndex;
    private bool m_isClearing;

    public OVPoolCache(OVPoolManager manager, NodeTemplate prefab, Node parent)
    {
        m_manager = manager;
        m_prefab = prefab;
        m_group = new Node(prefab.RootName, parent);
        Expand(m_cacheSize);
    }

    /// <summary>True when no instance is in use.</summary>
    public bool IsInvalid => m_usedList.Count == 0;

    public void Expand(int count)
    {
        for (var i = 0; i < count; i++)
        {
            var instance = m_prefab.Instantiate(m_group);
            var helper = new OVPoolCacheHelper();
            instance.Add(helper);
            helper.Initialize(this, m_cacheIndex++);
            m_availableList.Add(instance);
        }
    }

    /// <summary>The instance that came back last, or a new one.</summary>
    public Node? NextObject
    {
        get
        {
            if (m_availableList.Count == 0)
                Expand(m_cacheSize);
            return m_availableList.Count == 0 ? null : m_availableList[^1];
        }
    }

    /// <summary>Takes <see cref="NextObject"/> out of the pool.</summary>
    public Node? GetAvailableObject()
    {
        if (NextObject is not { } instance)
            return null;
        m_availableList.RemoveAt(m_availableList.Count - 1);
        m_usedList.Add(instance);
        return instance;
    }

    public void Restore(Node instance)
    {
        instance.SetActive(false);
        m_usedList.Remove(instance);
        m_availableList.Add(instance);
        instance.Attach(m_group);
    }

    /// <summary>Called when an instance was destroyed from outside, for example together with a unit that carried it.</summary>
    internal void Forget(Node instance)
    {
        if (m_isClearing)
            return;
        m_usedList.Remove(instance);
        m_availableList.Remove(instance);
        m_manager.Forget(instance);
    }

    /// <summary>Destroys all instances; the cache cannot be used afterwards.</summary>
    public void Clear()
    {
        m_isClearing = true;
        foreach (var instance in m_usedList)
            instance.OrNull()?.Destroy();
        foreach (var instance in m_availableList)
            instance.OrNull()?.Destroy();
        m_usedList.Clear();
        m_availableList.Clear();
        m_group.OrNull()?.Destroy();
    }
}

/// <summary>Marks an instance of the pool and names its cache.</summary>
public sealed class OVPoolCacheHelper : Component
{
    private OVPoolCache? m_cache;

    public OVPoolCache Cache => m_cache!;

    public void Initialize(OVPoolCache cache, int index)
    {
        m_cache = cache;
        Node.Name = $"{Node.Name}_{index}";
        Node.Position = Vector3.Zero;
        Node.SetActive(false);
    }

    protected override void OnDestroy() => m_cache?.Forget(Node);
}
