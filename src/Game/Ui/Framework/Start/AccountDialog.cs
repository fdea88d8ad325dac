/*
 * Offers sign-in with Google or as a guest. When the dialog has opened it either closes, because a
 * user exists, or reveals the choices; a pressed button then starts a request whose answer arrives
 * in Completed. Success closes the dialog, and failure shows the error and brings the choices
 * back.
 */
namespace OVMod.UI;

/// <summary>Asks how the player wants to sign in. Closes at once if the player is signed in already.</summary>
public class AccountDialog : Dialog
{
    private Node? m_oauthTypeGroup, m_guest;
    private bool m_isSigningIn;

    /// <summary>Signs in with the kind of account that the button's name gives.</summary>
    public void OnSelectedStart(Node button)
    {
        // One request at a time: further presses are ignored until Completed clears the flag.
        if (m_isSigningIn || FirebaseManager.Instance is not { } identity)
            return;
        CloseSubPanels();
        Enum.TryParse(button.Name, out FirebaseManager.EAUTH_TYPE type);
        // Set before the request starts, so that an answer that comes at once can still clear it.
        m_isSigningIn = type is FirebaseManager.EAUTH_TYPE.Google or FirebaseManager.EAUTH_TYPE.Guest;
        if (type == FirebaseManager.EAUTH_TYPE.Google)
        {
            IgawrksManager.FirstTimeExperience("creat_account_try");
            identity.GoogleSignIn(Completed);
        }
        else if (type == FirebaseManager.EAUTH_TYPE.Guest)
            identity.SingnInAnonymouslyAsync(Completed);

        void Completed(bool isSuccess, int error)
        {
            m_isSigningIn = false;
            // The answer may come after the dialog has gone, when there is nothing left to reopen
            // or close.
            if (!this.Alive() || IsClosing)
                return;
            if (!isSuccess)
            {
                DialogManager.MessageIndirect(Utils.Format("SingnIn Err: [{0}]", error));
                OpenSubPanels();
                return;
            }
            if (type == FirebaseManager.EAUTH_TYPE.Google)
            {
                IgawrksManager.FirstTimeExperience("creat_account");
                IgawrksManager.Retention("creat_account");
            }
            Close();
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_oauthTypeGroup.Reveal(false);
        // Guests need a server setting that parses as true; a missing or unreadable value hides
        // the button.
        m_guest.Reveal(bool.TryParse(App.GetConfigServerData(App.EConfigData.auth_guest), out var guests) && guests);
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        DialogManager.CloseWaitingDialog();
        if (FirebaseManager.Instance?.SingnInUser is not null)
        {
            Close();
            return;
        }
        m_oauthTypeGroup.Reveal(true);
        OpenSubPanels();
    }
}
