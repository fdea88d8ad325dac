namespace OVMod.Engine;

/// <summary>The live components that take part in one phase, in the order of their classes, then of their arrival.</summary>
internal sealed class HookList(Hook hook)
{
    private sealed class Group(int order)
    {
        public readonly int Order = order;
        public readonly List<Component?> Members = [];
        public int Gaps;
    }

    private readonly List<Group> _groups = [];
    private readonly int _slot = BitOperations.Log2((uint)hook);

    public void Add(Component component, int order)
    {
        int at = 0;
        while (at < _groups.Count && _groups[at].Order < order) at++;
        if (at == _groups.Count || _groups[at].Order != order)
        {
            _groups.Insert(at, new Group(order));
            if (_running >= at) _running++;
        }
        Group group = _groups[at];
        component.HookSlots[_slot] = group.Members.Count;
        group.Members.Add(component);
    }

    public void Remove(Component component, int order)
    {
        foreach (Group group in _groups)
        {
            if (group.Order != order) continue;
            int slot = component.HookSlots[_slot];
            if (slot < group.Members.Count && ReferenceEquals(group.Members[slot], component))
            {
                group.Members[slot] = null;
                group.Gaps++;
            }
            return;
        }
    }

    private int _running = -1;

    public void Run()
    {
        for (_running = 0; _running < _groups.Count; _running++)
        {
            Group group = _groups[_running];
            int count = group.Members.Count; // who arrives now waits for its first-frame hook
            for (int i = 0; i < count; i++)
            {
                if (group.Members[i] is not { Started: true } component) continue;
                try
                {
                    switch (hook)
                    {
                        case Hook.Physics: component.CallPhysics(); break;
                        case Hook.Update: component.CallUpdate(); break;
                        case Hook.Late: component.CallLateUpdate(); break;
                        case Hook.Display: component.CallDisplay(); break;
                    }
                }
                catch (Exception e)
                {
                    Log.Error($"{component} {hook}", e);
                }
            }
        }
        _running = -1;
    }

    public void Compact()
    {
        foreach (Group group in _groups)
        {
            if (group.Gaps < 16 || group.Gaps * 4 < group.Members.Count) continue;
            int to = 0;
            for (int i = 0; i < group.Members.Count; i++)
            {
                if (group.Members[i] is not { } component) continue;
                component.HookSlots[_slot] = to;
                group.Members[to++] = component;
            }
            group.Members.RemoveRange(to, group.Members.Count - to);
            group.Gaps = 0;
        }
    }

    public void Clear() => _groups.Clear();
}
