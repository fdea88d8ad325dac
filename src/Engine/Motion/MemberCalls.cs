using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;
using OVMod.Engine.Templates;

namespace OVMod.Engine.Motion;

/// <summary>
/// Sets and calls members of components by name, for clips. Each access is compiled once per class, so that playing allocates
/// nothing.
/// </summary>
public static class MemberCalls
{
    private static readonly ConcurrentDictionary<(Type, string), Action<Component, Vector4>?> s_setters = new();
    private static readonly ConcurrentDictionary<(Type, string), Action<Component, ClipEvent>?> s_calls = new();

    /// <summary>
    /// Returns a setter for a number, bool, vector or colour, which takes the first parts of a Vector4; null when there is no
    /// such member.
    /// </summary>
    public static Action<Component, Vector4>? Setter(Type type, string member) => s_setters.GetOrAdd((type, member), static key =>
    {
        if (Member.Find(key.Item1, key.Item2) is not { CanSet: true } found)
            return null;
        var component = Expression.Parameter(typeof(Component));
        var numbers = Expression.Parameter(typeof(Vector4));
        if (FromNumbers(found.Type, numbers) is not { } value)
            return null;
        var target = Find(Expression.Convert(component, key.Item1), found.Name);
        return Expression.Lambda<Action<Component, Vector4>>(Expression.Assign(target, value), component, numbers).Compile();
    });

    /// <summary>Finds a member by name, also a private one of a base class, which <c>Expression.PropertyOrField</c> does not find.</summary>
    private static MemberExpression Find(Expression component, string name)
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        for (var type = component.Type; ; type = type.BaseType!)
        {
            if (type.GetProperty(name, own) is { } property)
                return Expression.Property(component, property);
            if (type.GetField(name, own) is { } field)
                return Expression.Field(component, field);
        }
    }

    private static Expression? FromNumbers(Type type, Expression numbers)
    {
        Expression x = Expression.Field(numbers, "X"), y = Expression.Field(numbers, "Y"), z = Expression.Field(numbers, "Z"), w = Expression.Field(numbers, "W");
        if (type == typeof(float))
            return x;
        if (type == typeof(int))
            return Expression.Convert(Expression.Call(typeof(MathF), nameof(MathF.Round), null, x), type);
        if (type == typeof(bool))
            return Expression.GreaterThan(x, Expression.Constant(.5f));
        Expression[]? parts = type == typeof(Vector2) ? [x, y] : type == typeof(Vector3) ? [x, y, z] : type == typeof(Vector4) || type == typeof(Color) ? [x, y, z, w] : null;
        return parts == null ? null : Expression.New(type.GetConstructor([.. parts.Select(_ => typeof(float))])!, parts);
    }

    /// <summary>Calls the operation that an event names, if the component has it.</summary>
    public static void Call(Component component, in ClipEvent e)
    {
        try
        {
            s_calls.GetOrAdd((component.GetType(), e.Function), static key => Compile(key.Item1, key.Item2))?.Invoke(component, e);
        }
        catch (Exception fault)
        {
            Log.Error($"{component}.{e.Function}", fault);
        }
    }

    private static Action<Component, ClipEvent>? Compile(Type type, string function)
    {
        if (Operations.Find(type, function) is not { } method)
            return null;
        var component = Expression.Parameter(typeof(Component));
        var happened = Expression.Parameter(typeof(ClipEvent));
        var target = Expression.Convert(component, type);
        Expression[] arguments = [.. method.GetParameters().Select(wants => Argument(happened, wants.ParameterType))];
        var call = Expression.Call(target, method, arguments);
        return Expression.Lambda<Action<Component, ClipEvent>>(Expression.Block(typeof(void), call), component, happened).Compile();
    }

    private static Expression Argument(Expression happened, Type type)
    {
        Expression number = Expression.Property(happened, nameof(ClipEvent.Number));
        if (type == typeof(float))
            return number;
        if (type == typeof(int))
            return Expression.Convert(number, type);
        if (type == typeof(string))
            return Expression.Property(happened, nameof(ClipEvent.Text));
        return Expression.Convert(Expression.Call(typeof(MemberCalls), nameof(SoundOf), null, happened), type);
    }

    /// <summary>Loads the sound that an event names. Other objects cannot be arguments.</summary>
    private static AudioClip? SoundOf(ClipEvent e)
        => e.Kind == ClipArgument.Sound && AssetName.TryParse(e.Text, out var name) ? Assets.Load<AudioClip>(name) : null;
}
