using OVMod;
using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Engine.Driving;
using OVMod.Field;
using OVMod.Window;

Options options = Options.Read(args);
if (options.Fault != null || options.ShowHelp)
{
    Console.WriteLine(options.Fault != null ? $"{options.Fault}\n\n{Options.Help}" : Options.Help);
    return options.Fault != null ? 2 : 0;
}
if (ContentFolder.Locate() is not { } content)
{
    Console.Error.WriteLine("The game's content is missing. Start with ./play, which prepares it.");
    return 1;
}
string data = options.Data ?? Boot.UsualDataPath;
Log.OpenFile(Path.Combine(data, "game.log"));
Log.ToConsole = options.Drive == null;
if (options.Seed is { } seed) GameRandom.Seed(seed);
bool hasWindow = !options.Headless;
if (options.Headless) Screen.Resize(options.Width, options.Height);

// A journey may ask for an account that is further on; the server reads it where a person would write it.
if (options.Drive != null && File.ReadLines(options.Drive).FirstOrDefault()?.Split('=') is ["# OVMOD_SEED", var outfit])
    Environment.SetEnvironmentVariable("OVMOD_SEED", outfit);

// Without another server the game brings its own.
using HomeServer? home = options.Server == null && options.Scene == null && BuildSettings.Current.ConfigServer.Length == 0 ? new HomeServer(data, options.Drive != null) : null;

void Start() => Boot.Start(new BootSettings
{
    Content = content,
    DataPath = data,
    Server = options.Server ?? home?.Address ?? "",
    IsServerReady = () => home?.IsReady ?? true,
    Debug = options.Debug,
    Language = options.Language,
}, options.Scene);

// Nobody feels a long frame of a driven run, unless it watches for them.
if (options.Drive == null ? hasWindow && options.Pictures == null : File.ReadLines(options.Drive).Any(line => line.StartsWith("watch ", StringComparison.Ordinal)))
    WarmUp.Begin();
Start();
if (options.Stage != null)
{
    if (ArenaFights.Open() == null || StageTrial.Find(options.Stage) is not [var first, ..] stages)
    {
        Console.Error.WriteLine($"There is no stage {options.Stage}");
        return 1;
    }
    if (options is { Headless: true, Drive: null })
    {
        Log.ToConsole = false;
        stages.ForEach(stage => Console.WriteLine(StageTrial.Weigh(stage, options.Seed ?? 1)));
        return 0;
    }
    if (options.Pictures == null)
        StageTrial.Show(first);
}
if (options is { Headless: true, Drive: null, Scene: "Arena" }) return FightAlone(options);
using Desktop? desktop = hasWindow ? new Desktop(options, content, options.Drive != null || options.Pictures != null) : null;
if (options is { Pictures: { } folder, Stage: { } prefix } && desktop != null)
    return StageTrial.Find(prefix).TrueForAll(stage => desktop.Shoot(Path.Combine(folder, StageTrial.Portray(stage) + ".jpg"))) ? 0 : 1;
if (options.Pictures != null && desktop != null)
{
    Console.WriteLine($"{desktop.ShootModels(options.Pictures)} pictures in content/pictures");
    return 0;
}
using RaylibAudio? loudspeaker = hasWindow && options.Drive == null ? RaylibAudio.Open(content) : null;
if (loudspeaker != null) AudioMixer.Main = loudspeaker;
if (options.Drive == null && desktop != null)
{
    desktop.Run();
    return 0;
}

var hands = new Hands(desktop != null ? desktop.Shoot : null);
var script = new DriveScript(hands, () =>
{
    Loop.TellQuitting();
    Loop.Reset();
    Start();
}, Console.Out)
{
    Folder = Path.GetDirectoryName(options.Drive) ?? ".",
    PictureFolder = options.Shots,
    Server = order => home?.Control(order) == true,
    Later = seconds => OVMod.UCTime.SetOffsetTime((OVMod.UCTime.AfterSeconds(seconds) - DateTime.UtcNow).TotalSeconds),
};
bool passed = options.Drive == null || script.Play(File.ReadLines(options.Drive));
if (options.Dump || !passed) hands.Dump(Console.Out);
Loop.TellQuitting();
return passed ? 0 : 1;

// Fights in the arena that nobody watches.
static int FightAlone(Options options)
{
    if (ArenaFights.Open() is not { } field)
    {
        Console.Error.WriteLine("The arena could not be opened; the log says why");
        return 1;
    }
    int seed = options.Seed ?? 1;
    if (options.Fights is { } fights)
    {
        Console.WriteLine(ArenaFights.Balance(field, fights, seed));
        return 0;
    }
    var (friends, foes) = ArenaFights.Draw(seed);
    Console.WriteLine($"{string.Join(", ", friends.Select(pick => pick.Name))}  against  {string.Join(", ", foes.Select(pick => pick.Name))}");
    Console.WriteLine(ArenaFights.Tell(ArenaFights.Fight(field, seed, friends, foes)));
    return 0;
}
