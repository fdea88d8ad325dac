/*
 * Runs three forms on top of Dialog: one collects a login, one gets a player name accepted, one
 * picks the side of the battle stick. The login form copies its inputs in DoSubmit and hands them
 * to its callback from OnClosed, once closing has ended. The name form stays open through each
 * refusal and closes itself from Answered. Toggle handlers in the login and stick forms do nothing
 * until OnOpened has run, so earlier toggle changes cannot overwrite a stored choice.
 */
using HttpRecvData;
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Network;

namespace OVMod.UI;

/// <summary>An id and a password, handed over once the form has closed.</summary>
public partial class LoginDialog : Dialog
{
    private const string LoginType = "OVMOD_DEV_LOGIN_TYPE", SavedId = "AUTH_ID";

    private TextInput? m_inputId, m_inputPassword;
    private Toggle? m_toggleEmail, m_toggleAid, m_toggleName;
    private string m_userId = "", m_userPw = "";
    private bool m_isSubmit, m_isInitialzied;
    private Action<string, string>? m_submitCallback;
    private ELOGIN_TYPE m_loginType;

    public LoginDialog SetSubmitCallback(Action<string, string>? callback)
    {
        m_submitCallback = callback;
        return this;
    }

    public bool CheckValidId() => Check(m_inputId, Configure.MIN_ID_LENGTH, Configure.MAX_ID_LENGTH, "ID_LENGTH_ERROR");

    public bool CheckValidPassword() =>
        Check(m_inputPassword, Configure.MIN_PASSWORD_LENGTH, Configure.MAX_PASSWORD_LENGTH, "OV_MESSAGE_PASSWORD_LENGTH_ERROR");

    public void SetLoginType(ELOGIN_TYPE type)
    {
        m_loginType = type;
        Prefs.SetInt(Prefs.Type.Player, LoginType, (int)type);
    }

    public void OnToggleEMail() => Choose(ELOGIN_TYPE.LOGIN_WITH_ACCESSID);

    public void OnToggleAccountId() => Choose(ELOGIN_TYPE.LOGIN_WITH_AID);

    public void OnToggleName() => Choose(ELOGIN_TYPE.LOGIN_WITH_NAME);

    public void OnSubmitId() => CheckValidId();

    public void OnSubmitPassword()
    {
        // The password comes first and a failure ends the test, so one press shows at most one
        // message.
        if (CheckValidPassword() && CheckValidId())
            DoSubmit();
    }

    /// <summary>
    /// Copies the values before Close, because OnClosed may follow only after the closing animation
    /// and reads these fields, not the inputs.
    /// </summary>
    public void DoSubmit()
    {
        (m_userId, m_userPw) = (m_inputId?.Value ?? "", m_inputPassword?.Value ?? "");
        m_isSubmit = true;
        Close();
    }

    protected override void OnPrepareToOpen()
    {
        base.OnPrepareToOpen();
        if (m_inputId.Alive())
            m_inputId.Value = OVSecurity.AESDecrypt256(Prefs.GetString(Prefs.Type.Player, SavedId));
        if (m_inputPassword.Alive())
            m_inputPassword.Value = "";
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        // Loaded before a toggle is set, because Choose compares against m_loginType. A value
        // other than the AID and NAME types selects the e-mail toggle.
        m_loginType = (ELOGIN_TYPE)Prefs.GetInt(Prefs.Type.Player, LoginType);
        m_isInitialzied = true;
        var chosen = m_loginType switch { ELOGIN_TYPE.LOGIN_WITH_AID => m_toggleAid, ELOGIN_TYPE.LOGIN_WITH_NAME => m_toggleName, _ => m_toggleEmail };
        chosen.OrNull()?.Set(true, quietly: true);
    }

    protected override void OnClosed()
    {
        // A submitted login replaces the ordinary close callback: with OnCloseCallback cleared,
        // base.OnClosed has nothing to run. Without a submit it stays, and base.OnClosed runs it.
        if (m_isSubmit)
        {
            var submit = m_submitCallback;
            m_submitCallback = null;
            OnCloseCallback = null;
            submit?.Invoke(m_userId, m_userPw);
        }
        base.OnClosed();
    }

