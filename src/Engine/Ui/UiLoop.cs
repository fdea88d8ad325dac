namespace OVMod.Engine.Ui;

/// <summary>The toolkit's part in a frame.</summary>
internal static class UiLoop
{
    public static void BeginTick()
    {
        Keyboard.BeginTick();
        Pointer.BeginTick();
    }

    public static void EndTick() => Layout.Run();

    public static void BeginDisplay(float seconds)
    {
        Pointer.Step(seconds);
        Keyboard.Step();
        Fades.Step(seconds);
    }

    public static void EndDisplay() => Layout.Run();

    public static void Clear()
    {
        Pointer.Clear();
        Keyboard.Clear();
        KeyButtons.Clear();
        Fades.Clear();
        Inks.Clear();
    }
}
