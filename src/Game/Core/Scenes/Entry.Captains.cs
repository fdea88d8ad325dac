using OVMod.Network;
using OVMod.UI;

namespace OVMod.Scene;

/// <summary>What the start asks when it does not find the captain, or not as he was.</summary>
public sealed partial class Entry
{
    /// <summary>
    /// Set once the signed-in account has a captain on this server, so that a server which has lost it is noticed. Each
    /// server that the player has named has a mark of its own.
    /// </summary>
    private static string HasCaptain => Boot.Settings.IsGuest ? "HAS_CAPTAIN_" + GuestServer : "HAS_CAPTAIN";

    /// <summary>Offers the first captain, and beside him the only other one, or all others after him.</summary>
    private static void OfferCaptains(List<SavedCaptain> captains)
    {
        if (captains is [])
        {
            AskToBeginAnew("CAPTAIN_UNKNOWN", static () => Choose(null));
            return;
        }
        var others = captains.GetRange(1, captains.Count - 1);
        var list = string.Join('\n', captains.Select(static captain => TextTable.Format("LAST_PLAYED", captain.Name, TimeOf(captain))));
        DialogManager.Choice($"{Boot.Settings.ServerFault()}\n{TextTable.Format("CHOOSE_CAPTAIN", list)}".Trim(),
            Label(captains[0]), others switch { [] => "BEGIN_ANEW", [var other] => Label(other), _ => "OTHER_CAPTAINS" },
            () => Choose(captains[0]),
            () =>
            {
                if (others.Count > 1)
                    OfferCaptains(others);
                else
                    Choose(others.FirstOrDefault());
            });

        string Label(SavedCaptain captain) => captains.Count(other => other.Name == captain.Name) > 1 ? TimeOf(captain) : captain.Name;
    }

    private static string TimeOf(SavedCaptain captain) => captain.Played.ToLocalTime().ToString("yyyy-MM-dd HH:mm:ss", Utils.Culture);

    private static void Choose(SavedCaptain? captain)
    {
        if (captain is null)
            ForgetCaptain();
        if (Boot.Settings.ChooseCaptain(captain))
            App.Restart();
        else
            DialogManager.MessageIndirect(TextTable.Format("DATA_NOT_WRITABLE", App.DataPath), App.Restart);
    }

    private static void ForgetCaptain()
    {
        Prefs.Clear(Prefs.Type.Server);
        Prefs.Clear(Prefs.Type.Player);
    }

    /// <summary>Asks what to do if the server has no captain for a player who had one. Goes on for newcomers and for all who are known.</summary>
    private static void AskForLostCaptain(Action next)
    {
        var isKnown = !NetworkUserInfo.Instance.IsNewAccount && !string.IsNullOrEmpty(PlayerManager.LocalPlayer?.Name);
        if (isKnown || Prefs.GetInt(Prefs.Type.Server, HasCaptain) == 0)
        {
            next();
            return;
        }
        DialogManager.HideProgress();
        AskToBeginAnew(Boot.Settings.IsGuest ? "CAPTAIN_UNKNOWN_ELSEWHERE" : "CAPTAIN_UNKNOWN", () =>
        {
            ForgetCaptain();
            next();
        });
    }

    /// <summary>Asks whether to quit or to begin anew. Enter chooses to quit, since that changes no file.</summary>
    private static void AskToBeginAnew(string textId, Action begin) => DialogManager.Choice(TextTable.Localization(textId)!, "QUIT", "BEGIN_ANEW", App.Quit, begin);
}
