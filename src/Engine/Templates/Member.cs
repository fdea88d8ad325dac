using System.Collections.Concurrent;
using System.Reflection;

namespace OVMod.Engine.Templates;

/// <summary>Another name by which templates know a property, where its own one is taken there.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class AlsoNamedAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}

/// <summary>A field or property that a template may set. "speed" finds Speed, m_speed and _speed.</summary>
public sealed class Member
{
    private static readonly ConcurrentDictionary<(Type, string), Member?> s_known = new();

    private readonly FieldInfo? _field;
    private readonly PropertyInfo? _property;

    private Member(FieldInfo field) => _field = field;
    private Member(PropertyInfo property) => _property = property;

    public string Name => _field?.Name ?? _property!.Name;
    public Type Type => _field?.FieldType ?? _property!.PropertyType;
    public bool CanSet => _field is { IsInitOnly: false } || _property is { CanWrite: true };

    public void Set(object target, object? value)
    {
        if (_field != null) _field.SetValue(target, value);
        else _property!.SetValue(target, value);
    }

    public object? Get(object target) => _field != null ? _field.GetValue(target) : _property!.GetValue(target);

    public static Member? Find(Type type, string name) => s_known.GetOrAdd((type, name), static key =>
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        for (Type? at = key.Item1; at != null && at != typeof(object); at = at.BaseType)
        {
            foreach (PropertyInfo property in at.GetProperties(own))
                if (property.GetIndexParameters().Length == 0 && (Fits(property.Name, key.Item2) || property.GetCustomAttribute<AlsoNamedAttribute>()?.Name == key.Item2) && (property.SetMethod is { IsPublic: true } || IsFilled(property.PropertyType))) return new Member(property);
            foreach (FieldInfo field in at.GetFields(own))
                if (!field.Name.StartsWith('<') && Fits(field.Name, key.Item2)) return new Member(field);
            if (at == typeof(Component)) break;
        }
        return null;
    });

    /// <summary>Kinds that stay in place and are filled, not replaced.</summary>
    private static bool IsFilled(Type type) => type == typeof(Handlers);

    private static bool Fits(string member, string wanted)
    {
        ReadOnlySpan<char> bare = member;
        if (bare.StartsWith("m_")) bare = bare[2..];
        else if (bare.StartsWith("_")) bare = bare[1..];
        return bare.Equals(wanted, StringComparison.OrdinalIgnoreCase) || member == wanted;
    }
}
