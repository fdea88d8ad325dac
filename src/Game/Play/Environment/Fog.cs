using OVMod.Engine.Rendering;

namespace OVMod.Env;

/// <summary>The scene's fog, with a way back to what it was.</summary>
public static class Fog
{
    /// <summary>With an end above 0 it grows evenly between the two distances; otherwise by its density.</summary>
    public readonly record struct Status(bool IsOn, Color Color, float Density, float Start, float End);

    private static readonly Stack<Status> s_fogStatusStack = [];

    public static void Push() =>
        s_fogStatusStack.Push(FogSettings.Current is { } fog ? new Status(fog.On, fog.Colour, fog.Density, fog.Start, fog.End) : default);

    /// <summary>Applies what was last kept, and forgets it.</summary>
    public static void Pop()
    {
        if (s_fogStatusStack.TryPop(out var status))
            Set(status);
    }

    public static void Clear() => s_fogStatusStack.Clear();

    /// <summary>Switching it off leaves the rest as it was.</summary>
    public static void Set(Status status)
    {
        var fog = FogSettings.Current ?? new Node("Fog").Add<FogSettings>();
        fog.On = status.IsOn;
        if (status.IsOn)
            (fog.Colour, fog.Density, fog.Start, fog.End) = (status.Color, status.Density, status.Start, status.End);
    }
}
