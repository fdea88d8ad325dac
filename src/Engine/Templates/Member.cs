using System.Collections.Concurrent;
using System.Reflection;

namespace OVMod.Engine.Templates;

/// <summary>Another name for a property in templates, for use where its own name already has another meaning.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class AlsoNamedAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}

/// <summary>A field or property that a template may set. "speed" finds Speed and m_speed.</summary>
public sealed class Member
{
    private static readonly ConcurrentDictionary<(Type, string), Member?> s_known = new();

    private readonly FieldInfo? m_field;
    private readonly PropertyInfo? m_property;

    private Member(FieldInfo field) => m_field = field;
    private Member(PropertyInfo property) => m_property = property;

    public string Name => m_field?.Name ?? m_property!.Name;
    public Type Type => m_field?.FieldType ?? m_property!.PropertyType;

    /// <summary>What the member's values name; null for mere values.</summary>
    public string? Names => m_field?.GetCustomAttribute<NamesAttribute>()?.Kind;

    public bool CanSet => m_field is { IsInitOnly: false } || m_property is { CanWrite: true };

    public void Set(object target, object? value)
    {
        if (m_field != null)
            m_field.SetValue(target, value);
        else
            m_property!.SetValue(target, value);
    }

    public object? Get(object target) => m_field != null ? m_field.GetValue(target) : m_property!.GetValue(target);

    public static Member? Find(Type type, string name) => s_known.GetOrAdd((type, name), static key =>
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        for (var at = key.Item1; at != null && at != typeof(object); at = at.BaseType)
        {
            foreach (var property in at.GetProperties(own))
                if (property.GetIndexParameters().Length == 0
                    && (Fits(property.Name, key.Item2) || property.GetCustomAttribute<AlsoNamedAttribute>()?.Name == key.Item2)
                    && (property.SetMethod is { IsPublic: true } || IsFilled(property.PropertyType)))
                    return new Member(property);
            foreach (var field in at.GetFields(own))
                if (!field.Name.StartsWith('<') && Fits(field.Name, key.Item2))
                    return new Member(field);
            if (at == typeof(Component))
                break;
        }
        return null;
    });

    /// <summary>Whether a member of this type is filled in place instead of being replaced.</summary>
    private static bool IsFilled(Type type) => type == typeof(Handlers);

    private static bool Fits(string member, string wanted)
    {
        ReadOnlySpan<char> bare = member;
        if (bare.StartsWith("m_"))
            bare = bare[2..];
        return bare.Equals(wanted, StringComparison.OrdinalIgnoreCase) || member == wanted;
    }
}
