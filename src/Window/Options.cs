/*
 * Turns the command line into one object, whose fields the commands then test to decide whether
 * they are asked for and how to work. Read goes through the arguments once, and its local function
 * Next takes the value that follows an option. Bad input does not reach the caller as a
 * FormatException: its message is put in Fault, beside whatever was read before it. Some options
 * set more than their own field, so a command can rely on the combination.
 */
using System.Globalization;
using OVMod.Engine;
using OVMod.Tools.Captain;

namespace OVMod.Window;

/// <summary>The options of the command line.</summary>
internal sealed class Options
{
    /// <summary>
    /// Kept by hand apart from the switch in Read, so a new option has to be added in both places.
    /// The indentation of the closing quotes is cut from each line.
    /// </summary>
    public const string Help = """
        ./play [options]
          --size 1280x720     size of the window; without it, as it was left
          --full              whole screen, as F11 does
          --language kr       en or kr, from now on
          --data DIR          where settings, downloads and the local account live
          --server ADDRESS    play on another server than the local one, for example localhost:4700
          --seed N            the same luck in battles and on the server in every run
          --scene NAME        open one scene, for example Gallery
          --arena             the test arena
          --stage ID          a stage of the campaign, as 100203, with a team that fits it; with --headless the team fights it --fights times
          --drive FILE        let a text file play a new account: click, type, shot …
          --xdotool           with --drive: in a visible window, by real mouse and key events (X11)
          --shots DIR         where its pictures go
          --headless          without a window (with --drive, or --arena: one fight to its end)
          --fights N          with both: so many duels, and who won them
          --captain LEADER    a program plays the campaign on a new account, led by shrike, mistral or terrapin
          --manner WORD       with --captain: how it plays; "onward" only goes on, and README.md in content/tables lists the others
          --until ID          with --captain: only up to this stage
          --evenings N        with --captain: after the campaign it plays so many days for half an hour
          --trials ID,ID      with --captain: the account's team fights these stages, --fights times each; "point6" and "planet3" are places of the two wars
          --dump              print what is on screen at the end of a drive
          --pictures NAME     shoot the pictures of models anew: all, or those with NAME in theirs; with --stage: those of stages, into the folder NAME
          --debug             F10 in the lobby opens the developer menu
          --help
        """;

    /// <summary>
    /// Used as they stand unless --size is given; HasSize tells the two cases apart, even if the
    /// given size equals these numbers.
    /// </summary>
    public int Width = 1280, Height = 720;
    public bool HasSize, Xdotool, Full, Headless, Dump, Debug, ShowHelp;
    /// <summary>
    /// Null means that the option was not given, and the commands choose by that. Fault stays null
    /// unless Read stopped early.
    /// </summary>
    public string? Data, Server, Drive, Scene, Stage, Pictures, Captain, Until, Fault;
    public string[] Trials = [];
    public string Shots = ".", Language = "";
    /// <summary>
    /// Null differs from 0: a command puts in its own default only for null, as the weighing of
    /// stages does with 6 fights and seed 1, while --seed 0 stays 0.
    /// </summary>
    public int? Seed, Fights;
    public Manner Manner;
    public int Evenings;

    /// <summary>The drive file's lines, for a look ahead. A pipe, which has no length and can be read only once, shows none.</summary>
    public IEnumerable<string> DriveLines => Drive != null && new FileInfo(Drive).Length > 0 ? File.ReadLines(Drive) : [];

