namespace OVMod.Engine;

public enum LogLevel { Info, Warning, Error }

/// <summary>
/// Writes one line per event to one file, and warnings and errors also to the console; without a file, everything. Never throws,
/// even when the disk is full. Tests read <see cref="Written"/>.
/// </summary>
public static class Log
{
    private const long LargestKeptFile = 1 << 20;

    private static readonly Lock s_gate = new();
    private static FileStream? s_file;

    public static event Action<LogLevel, string>? Written;

    public static LogLevel Least { get; set; } = LogLevel.Info;
    public static bool ToConsole { get; set; } = true;

    /// <param name="keep">Appends to the lines of earlier runs, unless the file has grown large</param>
    public static void OpenFile(string path, bool keep = false)
    {
        lock (s_gate)
        {
            s_file?.Dispose();
            s_file = null;
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
                var mode = keep && new FileInfo(path) is { Exists: true, Length: < LargestKeptFile } ? FileMode.Append : FileMode.Create;
                s_file = new FileStream(path, mode, FileAccess.Write, FileShare.Read, bufferSize: 0);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Console.Error.WriteLine($"No log file: {e.Message}");
            }
        }
    }

    /// <summary>Writes unhandled exceptions to the log, and ends the program after it has told the player.</summary>
    public static void ReportCrashes(Action tell) => AppDomain.CurrentDomain.UnhandledException += (_, crash) =>
    {
        ToConsole = false;
        Error($"Unhandled exception: {crash.ExceptionObject}");
        tell();
        Environment.Exit(1);
    };

    public static void Info(string text) => Write(LogLevel.Info, text);
    public static void Warning(string text) => Write(LogLevel.Warning, text);
    public static void Error(string text) => Write(LogLevel.Error, text);

    /// <summary>Logs an exception that was caught so that the frame could go on.</summary>
    public static void Error(string where, Exception e) => Write(LogLevel.Error, $"{where}: {e}");

    public static void Write(LogLevel level, string text)
    {
        if (level < Least)
            return;
        lock (s_gate)
        {
            var line = $"{DateTime.Now:HH:mm:ss.fff} {(level switch { LogLevel.Info => "-", LogLevel.Warning => "?", _ => "!" })} {text}";
            try
            {
                if (ToConsole && (level > LogLevel.Info || s_file == null))
                    (level == LogLevel.Error ? Console.Error : Console.Out).WriteLine(line);
                s_file?.Write(System.Text.Encoding.UTF8.GetBytes(line + Environment.NewLine));
            }
            catch (IOException)
            {
                // There is nowhere left to report this.
            }
        }
        Written?.Invoke(level, text);
    }
}
