using OVMod.Engine.Content;
using OVMod.Window;
using OVMod.Window.Commands;

Alert.FindConsole();
var options = Options.Read(args);
Alert.IsShown = options is { Drive: null, Headless: false };
if (options.Fault != null || options.ShowHelp)
{
    Console.WriteLine(options.Fault != null ? $"{options.Fault}\n\n{Options.Help}" : Options.Help);
    return options.Fault != null ? 2 : 0;
}
ScratchFolder.ChooseParent();
if (ContentFolder.Locate() is not { } content)
{
    Alert.Tell("The game's content is missing. \"dotnet run --project src/Window\" builds it.");
    return 1;
}

// The first command that fits the options runs.
ICommand[] commands =
[
    new CaptainCommand(), new ShootStagesCommand(), new ShootModelsCommand(), new ShowStageCommand(), new FightCommand(),
    new DesktopDriveCommand(), new DriveCommand(), new PlayCommand(),
];
// The playing captain and drive files get a temporary folder, so that they never use the player's own account.
using var scratch = options is { Data: null } and ({ Captain: not null } or { Drive: not null }) ? new ScratchFolder() : null;
options.Data ??= scratch?.Path;
using var session = Session.Open(options, content);
return session == null ? 1 : commands.First(command => command.IsAskedFor(options)).Run(session);
