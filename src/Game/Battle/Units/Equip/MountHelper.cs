/*
 * Keeps a table of a model's named places and hangs equipment on them. Init must run before a
 * search, since until then each name gives null; Entity does this when it finds its parts. Attach
 * looks up the mount for each part by name.
 */
namespace OVMod.Entity.Equip;

/// <summary>The named places on a model to which other objects can be attached.</summary>
public sealed class MountHelper : Component
{
    public sealed class Mount
    {
        public string m_name = "";
        public Node? m_transform;
    }

    public Mount[] m_mounts = [];

    private Dictionary<string, Node>? m_mountTable;

    public void Init()
    {
        if (m_mounts.Length == 0)
            return;
        m_mountTable = [];
        // When a name occurs twice, the first mount with a transform keeps it.
        foreach (var mount in m_mounts)
            if (mount.m_transform is not null)
                m_mountTable.TryAdd(mount.m_name, mount.m_transform);
    }

    public Node? FindMountTransform(string name) => m_mountTable?.GetValueOrDefault(name).OrNull();

    /// <summary>Attaches each part of the equipment to its mount, and the equipment itself to the first of these mounts.</summary>
    public static bool Attach(MountHelper? mountHelper, Equipment? equipment)
    {
        if (!mountHelper.Alive() || !equipment.Alive())
            return false;
        if (equipment.m_attachTarget.Length == 0)
            return true;
        equipment.Node.SetLayer(mountHelper.Node.Layer);
        Node? anchor = null;
        foreach (var info in equipment.m_attachTarget)
        {
            // A part whose mount is missing stays where it is, and the result is still true.
            if (mountHelper.FindMountTransform(info.m_target) is not { } mount)
                continue;
            var part = info.m_object.OrNull() ?? equipment.Node;
            part.Attach(mount);
            part.SetActive(true);
            anchor ??= mount;
        }
        // Also brings the equipment back to the first mount found if an entry without its own
        // object moved it to a later one.
        if (anchor is not null)
            equipment.Node.Attach(anchor);
        return true;
    }

    public static bool Attach(Node? target, Equipment? equipment) =>
        target.Alive() && Attach(target.GetBelow<MountHelper>(true), equipment);
}
