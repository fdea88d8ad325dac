/*
 * Joins the game's HTTP and TCP classes to a real server process with its own ports and a
 * temporary state folder. Requests answer through callbacks, so Ask and Succeed run frames in
 * Until until the answer is there, which makes them blocking calls. Login has to come before
 * requests that need a session. Restart replaces the server process but keeps the client's
 * objects, so tests can see how they get over the loss.
 */
using HttpRecvData;
using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Network;
using OVMod.Server;

namespace OVMod.Tests.Support;

/// <summary>The game's network classes without a window, and a server process that can be killed and restarted.</summary>
public sealed class GameClient : IDisposable
{
    private readonly DirectoryInfo m_folder = Directory.CreateTempSubdirectory("ovmod-game-");
    private readonly string[] m_options;

    public GameClient()
    {
        Loop.Reset();
        if (ContentFolder.Locate() is { } content)
            TableManager.LoadAll(content);
        // Chosen once and reused by Restart, so the new process finds the same database and
        // listens on the same ports.
        m_options =
        [
            "--state", Path.Combine(m_folder.FullName, "server.db"), "--control", "--fast-battles",
            "--port", $"{Ports.Next()}", "--tcp-port", $"{Ports.Next()}",
        ];
        Server = LocalServer.Start(m_options);
        Http = new Node("Http").Add<HttpNetworkManager>();
        new Node("Tcp").Add<TcpRecvParser>();
        OVMod.Scene.Entry.RegisterSubsystems();
        App.CurrentHttpServer.m_address = Server.Address;
        ChannelManager.Instance.ClearChatMsg();
    }

    public HttpNetworkManager Http { get; }

    public LocalServer Server { get; private set; }

    public void Restart()
    {
        Server.Kill();
        Server = LocalServer.Start(m_options);
        // The client still uses the address from the constructor, so the new server must have the
        // same one.
        Assert.Equal(App.CurrentHttpServer.m_address, Server.Address);
    }

    /// <summary>Sends an order to the server's control door.</summary>
    public void Control(string order)
    {
        using var client = new HttpClient();
        client.PostAsync($"{Server.Address}/control/{order}", null).GetAwaiter().GetResult().EnsureSuccessStatusCode();
    }

    /// <summary>Finds the server, opens a session and chooses a name.</summary>
    public void Login(string id)
    {
        // The order matters: each step waits for the answer to the one before.
        Succeed(Http.ReqSearchSessionServer);
        Succeed(done => Http.ReqLogin(id, "", "", null, done));
        Succeed(Http.ReqSearchServer);
        Succeed(done => Http.ReqPalyerName("Tester", done));
    }

    /// <summary>Sends a request and waits for its result.</summary>
    public static IRecv Ask(Func<ReceiveCallback, bool> request)
    {
        IRecv? result = null;
        Assert.True(request(r => result = r), "not sent");
        Assert.True(Until(() => result is not null), "no answer");
        return result!;
    }

    public static IRecv Succeed(Func<ReceiveCallback, bool> request)
    {
        var result = Ask(request);
        // The message is built even on success, so each answer type used here needs a public field
        // DataRtn.
        Assert.True(result.isSuccess, $"{result.GetType().Name} {result.GetType().GetField("DataRtn")!.GetValue(result)}");
        return result;
    }

    /// <summary>
    /// Gives up after 2000 rounds, which is at least 10 real seconds of sleep and 100 seconds of
    /// game time. The condition is evaluated once more at the end, so it should have no side
    /// effects.
    /// </summary>
    public static bool Until(Func<bool> holds)
    {
        for (var i = 0; i < 2000 && !holds(); i++)
        {
            Thread.Sleep(5);
            Loop.Frame(0.05f);
        }

        return holds();
    }

    public void Dispose()
    {
        TcpNetworkManager.Instance.Disconnect();
        Http.Clear();
        PlayerManager.Clear();
        TableManager.Clear();
        // The server must end before its folder is deleted, because its database lies there.
        Server.Dispose();
        m_folder.Delete(recursive: true);
    }
}
