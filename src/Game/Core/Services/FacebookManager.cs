using System.Text.Json;
using OVMod;
using OVMod.Template;

/// <summary>Reports each start and return of the game to a social platform, and passes on the page that led the player here.</summary>
public sealed class FacebookManager : SystemSingleton<FacebookManager>
{
    private const string NativeUrl = "native_url";

    public static void InitPlugin() => EventLog.Write("social", "activate_app");

    /// <summary>Takes the platform's answer as it came: JSON with JSON inside.</summary>
    public static void DeepLinkCallback(string? rawResult)
    {
        Log.Info("DeepLinkCallback call ");
        if (string.IsNullOrEmpty(rawResult))
            return;
        try
        {
            using var result = JsonDocument.Parse(rawResult);
            using var extras = JsonDocument.Parse(result.RootElement.GetProperty("extras").GetString()!);
            IgawrksManager.SetReferralUrl(extras.RootElement.GetProperty(NativeUrl).GetString()!);
        }
        catch (Exception e) when (e is JsonException or KeyNotFoundException or InvalidOperationException or ArgumentNullException)
        {
            Log.Info("DeepLinkCallback Error: " + e.Message);
        }
    }

    protected override void Initialize()
    {
        base.Initialize();
        InitPlugin();
        DeepLinkCallback(null); // nobody came here by a link
    }

    protected override void OnEnable() => Loop.Paused += OnPause;

    protected override void OnDisable() => Loop.Paused -= OnPause;

    private static void OnPause(bool pauseStatus)
    {
        if (!pauseStatus)
            InitPlugin();
    }
}
