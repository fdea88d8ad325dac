namespace OVMod.Tools.Captain;

/// <summary>What the playing captain is to do.</summary>
/// <param name="Leader">The starter that leads the team: "shrike", "mistral" or "terrapin"</param>
public sealed record CaptainOrders(string Leader)
{
    /// <summary>The stage with whose victory the run ends; the whole campaign when null.</summary>
    public string? Until { get; init; }

    /// <summary>Stages that the account's team fights as it is, in place of the campaign.</summary>
    public IReadOnlyList<string> Trials { get; init; } = [];

    /// <summary>How often each trial is fought.</summary>
    public int Fights { get; init; } = 6;
}
