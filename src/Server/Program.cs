/*
 * Runs one server process and reports its outcome as exit code 2 for unusable options, 1 for a
 * failed start, 0 after a normal end. With Follow, LocalServer learns the outcome from the printed
 * line that begins with Ready or Failed.
 */
using System.Globalization;
using OVMod;
using OVMod.Engine;
using OVMod.Server;

CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
ServerOptions options;
try
{
    options = ServerOptions.Parse(args);
}
catch (Exception e) when (e is ArgumentException or FormatException or OverflowException)
{
    Console.Error.WriteLine(e.Message);
    return 2;
}

var logFile = Path.ChangeExtension(options.State, ".log");
Log.OpenFile(logFile, keep: true);
Log.ReportCrashes(() => Console.Error.WriteLine($"The server has stopped after an error; {logFile} has the details."));
GameServer server;
try
{
    server = await GameServer.Start(options);
}
catch (Exception e)
{
    // HomeServer starts the server again only after UnknownFault; any other reason makes it give
    // up at once.
    var reason = StateException.ReasonOf(e) ?? LocalServer.UnknownFault;
    Log.ToConsole = false;
    Log.Error("The server does not start", e);
    Language.SetData(Language.ReadBuiltIn());
    Console.WriteLine(options.Follow ? LocalServer.Failed + reason : $"{App.GetLanguageData(reason)} ({options.State}: {e.Message})");
    return 1;
}

await using (server)
{
    Console.WriteLine(LocalServer.Ready + server.Address);

    // Commands come by the control door; the standard input only tells when the game that started this server is gone.
    var gameGone = options.Follow ? Task.Run(Console.In.ReadToEnd) : Task.Delay(Timeout.Infinite);
    // Without Follow the delay never ends, so only a shutdown leads on to the disposal, which
    // makes the store's last copy.
    await Task.WhenAny(server.WaitForShutdown(), gameGone);
}
return 0;
