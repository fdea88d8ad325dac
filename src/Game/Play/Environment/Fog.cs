using OVMod.Engine.Rendering;
using OVMod.Template;

namespace OVMod.Env;

/// <summary>Sets the fog. It also keeps a stack of earlier settings, which survives a change of scenes.</summary>
public sealed class Fog : SystemSingleton<Fog>
{
    public readonly record struct Status(bool IsOn, FogMode Mode, Color Color, float Start, float End, float Density);

    private readonly Stack<Status> m_fogStatusStack = [];

    /// <summary>Sets the fog. When the fog is switched off, its other settings stay.</summary>
    public static void ForceSet(bool isOn, FogMode mode, Color color, float start, float end, float density)
    {
        if ((FogSettings.Current ?? (isOn ? new Node("Fog").Add<FogSettings>() : null)) is not { } fog)
            return;
        fog.On = isOn;
        if (isOn) // the renderer treats an end above 0 as linear fog
            (fog.Colour, fog.Density, fog.Start, fog.End) = (color, density, start, mode == FogMode.Linear ? end : 0);
    }

    public void Set(bool isOn, FogMode mode, Color color, float start, float end, float density) => Set(new Status(isOn, mode, color, start, end, density));

    public void Set(Status status) => ForceSet(status.IsOn, status.Mode, status.Color, status.Start, status.End, status.Density);

    public void Push() => m_fogStatusStack.Push(FogSettings.Current is { } fog
        ? new Status(fog.On, fog.End > 0 ? FogMode.Linear : FogMode.Exponential, fog.Colour, fog.Start, fog.End, fog.Density)
        : default);

    /// <summary>Restores the settings that were pushed last.</summary>
    public void Pop()
    {
        if (m_fogStatusStack.TryPop(out var status))
            Set(status);
    }

    public void Clear() => m_fogStatusStack.Clear();
}
