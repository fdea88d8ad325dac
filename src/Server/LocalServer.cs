using System.Diagnostics;

namespace OVMod.Server;

/// <summary>A server in a process of its own, on free ports. It ends with this object, and with the process that made it.</summary>
public sealed class LocalServer : IDisposable
{
    internal const string Ready = "Ready at ";

    private const int Patience = 3000;

    private readonly Process m_process;

    private LocalServer(Process process, string address)
    {
        m_process = process;
        Address = address;
    }

    public string Address { get; }

    /// <summary>What to give the game as its configuration server.</summary>
    public string ConfigurationAddress => Address + "/config/";

    /// <summary>Waits until the server answers. Takes the options of <see cref="ServerOptions"/>.</summary>
    public static LocalServer Start(params string[] options)
    {
        var library = typeof(LocalServer).Assembly.Location;
        var program = Path.ChangeExtension(library, OperatingSystem.IsWindows() ? ".exe" : null);
        var start = File.Exists(program)
            ? new ProcessStartInfo(program, ["--follow", .. options])
            : new ProcessStartInfo("dotnet", [library, "--follow", .. options]);
        start.RedirectStandardInput = start.RedirectStandardOutput = true;
        start.CreateNoWindow = true;

        var process = Process.Start(start)!;
        while (process.StandardOutput.ReadLine() is { } line)
        {
            if (!line.StartsWith(Ready, StringComparison.Ordinal)) continue;
            _ = process.StandardOutput.BaseStream.CopyToAsync(Stream.Null);
            return new LocalServer(process, line[Ready.Length..]);
        }

        process.WaitForExit();
        throw new InvalidOperationException($"The server did not start ({process.ExitCode})");
    }

    /// <summary>Ends it without any warning, as a crash would.</summary>
    public void Kill()
    {
        if (!m_process.HasExited) m_process.Kill();
        m_process.WaitForExit();
    }

    public void Dispose()
    {
        m_process.StandardInput.Close();
        if (!m_process.WaitForExit(Patience)) Kill();
        m_process.Dispose();
    }
}
