using System.Globalization;
using OVMod.Engine;
using OVMod.Server;

CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
var options = ServerOptions.Parse(args);
Log.OpenFile(Path.ChangeExtension(options.State, ".log"));
await using var server = await GameServer.Start(options);
Console.WriteLine(LocalServer.Ready + server.Address);

// Commands come by the control door; the standard input only tells when the game that started this server is gone.
if (options.Follow)
    while (await Console.In.ReadLineAsync() is not null)
        ;
else
    await Task.Delay(Timeout.Infinite);
