using OVMod.SubSystem;

namespace OVMod.UI.RvR;

/// <summary>Lets a player without a realm join one. The back key does not close it.</summary>
public class RealmChooseDialog : Dialog
{
    /// <summary>The button that leaves the dialog. It is shown once the server has refused the player.</summary>
    private Node? m_leaveObject;
    private Action? m_callback;

    /// <summary>Called once the server has let the player in.</summary>
    public void SetChooseCallback(Action? callback) => m_callback = callback;

    public void OnRedRealm() => Join(EREALM_TYPE.REALM_RED);

    public void OnBlueRealm() => Join(EREALM_TYPE.REALM_BLUE);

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
        m_leaveObject.Reveal(false);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        DialogManager.AllowBackKey(false);
    }

    /// <summary>A page that covers the dialog, such as that of a live match, has the back key.</summary>
    protected override void OnDisable()
    {
        if (!IsClosing)
            DialogManager.AllowBackKey(true);
        base.OnDisable();
    }

    protected override void OnPrepareToClose()
    {
        base.OnPrepareToClose();
        DialogManager.AllowBackKey(true);
    }

    private void Join(EREALM_TYPE realm) => ServerCall.Send((http, answer) => http.ReqRvRJoin(realm, answer), () =>
    {
        if (!this.Alive())
            return;
        Bus.Send(Message.SYSTEM_UPDATE_FUNCTIONS);
        Close();
        m_callback?.Invoke();
    }, () => m_leaveObject.Reveal(true));
}
