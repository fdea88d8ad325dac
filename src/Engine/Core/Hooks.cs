/*
 * Decides which components get called in each phase of a frame, and in what order. HookPlan finds
 * a class's hooks and order once; Loop then adds its components to one HookList per phase in the
 * plan. A list keeps groups sorted by order, and each component stores its index within its group,
 * so removal needs no search. Removal only leaves a gap, which Run skips and Compact closes at the
 * end of a tick.
 */
using System.Reflection;

namespace OVMod.Engine;

/// <summary>The place of a component class in each phase of a frame; lower runs earlier, 0 is usual.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class OrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}

/// <summary>Order numbers of the late phase that several areas rely on.</summary>
public static class Orders
{
    public const int Managers = -1000;
    public const int Units = 100;
    public const int ClipAnimation = 200;
    public const int CameraAnchors = 300;
    public const int Cameras = 400;
    public const int FloatingWidgets = 500;
}

/// <summary>
/// Each hook must stay a single bit, because HookList derives its slot number from the bit's
/// position.
/// </summary>
[Flags]
internal enum Hook { None = 0, Physics = 1, Update = 2, Late = 4, Display = 8 }

/// <summary>Which frame hooks a component class really has, so that the others cost nothing.</summary>
internal sealed class HookPlan
{
    private static readonly Dictionary<Type, HookPlan> s_plans = [];

    public readonly Hook Hooks;
    public readonly int Order;

    private HookPlan(Type type)
    {
        if (Has(type, "OnPhysics")) Hooks |= Hook.Physics;
        if (Has(type, "OnUpdate")) Hooks |= Hook.Update;
        if (Has(type, "OnLateUpdate")) Hooks |= Hook.Late;
        if (Has(type, "OnDisplay")) Hooks |= Hook.Display;
        Order = type.GetCustomAttribute<OrderAttribute>(true)?.Order ?? 0;
    }

    private static bool Has(Type type, string name) =>
        type.GetMethod(name, BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public, [])?.DeclaringType != typeof(Component);

    public static HookPlan Of(Type type)
    {
        if (!s_plans.TryGetValue(type, out HookPlan? plan)) s_plans[type] = plan = new HookPlan(type);
        return plan;
    }
}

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
    /// <summary>
    /// The bit's position, such as 2 for Late = 4, gives each phase its own entry in HookSlots.
    /// </summary>
    private readonly int _slot = BitOperations.Log2((uint)hook);

    public void Add(Component component, int order)
    {
        int at = 0;
        while (at < _groups.Count && _groups[at].Order < order) at++;
        if (at == _groups.Count || _groups[at].Order != order)
        {
            _groups.Insert(at, new Group(order));
            // A group inserted at or before the running one pushes it up by one. Without this step
            // Run would call the same group twice; the new group waits for the next run.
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
            // After a second removal the slot holds null or another component, so nothing is
            // cleared or counted twice.
            if (slot < group.Members.Count && ReferenceEquals(group.Members[slot], component))
            {
                // Taking the entry out would shift later members, making their stored slots wrong
                // and a Run in progress skip one.
                group.Members[slot] = null;
                group.Gaps++;
            }
            return;
        }
    }

    /// <summary>
    /// Index of the group being run, or -1 between runs, when Add has nothing to correct.
    /// </summary>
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
                // Caught per component, so one failing hook does not stop the others.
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
            // Closes gaps only from 16 up and at a quarter of the entries: with 100 entries, 24
            // gaps stay and 25 go.
            if (group.Gaps < 16 || group.Gaps * 4 < group.Members.Count) continue;
            int to = 0;
            for (int i = 0; i < group.Members.Count; i++)
            {
                if (group.Members[i] is not { } component) continue;
                // The stored slot must move with the component, or Remove would miss it.
                component.HookSlots[_slot] = to;
                group.Members[to++] = component;
            }
            group.Members.RemoveRange(to, group.Members.Count - to);
            group.Gaps = 0;
        }
    }

    /// <summary>
    /// Drops the groups themselves, which Compact keeps even when empty.
    /// </summary>
    public void Clear() => _groups.Clear();
}
