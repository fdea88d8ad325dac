/*
 * Passes each tick and each picture on to the static parts of the interface, and ends both with a
 * layout run.
 */
namespace OVMod.Engine.Ui;

/// <summary>What the interface does in each tick and for each picture.</summary>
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
        Reading.Step(seconds);
        Pointer.Step(seconds);
        Keyboard.Step();
        Fades.Step(seconds);
    }

    /// <summary>
    /// Runs the layout here too, so that places changed since EndTick do not wait for the next
    /// tick.
    /// </summary>
    public static void EndDisplay() => Layout.Run();

    public static void Clear()
    {
        Pointer.Clear();
        Keyboard.Clear();
        KeyButtons.Clear();
        Reading.Clear();
        Fades.Clear();
        Inks.Clear();
    }
}
