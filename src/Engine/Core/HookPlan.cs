/*
 * Works out by reflection, once per component class, which frame hooks it overrides and its order,
 * then serves the cached plan on later calls.
 */
using System.Reflection;

namespace OVMod.Engine;

/// <summary>Which frame hooks a component class overrides. The others are never called, so they cost nothing.</summary>
internal sealed class HookPlan
{
    private static readonly Dictionary<Type, HookPlan> s_plans = [];

    public readonly Hook Hooks;
    public readonly int Order;

    private HookPlan(Type type)
    {
        if (Has(type, "OnPhysics"))
            Hooks |= Hook.Physics;
        if (Has(type, "OnUpdate"))
            Hooks |= Hook.Update;
        if (Has(type, "OnLateUpdate"))
            Hooks |= Hook.Late;
        if (Has(type, "OnDisplay"))
            Hooks |= Hook.Display;
        // The attribute is also looked up on base classes, so a subclass keeps their order unless
        // it carries its own.
        Order = type.GetCustomAttribute<OrderAttribute>(true)?.Order ?? 0;
    }

    /// <summary>
    /// The lookup finds the most derived version, so Component as declaring type means nothing
    /// overrides it.
    /// </summary>
    private static bool Has(Type type, string name) =>
        type.GetMethod(name, BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public, [])?.DeclaringType != typeof(Component);

    public static HookPlan Of(Type type)
    {
        if (!s_plans.TryGetValue(type, out var plan))
            s_plans[type] = plan = new HookPlan(type);
        return plan;
    }
}
