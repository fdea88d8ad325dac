/*
 * Leads the player through the start as a chain of steps that a sequencer runs in the order given
 * in RunSequenceActions. A step returns true to go straight on, or false when a dialog, download
 * or request will call next later, or when the start ends there. Failures lead to a question whose
 * answers restart or quit, so a restart runs the chain from the beginning. After the last step,
 * OnEndSequenceProcess fetches the player, asks the remaining questions and leaves for the next
 * scene.
 */
using System.Net.NetworkInformation;
using System.Text;
using HttpRecvData;
using OVMod.Network;
using OVMod.SubSystem;
using OVMod.UI;

namespace OVMod.Scene;

/// <summary>
/// The first scene, at the start and after every restart: from the configuration server to a logged-in player.
/// </summary>
public sealed partial class Entry : Scene
{
    /// <summary>
    /// Stored under Prefs.Type.System, which ForgetCaptain does not clear, so a player who begins
    /// anew is not asked for the terms again.
    /// </summary>
    private const string TermsChecked = "PELMAR_CHECKED_TERMS";

    /// <summary>
    /// The host, with its port unless that is the scheme's default, so two servers on one host get
    /// different HasCaptain marks. The Uri constructor throws for text that is no absolute address;
    /// HasCaptain and NoServer read this only if IsGuest is true.
    /// </summary>
    private static string GuestServer => new Uri(Boot.Settings.Server).Authority;

    /// <summary>The size in MB that is shown for smaller patches.</summary>
    private const float LeastPatch = 0.1f;

    /// <summary>
    /// Values of service_status in the configuration. Any other number makes
    /// SeqProcVerifyMaintenance ask for a retry.
    /// </summary>
    private const int OpenService = 0, Maintained = 1, UpdateRequired = 2;

    protected override void OnCreate()
    {
        base.OnCreate();
        PrepareMovie();
    }

    protected override bool Initialize()
    {
        if (!base.Initialize())
            return false;
        RegisterSubsystems();
        Audio.Manager.Instance?.PlayProgramMusic(m_openingMusic, 1);
        Delay(1, RunSequenceActions);
        return true;
    }

    /// <summary>Registers the game's systems. They live as long as the process, so after a restart this does nothing.</summary>
    public static void RegisterSubsystems()
    {
        if (!Manager.StartRegister())
            return;
        Manager.Register<Store>();
        Manager.Register<GeneralStore>();
        Manager.Register<ResearchSystem>();
        Manager.Register<RvRSystem>();
        Manager.Register<TutorialManager>();
        Manager.Register<DecalColletionSystem>();
        Manager.Register<ModeSystem>();
        Manager.Register<SiegeWarSystem>();
        Manager.EndRegister();
    }

    /// <summary>
    /// The base class gets the key first, then an intro that may be skipped. While a patch
    /// downloads, skipping is off, so the key asks whether to quit instead of ending the intro.
    /// </summary>
    public override bool OnPressedBackKey()
    {
        if (base.OnPressedBackKey())
            return true;
        if (m_skipableMovie && m_movie is not null)
        {
            StopMedia();
            return true;
        }
        AskToQuit(App.Quit);
        return false;
    }

    /// <summary>
    /// The configuration must come first, since the ad units, the service status and the update
    /// text are read from what it loads. Assets are verified, and patched if needed, before
    /// SeqProcLoadSystemAssets switches to the downloads.
    /// </summary>
    private void RunSequenceActions() => StartSequencedProcess(
        OnEndSequenceProcess,
        SeqPreloadingForDevelopment,
        SeqProcVerifyGetServerConfig,
        SeqProcInitDevicePlugin,
        SeqProcVerifyTerms,
        SeqProcVerifyMaintenance,
        SeqProcVerifyAssets,
        SeqProcLoadSystemAssets,
        SeqProcAnnouncement,
        SeqProcOpenAccountTypes,
        SeqProcLogin);

    private static bool SeqPreloadingForDevelopment(Sequencer sequencer, Sequencer.NextTriggerCallback next) => true;

    /// <summary>
    /// A known server fault skips the network check, because RequestConfig reports it with its own
    /// text. The step returns false in either case; only RequestConfig calls next.
    /// </summary>
    private bool SeqProcVerifyGetServerConfig(Sequencer sequencer, Sequencer.NextTriggerCallback next)
    {
        if (Boot.Settings.ServerFault() is null && !IsReachable(ConfigServer, NetworkInterface.GetIsNetworkAvailable))
        {
            DialogManager.Message("NO_NETWORK", App.Quit);
            return false;
        }
        DialogManager.OpenWaitingDialog("REQUEST_CONNECTION_INFO");
        Run(RequestConfig(next));
        return false;
    }

