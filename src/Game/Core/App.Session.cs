using System.Diagnostics;
using OVMod.Data;
using OVMod.Instance;
using OVMod.Network;
using OVMod.Scene;
using OVMod.Social;
using OVMod.Template;
using OVMod.UI;

namespace OVMod;

/// <summary>The time played, and how a session ends: clear, restart, reset, quit, sign-out.</summary>
public partial class App
{
    private const float ReportEvery = 10;

    /// <summary>The most seconds to wait for each of the last answers when the program ends.</summary>
    private const float FarewellSeconds = 1;

    private static bool s_clearedPrefs;

    /// <summary>Seconds played in all: the server's number, plus the time since.</summary>
    public static float PlayTime { get; set; }

    /// <summary>Seconds played that have not been reported to the server yet.</summary>
    public static float PlayDeltaTime { get; set; }

    public static bool isPlayTimeInit { get; set; }

    public static bool IsAllowNotification => NetworkUserInfo.Instance.Notification;

    public static void AllowNotification(bool allow)
    {
        NetworkUserInfo.Instance.Notification = allow;
        if (FirebaseManager.IsValidInstance)
            FirebaseManager.Instance!.UpdateAllowNotification();
    }

    /// <summary>Drops everything that belongs to the session.</summary>
    public static void Clear()
    {
        LobbyNavigationDialog.ForgetWayBack();
        Play.LastCompletedStage = null;
        SubSystem.TutorialManager.Instance?.Reset();
        AchievementManager.ResetSystem();
        PlayRecordManager.Reset();
        MailSystem.ResetSystem();
        NotiSystem.ResetSystem();
        FriendSystem.ResetSystem();
        RtBManager.Instance.ResetSystem();
        StopWork<TableManager>();
        StopWork<AssetManager>();
        StopWork<AssetDownloader>();
        TableManager.Clear();
        if (Audio.Manager.IsValidInstance)
            Audio.Manager.Instance!.StopMusic(0);
        if (HttpNetworkManager.IsValidInstance)
            HttpNetworkManager.Instance!.Clear();
        TcpNetworkManager.Instance.ClearNetLock();
        if (TcpRecvParser.IsValidInstance)
            TcpRecvParser.Instance!.ClearPacket();
        PlayerManager.Clear();
    }

    /// <summary>Clears the session and starts again with the first scene. The managers and the downloaded files stay.</summary>
    public static void Restart()
    {
        Clear();
        OVMod.Language.Code = LanguageCode;
        Scenes.Load(0);
    }

    public static void ClearServerPrefs()
    {
        LobbyNavigationDialog.ForgetWayBack();
        AchievementManager.ResetSystem();
        MailSystem.ResetSystem();
        NotiSystem.ResetSystem();
        PlayRecordManager.Reset();
        FriendSystem.ResetSystem();
        Prefs.Clear(Prefs.Type.Server);
    }

    /// <summary>Clears the settings of the player and the server. Works once per process, until <see cref="Reset"/>.</summary>
    public static void ClearPlayerPrefs()
    {
        if (s_clearedPrefs)
            return;
        ClearServerPrefs();
        Prefs.Clear(Prefs.Type.Player);
        s_clearedPrefs = true;
    }

    /// <summary>Tells the player of an error that stops the game, with a choice between trying again and quitting.</summary>
    public static void AskRetry(string textId, Action retry) => UI.DialogManager.Choice(TextTable.Localization(textId), "RETRY", "QUIT", retry, Quit);

    /// <summary>Ends the program after this tick. <see cref="OnApplicationQuit"/> then logs out.</summary>
    public static void Quit()
    {
        if (IgawrksManager.IsValidInstance)
            IgawrksManager.Instance!.EndSession();
        Loop.Quit();
    }

    public static void OnQuit()
    {
        Clear();
        DBMS.Release();
    }

    /// <summary>Logs out, forgets who is signed in, and starts again with the choice of an account.</summary>
    public static void SignOut()
    {
        if (string.IsNullOrEmpty(NetworkUserInfo.Instance.UserToken))
        {
            Forget();
            return;
        }
        AfterReport(static () =>
        {
            if (TcpNetworkManager.Instance.IsConnected)
                TcpNetworkManager.Instance.Req_ExitChannel();
            if (HttpNetworkManager.Instance?.ReqLogout(_ => Forget(), Restart: false) != true)
                Forget();
        });

        static void Forget()
        {
            if (FirebaseManager.IsValidInstance)
                FirebaseManager.Instance!.SignOut();
            NetworkUserInfo.Instance.Forget();
            Prefs.SetString(Prefs.Type.System, nameof(Options.DEVICEID), "");
            ResetSystem();
        }
    }

