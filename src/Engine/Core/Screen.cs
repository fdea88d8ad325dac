namespace OVMod.Engine;

/// <summary>The size of the picture in pixels. The window sets it; a headless run has one too.</summary>
public static class Screen
{
    public static int Width { get; private set; } = 1280;
    public static int Height { get; private set; } = 720;

    /// <summary>Whether the screen stays on while nobody touches mouse or keys. The window asks the system for it.</summary>
    public static bool NeverSleeps { get; set; }

    /// <summary>Raised after a change of size.</summary>
    public static event Action? Resized;

    /// <summary>Ignores the size 0 that a minimised window reports.</summary>
    public static void Resize(int width, int height)
    {
        if (width <= 0 || height <= 0 || (width == Width && height == Height))
            return;
        (Width, Height) = (width, height);
        Resized?.Invoke();
    }

    internal static void Clear() => Resized = null;
}
