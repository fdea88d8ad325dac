using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using OVMod.Engine;
using Raylib_cs;

namespace OVMod.Window;

/// <summary>Writes Raylib's warnings, including those of the shader compiler, to the game's log.</summary>
internal static unsafe class RaylibLog
{
    /// <summary>Error codes of GLFW for no OpenGL, a version that is too old, and no suitable pixel format.</summary>
    private static readonly string[] s_driverErrors = ["GLFW: Error: 65542", "GLFW: Error: 65543", "GLFW: Error: 65545", "GLFW: Failed to initialize Window"];

    /// <summary>
    /// While this is true, a failure to open a window ends the program with a message. Without it, InitWindow would continue
    /// and crash.
    /// </summary>
    public static bool IsOpening { get; set; }

    public static void Listen()
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetTraceLogCallback(&Write);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Write(int level, sbyte* format, sbyte* values)
    {
        var text = Logging.GetLogMessage((nint)format, (nint)values);
        Log.Warning(text);
        if (!IsOpening)
            return;
        if (text.StartsWith("GLFW: Failed to initialize GLFW", StringComparison.Ordinal))
            GiveUp("There is no display for the game's window. Start it from a desktop; on Linux it needs X11 or XWayland.");
        if (s_driverErrors.Any(error => text.StartsWith(error, StringComparison.Ordinal)))
            GiveUp("The game needs OpenGL 3.3, which this machine's graphics driver does not offer.");
    }

    private static void GiveUp(string reason)
    {
        Log.ToConsole = false;
        Log.Error(reason);
        Alert.Tell(reason);
        Environment.Exit(1);
    }
}