    /// <summary>Reports the missions' progress first, since the server forgets unreported progress with the session.</summary>
    public static void AfterReport(Action next)
    {
        var isReported = false;
        if (AchievementManager.Counters?.ReportUpdatedAchievements(Reported, quietly: true) != true)
            next();
        else if (!isReported)
            UI.DialogManager.OpenWaitingDialog("SAVING_PROGRESS");

        void Reported()
        {
            isReported = true;
            UI.DialogManager.CloseWaitingDialog();
            next();
        }
    }

    /// <summary>Opens a page in the player's browser. Only web pages: an address may come from a server.</summary>
    public static bool OpenURL(string? url)
    {
        if (!WebRequest.IsWebAddress(url))
        {
            Logger.Error("Not a web page - " + url);
            return false;
        }
        UrlOpener(url!);
        return true;
    }

    /// <summary>Opens a web page in the system's browser. Tests replace it.</summary>
    public static Action<string> UrlOpener { get; set; } = url =>
    {
        try
        {
            Process.Start(new ProcessStartInfo(url) { UseShellExecute = true })?.Dispose();
        }
        catch (Exception e) when (e is System.ComponentModel.Win32Exception or PlatformNotSupportedException)
        {
            Logger.Error($"No browser for {url}: {e.Message}");
        }
    };

    /// <summary>Clears everything but the device's own settings, and restarts. Called when an account is deleted or signed out.</summary>
    protected override void Reset()
    {
        Clear();
        Prefs.Clear(Prefs.Type.Server);
        Prefs.Clear(Prefs.Type.Player);
        PlayerManager.ClearPvPTeamInfo();
        PlayerManager.ClearPvPTagInfo();
        ChannelManager.Instance.ClearChatMsg();
        ChannelManager.Instance.IsWhisper = false;
        Lobby.ResetStaticFlags();
        Restart();
        s_clearedPrefs = false;
    }

    protected override void OnEnable()
    {
        Run(CO_PlayTime());
        Loop.Quitting += OnApplicationQuit;
    }

    protected override void OnDisable() => Loop.Quitting -= OnApplicationQuit;

    /// <summary>Counts the time played and reports it every ten seconds. Time that could not be sent goes with the next report.</summary>
    private IEnumerator<Wait> CO_PlayTime()
    {
        var updateTime = GameTime.Now;
        while (Enabled)
        {
            yield return Wait.Frame;
            if (!isPlayTimeInit)
                continue;
            var elapsed = (float)(GameTime.Now - updateTime);
            PlayTime += elapsed;
            PlayDeltaTime += elapsed;
            updateTime = GameTime.Now;
            if (PlayDeltaTime >= ReportEvery && PlayerManager.LocalPlayer is not null
                && HttpNetworkManager.Instance is { } http && !http.IsPending(HttpNetworkManager.Cmd_Contact)
                && http.ReqContactReward((uint)PlayDeltaTime, 0, OnPlayTimeReported))
                PlayDeltaTime = 0;
        }
    }

    private static void OnPlayTimeReported(HttpRecvData.IRecv result)
    {
        if (result is HttpRecvData.SContactRecv { isSuccess: true } contact)
            PlayTime = contact.PlayTime;
    }

    /// <summary>Stops the routines of a manager, which would otherwise go on into the next session.</summary>
    private static void StopWork<T>() where T : SystemSingleton<T>
    {
        if (SystemSingleton<T>.IsValidInstance)
            SystemSingleton<T>.Instance!.StopRoutines();
    }

    private static void OnApplicationQuit()
    {
        if (TcpNetworkManager.Instance.IsConnected)
            TcpNetworkManager.Instance.Req_ExitChannel();
        if (!string.IsNullOrEmpty(NetworkUserInfo.Instance.UserToken) && HttpNetworkManager.IsValidInstance)
        {
            // The logout ends the session, so the missions' progress must have arrived before.
            if (AchievementManager.Counters?.ReportUpdatedAchievements(null, quietly: true) ?? false)
                PendingWork.WaitIdle(FarewellSeconds);
            if (HttpNetworkManager.Instance!.ReqLogout(null, Restart: false))
                PendingWork.WaitIdle(FarewellSeconds);
        }
        TcpNetworkManager.Instance.Disconnect();
        OnQuit();
    }
}
