/*
 * Listens on a loopback port from Ports and lets a test's callback choose the status and body of
 * each answer. The constructor starts the listener before the accept loop, so Address can be used
 * as soon as it returns. A request is read whole, recorded in Seen and then passed to the
 * callback. Dispose closes the listener, which ends the loop through an exception.
 */
using System.Net;

namespace OVMod.Tests.Support;

/// <summary>A web server whose answers a test decides. Status 0 closes the connection without an answer.</summary>
public sealed class ScriptedServer : IDisposable
{
    public sealed record Request(string Method, string Path, string Id, byte[] Body);

    private readonly HttpListener m_listener = new();
    private readonly Func<Request, (int Status, byte[] Body)> m_answer;

    public ScriptedServer(Func<Request, (int Status, byte[] Body)> answer)
    {
        m_answer = answer;
        Address = $"http://127.0.0.1:{Ports.Next()}";
        m_listener.Prefixes.Add(Address + "/");
        m_listener.Start();
        _ = Task.Run(Serve);
    }

    public string Address { get; }

    /// <summary>All requests so far, in order.</summary>
    public List<Request> Seen { get; } = [];

    public void Dispose() => m_listener.Close();

    private async Task Serve()
    {
        try
        {
            // The answer is not awaited, so several requests can be in progress at once.
            while (true)
                _ = Answer(await m_listener.GetContextAsync());
        }
        catch (Exception e) when (e is HttpListenerException or ObjectDisposedException)
        {
            // the test is over
        }
    }

    private async Task Answer(HttpListenerContext context)
    {
        var body = new MemoryStream();
        await context.Request.InputStream.CopyToAsync(body);
        var request = new Request(
            context.Request.HttpMethod,
            context.Request.RawUrl!,
            context.Request.Headers["X-Request-Id"] ?? "",
            body.ToArray());
        int status;
        byte[] answer;
        // Requests can overlap; the lock lets the callbacks run one at a time, in the order of
        // Seen.
        lock (Seen)
        {
            Seen.Add(request);
            (status, answer) = m_answer(request);
        }

        if (status == 0)
        {
            // Promises 100 bytes but sends one before it aborts, so the client sees a broken
            // transfer and not a complete, empty answer.
            context.Response.ContentLength64 = 100;
            await context.Response.OutputStream.WriteAsync(new byte[1]);
            context.Response.Abort();
            return;
        }

        context.Response.StatusCode = status;
        context.Response.ContentLength64 = answer.Length;
        await context.Response.OutputStream.WriteAsync(answer);
        context.Response.Close();
    }
}