    /// <summary>Returns whether the server can be reached; one on this machine needs no network.</summary>
    public static bool IsReachable(string server, Func<bool> hasNetwork) =>
        Uri.TryCreate(server, UriKind.Absolute, out var address) && address.IsLoopback || hasNetwork();

    /// <summary>Waits for the game's own server, then fetches the configuration and the language data.</summary>
    private IEnumerator<Wait> RequestConfig(Sequencer.NextTriggerCallback next)
    {
        yield return Wait.Until(Boot.Settings.IsServerReady);
        // Comes before the check for a fault, since OfferCaptains shows the fault together with
        // the captains. Null means that there is nothing to ask; an empty list still leads to the
        // question whether to begin anew.
        if (Boot.Settings.FindCaptains() is { } captains)
        {
            DialogManager.CloseWaitingDialog();
            OfferCaptains(captains);
            yield break;
        }
        if (Boot.Settings.ServerFault() is not null)
        {
            DialogManager.CloseWaitingDialog();
            TellNoServer();
            yield break;
        }
        // The language data is requested only after App.SetConfigServerData has taken the
        // configuration. Systems other than iOS ask for the "aos" path.
        Fetch(ConfigServer, $"{(OperatingSystem.IsIOS() ? "ios" : "aos")}/{AssetDownloader.ProgramVersion}", App.SetConfigServerData, isSuccess =>
        {
            DialogManager.CloseWaitingDialog();
            if (!isSuccess)
            {
                Logger.Warning("GetServerConfig Not!!!!!");
                TellNoServer();
                return;
            }
            DialogManager.OpenWaitingDialog("REQUEST_CONNECTION_INFO");
            Fetch(App.AssetLanguage, "", App.SetLanguageData, hasLanguage =>
            {
                if (hasLanguage)
                {
                    ShowSkipText();
                    if (WaitingDialog.Instance is { } waiting)
                    {
                        waiting.AddCloseCallback(() => next()); // the next dialog must not open below its text
                        waiting.Close();
                    }
                    else
                        next();
                    return;
                }
                DialogManager.CloseWaitingDialog();
                Logger.Warning("Language Not!!!!!");
                App.AskRetry("NO_LANGUAGE_DATA", App.Restart);
            });
        });
    }

    /// <summary>
    /// Prefers the known fault to the general text. A retry first calls RestartServer, if one is
    /// set, and then restarts the program, so the chain waits for the server again.
    /// </summary>
    private static void TellNoServer() => DialogManager.Choice(Boot.Settings.ServerFault() ?? NoServer, "RETRY", "QUIT", () =>
    {
        Boot.Settings.RestartServer?.Invoke();
        App.Restart();
    }, App.Quit);

    private static string NoServer => Boot.Settings.IsGuest
        ? TextTable.Format("SERVER_NOT_REACHED", GuestServer)
        : TextTable.Localization("NO_SERVER");

    /// <summary>
    /// A server named in Boot.Settings wins over the build's addresses, whichever gate is chosen.
    /// </summary>
    private static string ConfigServer
    {
        get
        {
            var settings = BuildSettings.Current;
            var address = HttpNetworkManager.GetServer() switch
            {
                EServerGate.pl_test => settings.ConfigServerTest,
                EServerGate.pl_dev or EServerGate.pl_12 => settings.ConfigServerDev,
                _ => settings.ConfigServer,
            };
            return Boot.Settings.Server.Length > 0 ? Boot.Settings.Server : address;
        }
    }

    /// <summary>Downloads a text and passes it to take. completed gets false when there was no text, or take has thrown an exception.</summary>
    private static void Fetch(string address, string command, Action<string> take, Action<bool> completed)
    {
        var isSent = HttpNetworkManager.Instance?.Get(address, command, data =>
        {
            // An empty answer counts as a failure, so take never sees an empty text.
            if (data.Length == 0)
                return SRecv.Create(HttpNetworkManager.ERROR);
            take(Encoding.UTF8.GetString(data));
            return SRecv.Create(HttpNetworkManager.SUCCESS_WITHINFO);
        }, result => completed(result.isSuccess));
        // Covers both a missing manager, which gives null, and a request that was not sent, so
        // completed is called in these cases too.
        if (isSent != true)
            completed(false);
    }

