namespace OVMod.Tools.Captain;

/// <summary>The task of the playing captain.</summary>
/// <param name="Leader">The unit that leads the team: "shrike", "mistral" or "terrapin"</param>
public sealed record CaptainOrders(string Leader)
{
    public Manner Manner { get; init; }

    /// <summary>The run ends when this stage is won; null for the whole campaign.</summary>
    public string? Until { get; init; }

    /// <summary>The half hours, one a day, that are played after the campaign.</summary>
    public int Evenings { get; init; }

    /// <summary>
    /// Stages, points of the realm war like "point6" and planets of the siege war like "planet3", to fight with the account's
    /// team: as it is or, with <see cref="Until"/>, as it stands after that stage.
    /// </summary>
    public IReadOnlyList<string> Trials { get; init; } = [];

    /// <summary>How often each trial is fought.</summary>
    public int Fights { get; init; } = 6;
}
