using OVMod.Engine.Templates;
using OVMod.Entity;
using OVMod.Entity.Equip;

/// <summary>Effects that a unit's clips can spawn by name.</summary>
public class OVInstancer : Component
{
    public sealed class Element
    {
        public string m_name = "";
        public NodeTemplate? m_prefab;

        /// <summary>The effect moves along with its mount.</summary>
        public bool m_attach;

        public bool m_usingMountHelper = true;
        public string m_mount = "";
        public Node? m_mountTransform;

        /// <summary>The effect stands upright, whatever the mount's rotation.</summary>
        public bool m_ignoreRotation;
    }

    public Element[] m_elements = [];

    private readonly Dictionary<string, Element> m_elementNamedTable = [];

    protected override void OnCreate()
    {
        foreach (var element in m_elements)
            m_elementNamedTable.TryAdd(element.m_name, element);
    }

    public bool Instance(string name) => Instance(name, null);

    /// <summary>Spawns the effect of that name. Returns false when there is none.</summary>
    public bool Instance(string name, MountHelper? mountHelper)
    {
        if (!m_elementNamedTable.TryGetValue(name, out var element) || element.m_prefab is null)
            return false;
        var mount = (element.m_usingMountHelper ? mountHelper.OrNull()?.FindMountTransform(element.m_mount) : element.m_mountTransform).OrNull() ?? Node;
        if (OVPoolManager.Spawn(element.m_prefab, mount.WorldPosition, element.m_ignoreRotation ? Quaternion.Identity : mount.WorldRotation) is not { } instance)
            return false;
        if (element.m_attach)
            instance.Attach(mount);
        instance.Get<Actor>()?.WakeUp();
        return true;
    }
}

/// <summary>The places where effects of a piece of equipment hang, by name.</summary>
public sealed class OVAttachedEffectHelper : Component
{
    public sealed class AttachInfo
    {
        public string m_name = "";
        public Node? m_transform;
    }

    public AttachInfo[] m_attachTable = [];

    public void AddEffect(OVAttachedEffectSource source)
    {
        foreach (var place in m_attachTable)
            if (place.m_name == source.m_name && place.m_transform.Alive())
                source.m_prefab?.Instantiate().Attach(place.m_transform);
    }
}

public sealed class OVAttachedEffectSource : Component
{
    public string m_name = "";
    public NodeTemplate? m_prefab;
}
