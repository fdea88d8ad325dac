using HttpRecvData;
using OVMod.Engine.Ui;
using OVMod.Network;

namespace OVMod.UI;

/// <summary>The title screen: finds the servers and logs in when the player presses start.</summary>
public class StartDialog : Dialog
{
    private const float ScaleSeconds = 0.35f, FarewellSeconds = 0.5f;

    private Button? m_buttonStart;
    private Node? m_buttonGroup, m_authGroup;

    /// <summary>Says how the player is signed in.</summary>
    private Label? m_labelAuth;
    private Action? m_joinCallback;

    /// <summary>Sets the callback for a successful login. The dialog then closes without its close callbacks.</summary>
    public void SetJoinToServerCallback(Action? callback) => m_joinCallback = callback;

    public void EnableStart() => ShowStart(true);

    public void DisableStart() => ShowStart(false);

    /// <summary>Called by the start button.</summary>
    public void OnStart(object? button)
    {
        if (IsClosing || m_buttonStart is { Enabled: false })
            return;
        DialogManager.ShowProgress();
        DialogManager.OpenWaitingDialog("REQUEST_CONNECTION_INFO");
        DisableStart();
        if (HttpNetworkManager.Instance?.ReqSearchSessionServer(OnSessionServer) != true)
            OnFailed();
    }

    public void OnOption() => DialogManager.OpenOption();

    /// <summary>How the player is signed in is always shown, so there is nothing to open.</summary>
    public void OnOpenSignInfo() { }

    /// <summary>The servers are searched for when the player presses start.</summary>
    public void PrepareServerInfo() { }

    public void OnViewTerms() => WebPages.OpenTerms();

    public void OnViewPrivacy() => WebPages.OpenPrivacy();

    /// <summary>Tells the player and closes the dialog, which leads back to the choice of an account.</summary>
    public void OnConnectionFailed()
    {
        OnConnectionLost();
        DialogManager.Message("CONNECTION_FAILED", () =>
        {
            if (this.Alive())
                Close();
        });
    }

    public void OnConnectionLost()
    {
        DialogManager.HideProgress();
        DialogManager.CloseWaitingDialog();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_buttonStart.Allow(false);
        foreach (var group in (Node?[])[m_buttonGroup, m_authGroup])
            if (group.Alive())
                group.Scale = Vector3.Zero;
        if (m_labelAuth.Alive() && FirebaseManager.IsValidInstance)
            m_labelAuth.Text = TextTable.Localization(
                FirebaseManager.Instance!.SingnInUser?.Type == FirebaseManager.EAUTH_TYPE.Google ? "ACCOUNT_NAMED" : "ACCOUNT_GUEST");
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        EnableStart();
    }

    private void ShowStart(bool on)
    {
        m_buttonStart.Allow(on);
        foreach (var group in (Node?[])[m_buttonGroup, m_authGroup])
            if (group.Alive())
                OVTransform.ScaleTo(group, on ? Vector3.One : Vector3.Zero, ScaleSeconds);
    }

    private void OnSessionServer(IRecv result)
    {
        if (!this.Alive() || IsClosing)
            return;
        if (!result.isSuccess)
        {
            OnFailed();
            return;
        }
        if (FirebaseManager.Instance is not { SingnInUser: { } user } identity)
        {
            OnConnectionLost();
            Close();
            return;
        }
        // The push token is sent only if it is new, and saved only after the server has accepted it.
        var token = identity.MessageReceivedToken;
        var isNew = !string.IsNullOrEmpty(token) && Prefs.GetString(Prefs.Type.System, nameof(App.Options.DEVICEID)) != token;
        if (HttpNetworkManager.Instance?.ReqLogin(user.UserId, user.ProviderId, user.Email ?? "", isNew ? token : null, OnLogin) != true)
            OnFailed();

        void OnLogin(IRecv answer)
        {
            if (!this.Alive() || IsClosing)
                return;
            if (!answer.isSuccess)
            {
                OnFailed();
                return;
            }
            if (isNew)
                App.IsUpdateDeviceID(token!);
            if (HttpNetworkManager.Instance?.ReqSearchServer(_ => Join()) != true)
                Join();
        }
    }

    private void Join()
    {
        if (!this.Alive() || IsClosing)
            return;
        var joined = m_joinCallback;
        m_joinCallback = null;
        OnCloseCallback = null;
        Delay(FarewellSeconds, Close);
        joined?.Invoke();
    }

    private void OnFailed()
    {
        OnConnectionLost();
        OnCloseCallback = null;
        Close();
        DialogManager.MessageIndirect(Error.ErrorMessage(0), App.Restart);
    }
}
