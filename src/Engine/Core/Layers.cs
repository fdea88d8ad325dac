namespace OVMod.Engine;

/// <summary>32 named layers. Cameras and physics queries choose objects by a mask of layers.</summary>
public static class Layers
{
    private static readonly List<string> s_names = ["Default", "UI", "Player", "Enemy", "NPC", "Static", "Terrain", "Trigger", "Effect", "Display"];

    private static readonly HashSet<string> s_builtIn = [.. s_names];

    public const int All = -1;

    /// <summary>Whether a layer has this name from the start.</summary>
    public static bool Exists(string name) => s_builtIn.Contains(name);

    /// <summary>The layer's number. An unknown name takes the next free one; with none free it counts as "Default".</summary>
    public static int Index(string name)
    {
        var index = s_names.IndexOf(name);
        if (index >= 0)
            return index;
        if (s_names.Count == 32)
        {
            Log.Error($"No free layer for \"{name}\"");
            return 0;
        }
        s_names.Add(name);
        return s_names.Count - 1;
    }

    public static string Name(int index) => index >= 0 && index < s_names.Count ? s_names[index] : "";

    public static int Mask(string name) => 1 << Index(name);

    public static int Mask(params ReadOnlySpan<string> names)
    {
        var mask = 0;
        foreach (var name in names)
            mask |= 1 << Index(name);
        return mask;
    }
}