    private static bool SeqProcInitDevicePlugin(Sequencer sequencer, Sequencer.NextTriggerCallback next)
    {
        // Unit keys are numbered from 0: a count of 3 reads ad_id_0, ad_id_1 and ad_id_2. Missing
        // or empty units are left out. With a count of 0 or no ads manager, the plugin is not
        // started.
        var count = ConfigNumber(App.EConfigData.ad_max_count);
        if (count <= 0 || GoogleMobileAdsManager.Instance is not { } ads)
            return true;
        for (var i = 0; i < count; i++)
            if (App.GetConfigServerData($"{App.EConfigData.ad_id}_{i}") is { Length: > 0 } unit)
                ads.AddUintId(unit);
        ads.InitPlugin();
        return true;
    }

    private static bool SeqProcVerifyTerms(Sequencer sequencer, Sequencer.NextTriggerCallback next)
    {
        if (Prefs.GetInt(Prefs.Type.System, TermsChecked) != 0)
            return true;
        // The mark is set when the dialog closes, so a start that ends before that shows the terms
        // again.
        return Await(DialogManager.OpenTermsDialog(), terms => terms.OnCloseCallback += () =>
        {
            Prefs.SetInt(Prefs.Type.System, TermsChecked, 1);
            next();
        });
    }

    private static bool SeqProcVerifyMaintenance(Sequencer sequencer, Sequencer.NextTriggerCallback next)
    {
        // Debug mode counts as open service, whatever the configuration says.
        switch (App.IsDebugMode ? OpenService : ConfigNumber(App.EConfigData.service_status))
        {
            case OpenService:
                return true;
            case UpdateRequired:
                DialogManager.MessageIndirect(App.GetLanguageData("service_notify_update"), () =>
                {
                    if (App.AppUpdateUrl.Length > 0)
                        App.OpenURL(App.AppUpdateUrl);
                    App.Quit();
                });
                return false;
            // During maintenance, a device that has the directory named by cheat_code goes on.
            // This case must stand before the plain Maintained, which would otherwise take its
            // place.
            case Maintained when App.IsDirectoryExists(App.GetConfigServerData(App.EConfigData.cheat_code)):
                return true;
            case Maintained:
                return Await(DialogManager.OpenMaintenanceDialog(App.GetLanguageData("service_notify_maintenance")), notice => notice.OnCloseCallback += App.Quit);
            default:
                App.AskRetry("ERROR_OCCURRED", App.Restart);
                return false;
        }
    }

    /// <summary>
    /// The intro has two ways in: without a patch, PlayIntro decides whether it is due; with one,
    /// Patch plays it during the download. If the check itself fails, the player is told that there
    /// is no server.
    /// </summary>
    private bool SeqProcVerifyAssets(Sequencer sequencer, Sequencer.NextTriggerCallback next)
    {
        DialogManager.ShowProgress();
        AssetDownloader.Instance!.VerifyAssets(
            (hasUpdate, size) =>
            {
                DialogManager.HideProgress();
                if (hasUpdate)
                    AskForPatch(size, next);
                else
                    PlayIntro(next);
            },
            null,
            () =>
            {
                DialogManager.HideProgress();
                TellNoServer();
            });
        return false;
    }

    /// <summary>
    /// Turns bytes into MB as a fraction: 52428800 bytes show as 50, while 20000 bytes would be
    /// about 0.02 and show as 0.1.
    /// </summary>
    private void AskForPatch(long size, Sequencer.NextTriggerCallback next) => DialogManager.Choice(
        Utils.SafeFormat(App.GetLanguageData("asset_update_string"), Math.Max(LeastPatch, size / (float)(1 << 20))), "LOAD", "QUIT", () => Patch(next), App.Quit);

    private void Patch(Sequencer.NextTriggerCallback next)
    {
        // The intro gets next, not the download. With skipping off, nothing calls next until
        // Completed enables it; if the intro has ended by then, or the scene has none, EnableSkip
        // goes on at once, otherwise the intro plays until its end or a skip.
        PlayMedia(false, next);
        Tell("patch_start");
        Await(DialogManager.OpenUpdateDialog(), dialog =>
        {
            dialog.IgnoreBackKey(); // it asks whether to quit
            dialog.Download(null, Completed);
        });

        void Completed()
        {
            EnableSkip(true);
            Tell("patch_finish");
        }

        static void Tell(string milestone)
        {
            IgawrksManager.FirstTimeExperience(milestone);
            IgawrksManager.Retention(milestone);
        }
    }

    private bool SeqProcLoadSystemAssets(Sequencer sequencer, Sequencer.NextTriggerCallback next)
    {
        // Must come before the loading dialog, so that it loads with the downloads in use.
        AssetManager.UseDownloads();
        Audio.Manager.Instance?.PlayMusic("bgm_title", 1);
        return Await(DialogManager.SystemLoadingDialog(), dialog => dialog.Load(() => next()));
    }

