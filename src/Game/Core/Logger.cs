namespace OVMod;

/// <summary>The game's log. Lines above the chosen level are dropped; all others go to the engine's log.</summary>
public static class Logger
{
    public enum Level
    {
        Fatal = 0,
        Error = 1,
        Warn = 2,
        Info = 3,
        Trace = 4,
    }

    private static Level s_level = Level.Trace;

    public static void SetLevel(Level level) => s_level = level;

    /// <summary>Returns whether lines of a level are written. Check it before building a costly line.</summary>
    public static bool IsOn(Level level) => level <= s_level;

    public static void Log(Level level, string message)
    {
        if (!IsOn(level))
            return;
        var now = DateTime.Now;
        var line = $"[OVMod({now.Hour}:{now.Minute}:{now.Second}) - {level}] {message}";
        if (level <= Level.Error)
            Engine.Log.Error(line);
        else if (level == Level.Warn)
            Engine.Log.Warning(line);
        else
            Engine.Log.Info(line);
    }

    public static void Fatal(string message) => Log(Level.Fatal, message);

    public static void Error(string message) => Log(Level.Error, message);

    public static void Warning(string message) => Log(Level.Warn, message);

    public static void Info(string message) => Log(Level.Info, message);

    public static void Trace(string message) => Log(Level.Trace, message);
}
