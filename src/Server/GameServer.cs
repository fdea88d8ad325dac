using System.Collections.Concurrent;
using System.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.Social;
using OVMod.Server.Doors;
using OVMod.Server.RealTime;

namespace OVMod.Server;

/// <summary>The whole server: configuration, assets and game API on one HTTP port, chat and matches on one TCP port.</summary>
public sealed class GameServer : IAsyncDisposable
{
    /// <summary>No request of the game comes near this.</summary>
    private const long LargestBody = 4 << 20;

    private readonly WebApplication m_web;

    private GameServer(ServerOptions options)
    {
        Content = options.Content is null ? ContentFolder.Locate() : new ContentFolder(options.Content);
        Seed = options.Seed;
        Dice.Seed(options.Luck);
        HasFastBattles = options.FastBattles;
        var hasTables = LoadTables();
        Store = new Store(options.State);
        Ledger.Verify(Store);
        Store.KeepCopy();
        Clock = new ServerClock(Store);
        Accounts = new Accounts(Store, Clock);
        RealTime = new TcpDoor(this, options.TcpPort);
        if (hasTables)
            Requests.Call.Run(this, 0, Neighbour.Settle);

        // Empty, because the usual builders obey files and variables that belong to other programs.
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        builder.Services.AddRoutingCore();
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel =>
        {
            kestrel.Limits.MaxRequestBodySize = LargestBody;
            kestrel.Listen(IPAddress.Loopback, options.Port);
        });
        m_web = builder.Build();
        m_web.Use(RefuseForeignCallers);
        ConfigurationDoor.Open(m_web, this);
        AssetDoor.Open(m_web, this);
        PageDoor.Open(m_web);
        GameDoor.Open(m_web, this);
        if (options.Control)
            ControlDoor.Open(m_web, this);
    }

    /// <summary>"http://127.0.0.1:" and the port, without a final "/".</summary>
    public string Address { get; private set; } = "";

    public ContentFolder? Content { get; }

    public ServerClock Clock { get; }

    /// <summary>See <see cref="ServerOptions.FastBattles"/>.</summary>
    public bool HasFastBattles { get; }

    public Store Store { get; }

    public Accounts Accounts { get; }

    /// <summary>Values that replace those of the configuration file, by key.</summary>
    public ConcurrentDictionary<string, string> Configuration { get; } = new();

    /// <summary>The outfit of new accounts.</summary>
    public string Seed
    {
        get;
        set => field = Outfit.Exists(value) ? value : throw new ArgumentException($"No outfit is called {value}");
    }

    public Faults Faults { get; } = new();

    public TcpDoor RealTime { get; }

    public static async Task<GameServer> Start(ServerOptions options)
    {
        var server = new GameServer(options);
        await server.m_web.StartAsync();
        server.Address = server.m_web.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First();
        server.RealTime.Start();
        return server;
    }

    /// <summary>Done on Ctrl+C and SIGTERM.</summary>
    public Task WaitForShutdown() => m_web.WaitForShutdownAsync();

    /// <summary>A web page that finds the port sends an Origin; one that reaches it under a name of its own sends that as the Host.</summary>
    private static Task RefuseForeignCallers(HttpContext context, RequestDelegate next)
    {
        var request = context.Request;
        var isLocal = request.Host.Host == "localhost" || IPAddress.TryParse(request.Host.Host, out var host) && IPAddress.IsLoopback(host);
        if (isLocal && !request.Headers.ContainsKey("Origin"))
            return next(context);
        context.Response.StatusCode = StatusCodes.Status403Forbidden;
        return Task.CompletedTask;
    }

    /// <summary>The same tables that the game shows its prices from. Without them only the session can be served.</summary>
    private bool LoadTables()
    {
        try
        {
            if (Content is not null)
                TableManager.LoadAll(Content);
            else
                Log.Warning("No built content: no assets and no reference tables");
            return Content is not null;
        }
        catch (InvalidDataException e)
        {
            Log.Error($"Reference tables: {e.Message}");
            return false;
        }
    }

    public async ValueTask DisposeAsync()
    {
        RealTime.Dispose();
        await m_web.DisposeAsync();
        Store.KeepCopy(isLast: true);
        Store.Dispose();
    }
}
