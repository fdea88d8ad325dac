using System.Diagnostics;

namespace OVMod.Server;

/// <summary>A server in a process of its own, on free ports. It ends with this object, and with the process that made it.</summary>
public sealed class LocalServer : IDisposable
{
    internal const string Ready = "Ready at ";

    private const int Patience = 3000;

    private static readonly Lazy<HttpClient> s_client = new();

    private readonly Process m_process;
    private readonly Task<string> m_address;

    private LocalServer(Process process)
    {
        m_process = process;
        m_address = Task.Run(WaitUntilReady);
    }

    /// <summary>Waits until the server answers.</summary>
    public string Address => m_address.GetAwaiter().GetResult();

    /// <summary>What to give the game as its configuration server.</summary>
    public string ConfigurationAddress => Address + "/config/";

    /// <summary>Takes the options of <see cref="ServerOptions"/>; empty ones are left out.</summary>
    public static LocalServer Start(params string[] options)
    {
        var library = typeof(LocalServer).Assembly.Location;
        var program = Path.ChangeExtension(library, OperatingSystem.IsWindows() ? ".exe" : null);
        string[] given = ["--follow", .. options.Where(o => o.Length > 0)];
        var start = File.Exists(program) ? new ProcessStartInfo(program, given) : new ProcessStartInfo("dotnet", [library, .. given]);
        start.RedirectStandardInput = start.RedirectStandardOutput = true;
        start.CreateNoWindow = true;
        return new LocalServer(Process.Start(start)!);
    }

    /// <summary>Done when the server has ended, for whatever reason.</summary>
    public Task Ended => m_process.WaitForExitAsync();

    /// <summary>Gives an order through the control door, when it was started with one.</summary>
    public bool Control(string order)
    {
        if (m_process.HasExited)
            return false;
        using var answer = s_client.Value.Send(new HttpRequestMessage(HttpMethod.Post, $"{Address}/control/{order}"));
        return answer.IsSuccessStatusCode;
    }

    /// <summary>Ends it without any warning, as a crash would.</summary>
    public void Kill()
    {
        if (!m_process.HasExited)
            m_process.Kill();
        m_process.WaitForExit();
    }

    public void Dispose()
    {
        m_process.StandardInput.Close();
        if (!m_process.WaitForExit(Patience))
            Kill();
        m_process.Dispose();
    }

    private async Task<string> WaitUntilReady()
    {
        while (await m_process.StandardOutput.ReadLineAsync() is { } line)
        {
            if (!line.StartsWith(Ready, StringComparison.Ordinal))
                continue;
            _ = m_process.StandardOutput.BaseStream.CopyToAsync(Stream.Null);
            return line[Ready.Length..];
        }

        throw new InvalidOperationException("The game's own server did not start; its log stands beside its state file.");
    }
}
