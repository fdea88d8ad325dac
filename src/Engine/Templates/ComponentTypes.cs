using System.Reflection;

namespace OVMod.Engine.Templates;

/// <summary>
/// Templates add this component to an object by itself when the object's element has one of these attributes and no other
/// component takes it.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class ImpliedByAttribute(params string[] attributes) : Attribute
{
    public string[] Attributes { get; } = attributes;
}

/// <summary>
/// Templates must name this class with its namespace. The class name alone means a class of the same name that they use more
/// often.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class NamedInFullAttribute : Attribute;

/// <summary>Finds component classes by the names that templates use: the class name, or as much of the full name as makes it unique.</summary>
public static class ComponentTypes
{
    private static readonly Lock s_gate = new();
    private static readonly Dictionary<string, List<Type>> s_byName = [];
    private static readonly Dictionary<string, Type> s_implied = [];
    private static readonly HashSet<Assembly> s_known = [];

    /// <summary>Makes the components of an assembly known to templates.</summary>
    public static void Add(Assembly assembly)
    {
        lock (s_gate)
        {
            if (!s_known.Add(assembly))
                return;
            foreach (var type in assembly.GetTypes())
            {
                if (!type.IsSubclassOf(typeof(Component)) || type.IsAbstract || type.ContainsGenericParameters || type.IsNestedPrivate)
                    continue;
                if (!s_byName.TryGetValue(type.Name, out var list))
                    s_byName[type.Name] = list = [];
                list.Add(type);
                foreach (var attribute in type.GetCustomAttribute<ImpliedByAttribute>()?.Attributes ?? [])
                    s_implied[attribute] = type;
            }
        }
    }

    public static Type? ImpliedBy(string attribute)
    {
        Add(typeof(Component).Assembly);
        lock (s_gate)
            return s_implied.GetValueOrDefault(attribute);
    }

    public static bool Any(Predicate<Type> holds)
    {
        lock (s_gate)
            return s_byName.Values.Any(list => list.Exists(holds));
    }

    /// <summary>The class, or null with the reason.</summary>
    public static Type? Find(string name, out string fault)
    {
        Add(typeof(Component).Assembly);
        lock (s_gate)
        {
            fault = $"no component \"{name}\"";
            if (!s_byName.TryGetValue(name[(name.LastIndexOf('.') + 1)..], out var list))
                return null;
            Type? found = null;
            foreach (var type in list)
            {
                if (!$".{type.FullName}".EndsWith($".{name}", StringComparison.Ordinal))
                    continue;
                if (name == type.Name && type.IsDefined(typeof(NamedInFullAttribute), false))
                    continue;
                if (found != null)
                {
                    fault = $"\"{name}\" is both {found.FullName} and {type.FullName}";
                    return null;
                }
                found = type;
            }
            return found;
        }
    }
}
