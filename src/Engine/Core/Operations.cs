/*
 * Turns a method name and one optional loose value into a reflection call. TryCall asks Find for
 * the method, lets Fit convert the value to the parameter's type, and invokes it. Find keeps its
 * answer for each pair of runtime type and name, misses included as null, so later calls skip the
 * search.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace OVMod.Engine;

/// <summary>Calls an object's methods by name, for templates and clips.</summary>
public static class Operations
{
    private static readonly ConcurrentDictionary<(Type, string), MethodInfo?> s_known = new();

    public static MethodInfo? Find(Type type, string name) => s_known.GetOrAdd((type, name), static key =>
    {
        // Starts at the runtime type and goes up, so a method declared nearer to it wins, private
        // ones included.
        for (var at = key.Item1; at != null && at != typeof(Component) && at != typeof(object); at = at.BaseType)
        {
            MethodInfo? best = null;
            foreach (var method in at.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            {
                if (method.Name != key.Item2 || method.GetParameters().Length > 1 || method.IsGenericMethod)
                    continue;
                // Frame hooks are skipped: "OnStart" on a button means its dialog's handler, not a hook of the button's components.
                if (method.GetBaseDefinition().DeclaringType == typeof(Component))
                    continue;
                // Within one class the overload with a parameter wins: of Open() and Open(string)
                // the second is taken, and gets null when no argument is given.
                if (best == null || method.GetParameters().Length > best.GetParameters().Length)
                    best = method;
            }
            if (best != null)
                return best;
        }
        return null;
    });

    /// <summary>Returns false when the object has no such method. An exception inside it is logged.</summary>
    public static bool TryCall(object target, string name, object? argument = null)
    {
        if (Find(target.GetType(), name) is not { } method)
            return false;
        try
        {
            var wants = method.GetParameters();
            method.Invoke(target, wants.Length == 0 ? null : [Fit(argument, wants[0].ParameterType)]);
        }
        catch (Exception e)
        {
            // Invoke wraps what the method throws, so the inner exception is logged. A failed
            // conversion in Fit arrives unwrapped.
            Log.Error($"{target}.{name}", e is TargetInvocationException { InnerException: { } inner } ? inner : e);
        }
        return true;
    }

    private static object? Fit(object? value, Type type)
    {
        // A value type cannot take null, so an int parameter gets 0.
        if (value == null)
            return type.IsValueType ? Activator.CreateInstance(type) : null;
        if (type.IsInstanceOfType(value))
            return value;
        if (type == typeof(string))
            return Convert.ToString(value, System.Globalization.CultureInfo.InvariantCulture);
        // ChangeType cannot turn text into an enum, so this case comes first.
        if (value is string text && type.IsEnum)
            return Enum.Parse(type, text, true);
        return Convert.ChangeType(value, type, System.Globalization.CultureInfo.InvariantCulture);
    }
}
