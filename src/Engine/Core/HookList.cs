/*
 * Keeps components in groups of equal order and calls one hook on them, group by group. Each
 * component remembers its index in HookSlots, so Remove finds it without a search. Removal leaves
 * a null gap rather than shifting the list, which keeps a loop in Run and the other stored indexes
 * valid; Compact closes the gaps later.
 */
namespace OVMod.Engine;

/// <summary>The running components that have one hook, sorted by their [Order] and then by the time of their start.</summary>
internal sealed class HookList(Hook hook)
{
    private sealed class Group(int order)
    {
        public readonly int Order = order;
        public readonly List<Component?> Members = [];
        public int Gaps;
    }

    private readonly List<Group> m_groups = [];
    /// <summary>
    /// The position of the hook's bit: Physics (1) gives 0 and Display (8) gives 3, which fits the
    /// four places of Component.Slots.
    /// </summary>
    private readonly int m_slot = BitOperations.Log2((uint)hook);

    public void Add(Component component, int order)
    {
        var at = 0;
        while (at < m_groups.Count && m_groups[at].Order < order)
            at++;
        if (at == m_groups.Count || m_groups[at].Order != order)
        {
            m_groups.Insert(at, new Group(order));
            // A group inserted at or before the running one pushes it up by one; without this
            // step, Run would go through the same group twice. Outside a run the value is -1 and
            // stays so.
            if (m_running >= at)
                m_running++;
        }
        var group = m_groups[at];
        component.HookSlots[m_slot] = group.Members.Count;
        group.Members.Add(component);
    }

    public void Remove(Component component, int order)
    {
        foreach (var group in m_groups)
        {
            if (group.Order != order)
                continue;
            var slot = component.HookSlots[m_slot];
            // The stored index counts only if this component is really there, so a second Remove
            // does nothing and Gaps stays right.
            if (slot < group.Members.Count && ReferenceEquals(group.Members[slot], component))
            {
                group.Members[slot] = null;
                group.Gaps++;
            }
            return;
        }
    }

    private int m_running = -1;

    public void Run()
    {
        for (m_running = 0; m_running < m_groups.Count; m_running++)
        {
            var group = m_groups[m_running];
            var count = group.Members.Count; // components added during this run wait for the next tick
            for (var i = 0; i < count; i++)
            {
                // Skips gaps and components whose CallStart has not run yet, so no frame hook
                // comes before OnStart.
                if (group.Members[i] is not { Started: true } component)
                    continue;
                try
                {
                    switch (hook)
                    {
                        case Hook.Physics:
                            component.CallPhysics();
                            break;
                        case Hook.Update:
                            component.CallUpdate();
                            break;
                        case Hook.Late:
                            component.CallLateUpdate();
                            break;
                        case Hook.Display:
                            component.CallDisplay();
                            break;
                    }
                }
                catch (Exception e)
                {
                    // Caught for each component, so one failure does not keep the rest from their
                    // turn.
                    Log.Error($"{component} {hook}", e);
                }
            }
        }
        m_running = -1;
    }

    /// <summary>
    /// Call this between runs, because it moves members to other indexes. A group is packed once it
    /// has at least 16 gaps that make up a quarter of its list: 20 gaps in 100 places wait, 25 are
    /// closed. The order of the members stays the same.
    /// </summary>
    public void Compact()
    {
        foreach (var group in m_groups)
        {
            if (group.Gaps < 16 || group.Gaps * 4 < group.Members.Count)
                continue;
            var to = 0;
            for (var i = 0; i < group.Members.Count; i++)
            {
                if (group.Members[i] is not { } component)
                    continue;
                // The stored index must follow the move, or Remove would miss the component and
                // leave it running.
                component.HookSlots[m_slot] = to;
                group.Members[to++] = component;
            }
            group.Members.RemoveRange(to, group.Members.Count - to);
            group.Gaps = 0;
        }
    }

    public void Clear() => m_groups.Clear();
}
