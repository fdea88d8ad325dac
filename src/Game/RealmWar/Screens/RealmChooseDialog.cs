using OVMod.SubSystem;

namespace OVMod.UI.RvR;

/// <summary>Lets a player without a realm join one. The back key does not close it; a button leads back to the lobby.</summary>
public class RealmChooseDialog : Dialog
{
    private Action? m_callback;

    /// <summary>Called once the server has let the player in.</summary>
    public void SetChooseCallback(Action? callback) => m_callback = callback;

    public void OnRedRealm() => Ask(EREALM_TYPE.REALM_RED);

    public void OnBlueRealm() => Ask(EREALM_TYPE.REALM_BLUE);

    /// <summary>Leads back to the lobby. A lesson about the war ends, since it goes on only in a realm.</summary>
    public void OnLater()
    {
        Close();
        if (TutorialManager.IsProgressing)
            TutorialManager.Instance?.Skip();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        AllowBackKey(false);
    }

    protected override void OnPrepareToClose()
    {
        base.OnPrepareToClose();
        AllowBackKey(true);
    }

    /// <summary>The back key answers the question, as everywhere.</summary>
    private void Ask(EREALM_TYPE realm)
    {
        AllowBackKey(true);
        DialogManager.OptionalMessageIndirect(TextTable.Format("REALM_JOIN_ASK", RvRSystem.RealmName(realm)), () =>
        {
            AllowBackKey(false);
            Join(realm);
        }, () => AllowBackKey(false));
    }

    private void Join(EREALM_TYPE realm) => ServerCall.Send((http, answer) => http.ReqRvRJoin(realm, answer), () =>
    {
        if (!this.Alive())
            return;
        Bus.Send(Message.SYSTEM_UPDATE_FUNCTIONS);
        Close();
        m_callback?.Invoke();
    });

    private static void AllowBackKey(bool allow)
    {
        if (DialogManager.IsValidInstance)
            DialogManager.Instance!.EnableBackProcess = allow;
    }
}
