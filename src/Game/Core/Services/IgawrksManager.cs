using OVMod;
using OVMod.Template;

/// <summary>
/// Passes the game's milestones to an attribution service, and tells it while the game is in front. That service is the local
/// event log.
/// </summary>
public sealed class IgawrksManager : SystemSingleton<IgawrksManager>
{
    private const string Service = "attribution";

    private bool m_hasSession;

    /// <summary>Raised for each event with its kind, "FTE" (first-time experience) or "RET" (retention), and its name.</summary>
    public static event Action<string, string>? Sent;

    public static void FirstTimeExperience(string szEvent) => Send("FTE", szEvent);

    public static void Retention(string szEvent) => Send("RET", szEvent);

    public void InitPlugin() => StartSession();

    public void EndSession()
    {
        if (m_hasSession)
            EventLog.Write(Service, "session_end");
        m_hasSession = false;
    }

    public static void OnReceiveDeferredLink(string deeplink) =>
        Log.Info("IgawrksManager - OnReceiveDeferredLink deeplink: " + deeplink);

    /// <summary>Records the page through which the player came to the game.</summary>
    public static void SetReferralUrl(string url) => EventLog.Write(Service, "referral " + url);

    protected override void Initialize()
    {
        base.Initialize();
        InitPlugin();
    }

    protected override void OnEnable() => Loop.Paused += OnPause;

    protected override void OnDisable() => Loop.Paused -= OnPause;

    private void OnPause(bool pauseStatus)
    {
        if (pauseStatus)
            EndSession();
        else
            StartSession();
    }

    private void StartSession()
    {
        m_hasSession = true;
        EventLog.Write(Service, "session_start");
    }

    private static void Send(string kind, string szEvent)
    {
        var name = szEvent.ToLowerInvariant();
        if (IsValidInstance)
            EventLog.Write(Service, $"{kind} {name}");
        Sent?.Invoke(kind, name);
    }
}
