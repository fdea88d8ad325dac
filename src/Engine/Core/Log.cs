namespace OVMod.Engine;

public enum LogLevel { Info, Warning, Error }

/// <summary>One line an event, to the console and to one file. Tests read <see cref="Written"/>.</summary>
public static class Log
{
    private static readonly Lock s_gate = new();
    private static StreamWriter? s_file;

    public static event Action<LogLevel, string>? Written;

    public static LogLevel Least { get; set; } = LogLevel.Info;
    public static bool ToConsole { get; set; } = true;

    public static void OpenFile(string path)
    {
        lock (s_gate)
        {
            s_file?.Dispose();
            s_file = null;
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
                s_file = new StreamWriter(new FileStream(path, FileMode.Create, FileAccess.Write, FileShare.Read)) { AutoFlush = true };
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Console.Error.WriteLine($"No log file: {e.Message}");
            }
        }
    }

    public static void Info(string text) => Write(LogLevel.Info, text);
    public static void Warning(string text) => Write(LogLevel.Warning, text);
    public static void Error(string text) => Write(LogLevel.Error, text);

    /// <summary>An exception that was caught so that the frame could go on.</summary>
    public static void Error(string where, Exception e) => Write(LogLevel.Error, $"{where}: {e}");

    public static void Write(LogLevel level, string text)
    {
        if (level < Least)
            return;
        lock (s_gate)
        {
            var line = $"{DateTime.Now:HH:mm:ss.fff} {(level switch { LogLevel.Info => "-", LogLevel.Warning => "?", _ => "!" })} {text}";
            s_file?.WriteLine(line);
            if (ToConsole)
                (level == LogLevel.Error ? Console.Error : Console.Out).WriteLine(line);
        }
        Written?.Invoke(level, text);
    }
}
