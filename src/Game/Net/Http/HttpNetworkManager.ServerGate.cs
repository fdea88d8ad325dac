namespace OVMod.Network;

/// <summary>Marker folders in the download folder point the game at another set of servers, without a new build.</summary>
public partial class HttpNetworkManager
{
    private static EServerGate s_gate;

    /// <summary>The user's download folder, in which the marker folders are looked for.</summary>
    public static string MarkerFolder { get; set; } =
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile, Environment.SpecialFolderOption.DoNotVerify), "Downloads");

    /// <summary>
    /// Returns the set of servers that a marker folder chooses. Looks for the folders at each call. Their names must be all
    /// lower or all upper case.
    /// </summary>
    public static EServerGate GetServer()
    {
        s_gate = Enum.GetValues<EServerGate>().Where(gate => gate != EServerGate.pl_live).FirstOrDefault(IsMarked);
        return s_gate;
    }

    private static bool IsMarked(EServerGate gate) =>
        Directory.Exists($"{MarkerFolder}/{gate}") || Directory.Exists($"{MarkerFolder}/{gate.ToString().ToUpperInvariant()}");
}