    private static bool SeqProcAnnouncement(Sequencer sequencer, Sequencer.NextTriggerCallback next)
    {
        Logger.Trace("Show announcement.");
        return true;
    }

    private static bool SeqProcOpenAccountTypes(Sequencer sequencer, Sequencer.NextTriggerCallback next) =>
        Await(DialogManager.Open("ACCOUNT_DIALOG"), dialog => dialog.OnCloseCallback += () => next());

    /// <summary>A start screen that closes without a login leads back to the choice of an account.</summary>
    private static bool SeqProcLogin(Sequencer sequencer, Sequencer.NextTriggerCallback next) => Await(DialogManager.OpenStartDialog(), dialog =>
    {
        dialog.SetJoinToServerCallback(() => next());
        dialog.OnCloseCallback += () =>
        {
            // SeqProcLogin is the last step of the chain, so the two steps added here run next,
            // before OnEndSequenceProcess. They must be added before next is called.
            sequencer.AddProcessor(SeqProcOpenAccountTypes);
            sequencer.AddProcessor(SeqProcLogin);
            next();
        };
    });

    /// <summary>
    /// Leaves the step to a dialog. If it could not be opened, the content is damaged, and the player can restart to load it
    /// again.
    /// </summary>
    private static bool Await<T>(T? dialog, Action<T> prepare) where T : Dialog
    {
        // prepare has to connect the dialog to next, since Await does not call it and its false
        // keeps the chain waiting.
        if (dialog.Alive())
            prepare(dialog);
        else
            App.AskRetry("asset_failed_string", App.Restart);
        return false;
    }

    private void OnEndSequenceProcess()
    {
        // Player info comes first and the contact request follows its success. Comparing with true
        // treats a missing manager like a request that was not sent; both end in OnRefused.
        if (HttpNetworkManager.Instance?.ReqPlayerInfo(OnPlayer) != true)
            OnRefused();

        void OnPlayer(IRecv result)
        {
            if (!result.isSuccess || HttpNetworkManager.Instance?.ReqContactReward(0, 0, OnContact) != true)
                OnRefused();
        }

        void OnContact(IRecv result)
        {
            if (!result.isSuccess || result is not SContactRecv contact)
            {
                OnRefused();
                return;
            }
            // Play time continues from the server's value, with the local share back at 0. The
            // flag is set once both values are in place.
            App.PlayTime = contact.PlayTime;
            App.PlayDeltaTime = 0;
            App.isPlayTimeInit = true;
            DialogManager.CloseWaitingDialog();
            AskForLostCaptain(() => AskNewcomer(Leave));
        }

        void Leave()
        {
            // Set only after the questions about a lost captain and a new name, so a start broken
            // off before them leaves no mark and the next one does not take a newcomer for a
            // player whose captain is lost.
            Prefs.SetInt(Prefs.Type.Server, HasCaptain, 1);
            CaptainFiles.Keep(App.DataPath);
            if (OVFadeController.Instance is null)
                NextScene();
            else
                OVFadeController.FadeOut(1, NextScene);
        }

        static void OnRefused()
        {
            DialogManager.CloseWaitingDialog();
            App.AskRetry("ERROR_OCCURRED", App.Restart);
        }
    }

    /// <summary>Asks a player without a name for one, and then on which side the stick should be.</summary>
    private static void AskNewcomer(Action next)
    {
        // If the name dialog cannot be opened, the hand question is left out too and the start
        // goes on.
        if (!string.IsNullOrEmpty(PlayerManager.LocalPlayer?.Name) || DialogManager.Open<PlayerNameDialog>("PLAYER_NAME_DIALOG") is not { } name)
        {
            next();
            return;
        }
        DialogManager.HideProgress();
        // The hand question waits until the name dialog has closed, so the two are not open
        // together. next runs after the second, or at once if that cannot be opened.
        name.AddCloseCallback(() =>
        {
            if (DialogManager.Open("HAND_TYPE_SELECT_DIALOG") is { } hand)
                hand.AddCloseCallback(next);
            else
                next();
        });
    }

    /// <summary>
    /// Missing or unreadable values, such as "1.5", give 0, which means no ads in
    /// SeqProcInitDevicePlugin and open service in SeqProcVerifyMaintenance.
    /// </summary>
    private static int ConfigNumber(App.EConfigData key) =>
        int.TryParse(App.GetConfigServerData(key), System.Globalization.CultureInfo.InvariantCulture, out var number) ? number : 0;
}