    private void Choose(ELOGIN_TYPE type)
    {
        // The toggle must now be on, so switching one off chooses nothing.
        if (m_isInitialzied && Toggle.Current is { Value: true } && type != m_loginType)
            SetLoginType(type);
    }

    private static bool Check(TextInput? input, int least, int most, string refusal)
    {
        // A missing input gives a null length, and comparing null yields false, so it is refused
        // like a text outside the limits. Both limits themselves are allowed.
        if (input.OrNull()?.Length is var length && length >= least && length <= most)
            return true;
        DialogManager.Message(refusal);
        return false;
    }
}

/// <summary>The player's first name. It stays until the server has taken one.</summary>
public partial class PlayerNameDialog : Dialog
{
    private Node? m_nonamedGroup;
    private TextInput? m_inputName;
    private string m_name = "";
    private Action? m_callback;
    private bool m_isAsking;

    public void SetCallback(Action? callback) => m_callback = callback;

    protected override void OnOpened()
    {
        base.OnOpened();
        if (m_inputName is { IsRunning: true })
            m_inputName.IsFocused = true;
    }

    public void OnSelectedSubmit()
    {
        if (m_isAsking || IsClosing)
            return;
        if (m_nonamedGroup is { ActiveSelf: true })
        {
            m_name = m_inputName.OrNull()?.Value ?? "";
            // Refusal tests format, forbidden names and length in that order and gives the first
            // failure. Length counts UTF-8 bytes, so three Hangul syllables count as 9.
            if (Refusal(m_name) is { } refusal)
            {
                DialogManager.Message(refusal);
                return;
            }
        }
        // Set before the request, because Answered clears it and runs at once when there is no
        // manager or ReqPalyerName does not return true.
        m_isAsking = true;
        if (HttpNetworkManager.Instance?.ReqPalyerName(m_name, Answered) != true)
            Answered(null);
    }

    /// <summary>The text id of what is wrong with a name, or none.</summary>
    public static string? Refusal(string name) =>
        !ForbiddenNameTable.IsValidNameFormat(name) ? "THIS_NAME_CANNOT_BE_USED"
        : ForbiddenNameTable.IsRegistered && ForbiddenNameTable.Instance.IsForbidden(name) ? "NAME_CANNOT_BE_USED"
        : System.Text.Encoding.UTF8.GetByteCount(name) is < Configure.MIN_NAME_LENGTH or > Configure.MAX_NAME_LENGTH ? "OV_MESSAGE_NAME_LENGTH_ERROR"
        : null;

    protected override void OnStart()
    {
        base.OnStart();
        m_nonamedGroup.OrNull()?.SetActive(true);
    }

    private void Answered(IRecv? result)
    {
        // Cleared before any return, so that a refused name can be changed and sent again.
        m_isAsking = false;
        // An answer can arrive when the dialog is gone or closing; it is then dropped, with no
        // message and no callback.
        if (!this.Alive() || IsClosing)
            return;
        if (result is not { isSuccess: true })
        {
            DialogManager.MessageIndirect(Utils.SafeFormat(TextTable.Localization("NAME_IS_ALREADY_USED"), m_name));
            return;
        }
        var callback = m_callback;
        m_callback = null;
        callback?.Invoke();
        Close();
    }
}

/// <summary>On which side the stick stands in battles.</summary>
public partial class HandTypeSelectDialog : Dialog
{
    private Toggle? m_leftPad, m_rightPad;
    private bool m_initialized;

    public void OnLeftDPad() => Choose(true);

    public void OnRightDPad() => Choose(false);

    protected override void OnStart()
    {
        base.OnStart();
        m_leftPad.OrNull()?.Set(App.DPad4LeftHands, quietly: true);
        m_rightPad.OrNull()?.Set(!App.DPad4LeftHands, quietly: true);
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        m_initialized = true;
    }

    private void Choose(bool left)
    {
        // Writes the setting at once, without a confirming step, and only when it differs.
        if (m_initialized && Toggle.Current is { Value: true } && App.DPad4LeftHands != left)
            App.DPad4LeftHands = left;
    }
}
