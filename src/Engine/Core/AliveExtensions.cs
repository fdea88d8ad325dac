using System.Diagnostics.CodeAnalysis;

namespace OVMod.Engine;

public static class AliveExtensions
{
    /// <summary>False for null and for a destroyed object. Use this in place of a null test, which a destroyed object passes.</summary>
    public static bool Alive([NotNullWhen(true)] this Node? node) => node is { IsDestroyed: false };

    /// <inheritdoc cref="Alive(Node?)"/>
    public static bool Alive([NotNullWhen(true)] this Component? component) => component is { IsDestroyed: false };

    /// <summary>The node itself, or null once it is destroyed.</summary>
    public static Node? OrNull(this Node? node) => node.Alive() ? node : null;

    /// <summary>The component itself, or null once it is destroyed.</summary>
    public static T? OrNull<T>(this T? component) where T : Component => component.Alive() ? component : null;
}
