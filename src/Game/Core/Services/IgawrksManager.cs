using OVMod.Template;

/// <summary>
/// Passes the game's milestones to an attribution service. Without one nothing leaves the device; the events can
/// still be listened to.
/// </summary>
public sealed class IgawrksManager : SystemSingleton<IgawrksManager>
{
    /// <summary>The kind of an event (first-time experience or retention) and its name.</summary>
    public static event Action<string, string>? Sent;

    public static void FirstTimeExperience(string szEvent) => Sent?.Invoke("FTE", szEvent.ToLowerInvariant());

    public static void Retention(string szEvent) => Sent?.Invoke("RET", szEvent.ToLowerInvariant());
}
