namespace OVMod.Server;

/// <summary>How a server is started; each option can be given as <c>--name value</c>.</summary>
public sealed record ServerOptions
{
    /// <summary>The file that keeps all accounts.</summary>
    public string State { get; init; } = Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
        "OVMod",
        "server.db");

    /// <summary>The built content; found beside the program when not given.</summary>
    public string? Content { get; init; }

    /// <summary>0 takes any free port.</summary>
    public int Port { get; init; }

    public int TcpPort { get; init; }

    /// <summary>Opens the control door, see <see cref="Doors.ControlDoor"/>.</summary>
    public bool Control { get; init; }

    /// <summary>For games that run faster than the clock, as driven ones do: a victory counts however soon it is reported.</summary>
    public bool FastBattles { get; init; }

    /// <summary>End when the standard input ends: a server that the game has started never outlives it.</summary>
    public bool Follow { get; init; }

    /// <summary>With a number here the server draws the same in every run, see <see cref="Dice"/>.</summary>
    public int? Luck { get; init; }

    /// <summary>
    /// What new accounts begin with, by its name in "content/server/starter.json". The variable OVMOD_SEED chooses it for
    /// a server that the game starts.
    /// </summary>
    public string Seed { get; init; } = Environment.GetEnvironmentVariable("OVMOD_SEED") is { Length: > 0 } seed ? seed : "new";

    public static ServerOptions Parse(string[] args)
    {
        var options = new ServerOptions();
        for (var i = 0; i < args.Length; i++)
        {
            string Value() => ++i < args.Length ? args[i] : throw new ArgumentException($"{args[i - 1]} needs a value");
            options = args[i] switch
            {
                "--state" => options with { State = Value() },
                "--content" => options with { Content = Value() },
                "--port" => options with { Port = int.Parse(Value()) },
                "--tcp-port" => options with { TcpPort = int.Parse(Value()) },
                "--seed" => options with { Seed = Value() },
                "--luck" => options with { Luck = int.Parse(Value()) },
                "--control" => options with { Control = true },
                "--fast-battles" => options with { FastBattles = true },
                "--follow" => options with { Follow = true },
                _ => throw new ArgumentException($"Unknown option {args[i]}"),
            };
        }

        return options;
    }
}
