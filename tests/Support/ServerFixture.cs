using System.Net;
using OVMod.Network;
using OVMod.Server;
using OVMod.Server.Requests;
using OVMod.Server.State;

namespace OVMod.Tests.Support;

/// <summary>A server in the test's process with its own state file. Requests are sent as bytes written by hand.</summary>
public sealed class ServerFixture : IAsyncLifetime
{
    private static readonly HttpClient s_client = new();
    private readonly DirectoryInfo m_folder = Directory.CreateTempSubdirectory("ovmod-server-");

    public GameServer Server { get; private set; } = null!;

    public async Task InitializeAsync() => await Start();

    public async Task DisposeAsync()
    {
        await Server.DisposeAsync();
        m_folder.Delete(recursive: true);
    }

    public async Task Restart()
    {
        await Server.DisposeAsync();
        await Start();
    }

    /// <summary>Sends a request and returns the whole answer; null when the connection broke.</summary>
    public Task<byte[]?> Ask(string verb, string path, byte[] body, string number = "") => Ask(Server.Address, verb, path, body, number);

    private static async Task<byte[]?> Ask(string address, string verb, string path, byte[] body, string number = "")
    {
        using var request = new HttpRequestMessage(new HttpMethod(verb), $"{address}/v1/{path}") { Content = new ByteArrayContent(body) };
        if (number.Length > 0)
            request.Headers.Add("X-Request-Id", number);
        try
        {
            using var answer = await s_client.SendAsync(request);
            Assert.Equal(HttpStatusCode.OK, answer.StatusCode);
            return await answer.Content.ReadAsByteArrayAsync();
        }
        catch (HttpRequestException)
        {
            return null;
        }
    }

    /// <summary>Logs in. The returned player adds the session to every further request.</summary>
    public Task<Player> Login(string id) => Login(Server.Address, id);

    /// <summary>Logs in at any server.</summary>
    public static async Task<Player> Login(string address, string id)
    {
        var password = Convert.ToHexStringLower(System.Security.Cryptography.MD5.HashData(System.Text.Encoding.UTF8.GetBytes(id)));
        var answer = await Ask(address, "POST", "session", new HandBytes().Text(id, 101).Text(password, 101).U8(0).Done);
        Assert.Equal(84, answer!.Length);
        return new Player(BitConverter.ToUInt64(answer), System.Text.Encoding.ASCII.GetString(answer, 12, 36), BitConverter.ToUInt16(answer, 82));
    }

    /// <summary>Calls a handler for a player, without a session. Returns null when it refuses the request.</summary>
    public T? Ask<T>(ulong user, Func<Call, byte[]> handler, params object[] records)
        where T : struct
    {
        try
        {
            return Call.Run(Server, user, call => new CPacketReader(handler(call)).Read<T>(), new Player(user, "", 0).Body(records));
        }
        catch (Refusal)
        {
            return null;
        }
    }

    /// <summary>Reads or changes a stored state; 0 is the owner of what all players share.</summary>
    public TResult State<TState, TResult>(Func<TState, TResult> use, ulong user)
        where TState : class, new() => Ledger.Work(Server.Store, ledger => use(ledger.Of<TState>(user)));

    public void State<TState>(Action<TState> use, ulong user)
        where TState : class, new() => State((TState state) =>
    {
        use(state);
        return 0;
    }, user);

    private async Task Start() => Server = await GameServer.Start(new ServerOptions { State = Path.Combine(m_folder.FullName, "server.db"), Control = true });

    public sealed record Player(ulong Idx, string Token, int Code)
    {
        public HandBytes Head => new HandBytes().U64(Idx).Text(Token, 37);

        /// <summary>The bytes of a request. The session is written into its first record.</summary>
        public byte[] Body(params object[] records)
        {
            records[0].GetType().GetField("UserIdx")!.SetValue(records[0], Idx);
            records[0].GetType().GetField("szToken")!.SetValue(records[0], Token);
            return [.. records.SelectMany(record =>
                (byte[])typeof(CPacket).GetMethod(nameof(CPacket.PacketToBytes))!.MakeGenericMethod(record.GetType()).Invoke(null, [record])!)];
        }
    }
}
