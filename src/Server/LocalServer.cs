using System.Diagnostics;
using OVMod.Engine;

namespace OVMod.Server;

/// <summary>A server in a process of its own, on free ports. It ends with this object, and with the process that made it.</summary>
public sealed class LocalServer : IDisposable
{
    /// <summary>The server's first line begins with one of these, followed by its address or by a text id.</summary>
    internal const string Ready = "Ready at ", Failed = "Failed: ";

    internal const string UnknownFault = "SERVER_DOES_NOT_START";

    /// <summary>
    /// Milliseconds that the server gets to end by itself, also on a busy machine. Killing it loses no request, but a new captain's copy
    /// is only made anew at the end.
    /// </summary>
    private const int Patience = 10_000;

    private static readonly Lazy<HttpClient> s_client = new(WebClient.New);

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

    public bool HasEnded => m_process.HasExited;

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
            if (line.StartsWith(Failed, StringComparison.Ordinal))
                throw new StateException(line[Failed.Length..]);
            if (!line.StartsWith(Ready, StringComparison.Ordinal))
                continue;
            _ = m_process.StandardOutput.BaseStream.CopyToAsync(Stream.Null);
            return line[Ready.Length..];
        }

        throw new StateException(UnknownFault);
    }
}