    /// <summary>
    /// Options may come in any order, and when two set the same field the later one wins. Look at
    /// Fault before using the rest, because after an error the remaining arguments are unread.
    /// </summary>
    public static Options Read(string[] args)
    {
        var options = new Options();
        for (var i = 0; i < args.Length; i++)
        {
            // Moves i onto the value, so the loop goes on behind it: for "--seed 5" at i = 0 it
            // returns "5" with i = 1, and the loop continues at 2. A missing or empty value is an
            // error, but a following option is taken as the value.
            string Next() => i + 1 < args.Length && args[i + 1].Length > 0 ? args[++i] : throw new FormatException($"{args[i]} wants a value");
            try
            {
                switch (args[i])
                {
                    case "--size":
                        // "1280" alone gives one part, and the index error is caught below. Both
                        // numbers are parsed before either is stored, so a bad height leaves the
                        // width unchanged too.
                        var parts = Next().Split('x');
                        (options.Width, options.Height) = (int.Parse(parts[0], CultureInfo.InvariantCulture), int.Parse(parts[1], CultureInfo.InvariantCulture));
                        options.HasSize = true;
                        break;
                    case "--xdotool":
                        options.Xdotool = true;
                        break;
                    case "--full":
                        options.Full = true;
                        break;
                    case "--headless":
                        options.Headless = true;
                        break;
                    case "--dump":
                        options.Dump = true;
                        break;
                    case "--debug":
                        options.Debug = true;
                        break;
                    case "--help" or "-h":
                        options.ShowHelp = true;
                        break;
                    case "--data":
                        options.Data = Next();
                        break;
                    case "--server":
                        options.Server = AddressOf(Next());
                        break;
                    case "--drive":
                        options.Drive = Next();
                        break;
                    case "--language":
                        options.Language = Next();
                        break;
                    case "--shots":
                        options.Shots = Next();
                        break;
                    case "--pictures":
                        options.Pictures = Next();
                        break;
                    case "--scene":
                        options.Scene = Next();
                        break;
                    case "--arena":
                        options.Scene = "Arena";
                        break;
                    // A stage is played in the arena scene, so this sets both; a later --scene
                    // replaces the scene but keeps the stage.
                    case "--stage":
                        (options.Scene, options.Stage) = ("Arena", Next());
                        break;
                    // A captain's run has no window, so --headless need not be given with it.
                    case "--captain":
                        (options.Captain, options.Headless) = (Next(), true);
                        break;
                    case "--manner":
                        // Case is ignored so that the lower-case names listed in the message are
                        // accepted.
                        options.Manner = Enum.TryParse<Manner>(Next(), ignoreCase: true, out var manner) ? manner
                            : throw new FormatException($"--manner is one of {string.Join(", ", Enum.GetNames<Manner>()).ToLowerInvariant()}");
                        break;
                    case "--evenings":
                        options.Evenings = int.Parse(Next(), CultureInfo.InvariantCulture);
                        break;
                    case "--until":
                        options.Until = Next();
                        break;
                    case "--trials":
                        options.Trials = Next().Split(',');
                        break;
                    case "--fights":
                        options.Fights = int.Parse(Next(), CultureInfo.InvariantCulture);
                        break;
                    case "--seed":
                        options.Seed = int.Parse(Next(), CultureInfo.InvariantCulture);
                        break;
                    default:
                        // A stray value without an option before it ends here too.
                        throw new FormatException($"\"{args[i]}\" is no option");
                }
            }
            catch (Exception e) when (e is FormatException or IndexOutOfRangeException or OverflowException)
            {
                // The first error ends the reading. Besides the exceptions thrown here, this
                // covers "--fights many" and numbers too large for an int, such as "--seed
                // 3000000000".
                options.Fault = e.Message;
                return options;
            }
        }
        return options;
    }

    /// <summary>Completes a configuration server's address: "localhost:4700" stands for "http://localhost:4700/config/".</summary>
    private static string AddressOf(string text)
    {
        // The scheme is added before parsing because "localhost:4700" alone would be read as an
        // address whose scheme is "localhost".
        if (!Uri.TryCreate(text.Contains("://", StringComparison.Ordinal) ? text : "http://" + text, UriKind.Absolute, out var address) || !WebRequest.IsWebAddress(address.ToString()))
            throw new FormatException($"\"{text}\" is no server's address; it looks like http://127.0.0.1:4700/config/");
        return address.AbsolutePath == "/" ? address + "config/" : address.ToString().TrimEnd('/') + "/";
    }
}
