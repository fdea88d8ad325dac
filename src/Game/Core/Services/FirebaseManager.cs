using OVMod.Data;
using OVMod.Template;

namespace OVMod;

/// <summary>Sign-in, push messages, leaderboards and achievements. Everything that an outside service would do happens on this device.</summary>
public sealed class FirebaseManager : SystemSingleton<FirebaseManager>
{
    public enum EAUTH_TYPE
    {
        Unknown = 0,
        Google = 1,
        Guest = 5,
    }

    /// <summary>The server knows an account by its user id, so the id must be kept as secret as a password.</summary>
    public readonly record struct UserInfo(EAUTH_TYPE Type, string ProviderId, string UserId, string? Email);

    public const string DEFAULT_TOPIC = "DefaultTopic";

    private const int AnonymousFailed = 10002, CredentialFailed = 10006;

    private readonly LocalIdentity m_fireBaseAuth = new();
    private Action<bool, int>? m_signInCallback;

    /// <summary>Null while nobody is signed in.</summary>
    public UserInfo? SingnInUser { get; private set; }

    /// <summary>Where push messages for this device would go.</summary>
    public string? MessageReceivedToken { get; private set; }

    public LocalMessaging Messaging { get; } = new();

    /// <summary>Calls back once, with true and 0 or with false and an error number.</summary>
    public void SingnInAnonymouslyAsync(Action<bool, int>? callback) => SignIn(EAUTH_TYPE.Guest, AnonymousFailed, callback);

    public void GoogleSignIn(Action<bool, int>? callback) => SignIn(EAUTH_TYPE.Google, CredentialFailed, callback);

    /// <summary>Signs in with the device's own id, without any service.</summary>
    public void GUIDSingnIn()
    {
        if (LocalIdentity.GetGuestId() is { } id)
            SingnInUser = new UserInfo(EAUTH_TYPE.Guest, id, id, "none");
    }

    /// <summary>The ids of this device's accounts.</summary>
    public static IEnumerable<string> Ids => LocalIdentity.Ids;

    /// <summary>Signs in with an id that can lead to a captain.</summary>
    public void SignIn(Predicate<string> canLead) => m_fireBaseAuth.SignIn(canLead);

    public void SignOut()
    {
        m_fireBaseAuth.SignOut();
        SingnInUser = null;
    }

    /// <summary>Subscribes to push messages or not, as the player has chosen.</summary>
    public void UpdateAllowNotification()
    {
        if (App.IsAllowNotification)
            Messaging.Subscribe(DEFAULT_TOPIC);
        else
            Messaging.Unsubscribe(DEFAULT_TOPIC);
    }

    public void OpenLeaderboards() => EventLog.Write("games", "leaderboards");

    public void OpenAchievements() => EventLog.Write("games", "achievements");

    public void ReportLeaderboardScore(string type, uint score, Action? callback)
    {
        EventLog.Write("games", $"score {type} {score}");
        callback?.Invoke();
    }

    public void UpdateAchievementPoint(Achievement achievement, int point, Action? callback)
    {
        var progress = (double)((float)point / achievement.Point * 100);
        EventLog.Write("games", string.Create(System.Globalization.CultureInfo.InvariantCulture, $"achievement {achievement.PlatformId} {progress:0.##}"));
        callback?.Invoke();
    }

    protected override void Initialize()
    {
        base.Initialize();
        InitMessaging();
        InitAuth();
    }

    protected override void OnDestroy()
    {
        m_fireBaseAuth.Changed -= AuthStateChanged;
        Messaging.MessageReceived -= OnMessageReceived;
        Messaging.TokenReceived -= OnTokenReceived;
        base.OnDestroy();
    }

    private static void OnMessageReceived(LocalMessaging.PushMessage message) => Logger.Trace($"Push message - {message.Title}: {message.Body}");

    private void InitMessaging()
    {
        Messaging.MessageReceived += OnMessageReceived;
        Messaging.TokenReceived += OnTokenReceived;
        Messaging.Register();
        UpdateAllowNotification();
    }

    /// <summary>Picks up the user who was signed in when the game last ran.</summary>
    private void InitAuth()
    {
        m_fireBaseAuth.Changed += AuthStateChanged;
        AuthStateChanged();
    }

    private void OnTokenReceived(string token) => MessageReceivedToken = token;

    private void SignIn(EAUTH_TYPE type, int error, Action<bool, int>? callback)
    {
        SingnInUser = null;
        m_signInCallback = callback;
        if (!m_fireBaseAuth.SignIn(type))
            Answer(false, error);
    }

    private void AuthStateChanged()
    {
        if (m_fireBaseAuth.User is not { } user)
            return;
        SingnInUser = user;
        Answer(true, 0);
    }

    private void Answer(bool isSuccess, int code)
    {
        var callback = m_signInCallback;
        m_signInCallback = null;
        callback?.Invoke(isSuccess, code);
    }
}
