using OVMod.Network;
using OVMod.UI;

namespace OVMod.Scene;

/// <summary>What the start asks when it does not find the captain, or not as he was.</summary>
public sealed partial class Entry
{
    private const string TimeForm = "yyyy-MM-dd HH:mm";

    /// <summary>
    /// Set once the signed-in account has a captain on this server, so that a server which has lost it is noticed. Each
    /// server that the player has named has a mark of its own.
    /// </summary>
    private static string HasCaptain => Boot.Settings.IsGuest ? "HAS_CAPTAIN_" + GuestServer : "HAS_CAPTAIN";

    /// <summary>Offers to put back the copies of lost files. Who does not want that can go on without.</summary>
    private static void OfferCopies(List<LostFile> small, LostFile? server)
    {
        if (server is { Found.State: FileState.Keyless })
        {
            if (small.Count == 0)
            {
                OfferKey(server);
                return;
            }
            server = null; // the next start asks about it
        }
        LostFile[] lost = server is null ? [.. small] : [.. small, server];
        if (server is { Found.CopyTime: null })
        {
            AskToLeaveCaptain(TextTable.Format("FILE_LOST_FOR_GOOD", server.Name), lost);
            return;
        }
        var text = TextTable.Format(server switch { null => "FILES_LOST", { Found.State: FileState.Behind } => "FILES_OLD", _ => "FILES_LOST_SINCE" },
            string.Join('\n', lost.Select(FaultOf)), server?.Found.CopyTime?.ToLocalTime().ToString(TimeForm, Utils.Culture));
        if (Array.TrueForAll(lost, static file => file.Name == CaptainFiles.Settings || file.Found.State == FileState.Behind))
            DialogManager.Choice(text, "PUT_BACK", "GO_ON_WITHOUT", PutBack, () => Decide(lost, static file => file.GoOn()));
        else
            DialogManager.Choice(text, "PUT_BACK", "BEGIN_ANEW", PutBack, () => AskToLeaveCaptain(TextTable.Localization("BEGIN_WITHOUT_CAPTAIN"), lost));

        void PutBack() => Decide(lost, static file => file.PutBack());
    }

    /// <summary>Offers a new key to the captain whom the server's file holds, although none leads to him.</summary>
    private static void OfferKey(LostFile server) =>
        DialogManager.Choice(TextTable.Format("CAPTAIN_WITHOUT_KEY", server.Name, server.Captain), "PLAY_ON", "BEGIN_ANEW", () =>
        {
            LocalIdentity.SetDamagedFilesAside();
            FirebaseManager.Instance?.SingnInAnonymouslyAsync(null);
            Decide([server], static file => file.PutBack());
        }, () => AskToLeaveCaptain(TextTable.Localization("BEGIN_WITHOUT_CAPTAIN"), server));

    /// <summary>Asks whether to begin anew without these files, which lead to the captain.</summary>
    private static void AskToLeaveCaptain(string text, params LostFile[] lost) => AskToBeginAnew(text, () =>
    {
        ForgetCaptain(); // first, so that a kill in between leads back to the question with its copies
        Decide(lost, static file => file.GoOn());
    });

    private static void Decide(LostFile[] lost, Predicate<LostFile> change)
    {
        var isDone = Array.TrueForAll(lost, change);
        App.ReadFiles();
        if (isDone)
            App.Restart();
        else
            DialogManager.Message(TextTable.Format("DATA_NOT_WRITABLE", App.DataPath), App.Restart);
    }

    private static string FaultOf(LostFile file) => TextTable.Format(file.Found.State switch
    {
        FileState.Missing => "FILE_MISSING",
        FileState.Damaged => "FILE_DAMAGED",
        FileState.Behind => "FILE_OLD",
        _ => "FILE_OF_STRANGERS",
    }, file.Name, file.Found.FileTime.ToLocalTime().ToString(TimeForm, Utils.Culture));

    private static void ForgetCaptain()
    {
        LocalIdentity.SetDamagedFilesAside();
        Prefs.Clear(Prefs.Type.Server);
        Prefs.Clear(Prefs.Type.Player);
    }

    private static bool SeqProcOpenAccountTypes(Sequencer sequencer, Sequencer.NextTriggerCallback next)
    {
        if (LocalIdentity.FindDamagedFile() is not { } file)
            return OpenAccountTypes(next);
        AskToBeginAnew(TextTable.Format("IDENTITY_DAMAGED", file), () =>
        {
            ForgetCaptain();
            OpenAccountTypes(next);
        });
        return false;
    }

    /// <summary>Asks what to do if the server has no captain for a player who had one. Goes on for newcomers and for all who are known.</summary>
    private static void AskForLostCaptain(Action next)
    {
        var isUnknown = NetworkUserInfo.Instance.IsNewAccount || string.IsNullOrEmpty(PlayerManager.LocalPlayer?.Name);
        if (isUnknown && CaptainFiles.FindChanged(App.DataPath) is { Count: > 0 } changed)
        {
            DialogManager.HideProgress();
            OfferCopies(changed, null);
        }
        else if (isUnknown && Prefs.GetInt(Prefs.Type.Server, HasCaptain) != 0)
        {
            DialogManager.HideProgress();
            AskToBeginAnew(TextTable.Localization(Boot.Settings.IsGuest ? "CAPTAIN_UNKNOWN_ELSEWHERE" : "CAPTAIN_UNKNOWN"), () =>
            {
                Prefs.Clear(Prefs.Type.Server);
                Prefs.Clear(Prefs.Type.Player);
                next();
            });
        }
        else
            next();
    }

    /// <summary>Asks whether to quit or to begin anew. Enter chooses to quit, since that changes no file.</summary>
    private static void AskToBeginAnew(string text, Action begin) => DialogManager.Choice(text, "QUIT", "BEGIN_ANEW", App.Quit, begin);
}
