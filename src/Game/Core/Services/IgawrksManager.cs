using OVMod;
using OVMod.Template;

/// <summary>
/// Passes the game's milestones to the attribution service, and tells it when the game is in front. Here the service is
/// the local event log; the events can also be listened to.
/// </summary>
public sealed class IgawrksManager : SystemSingleton<IgawrksManager>
{
    private const string Service = "attribution";

    private bool m_hasSession;

    /// <summary>The kind of an event (first-time experience or retention) and its name.</summary>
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

    /// <summary>Through which page the player came to the game.</summary>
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
