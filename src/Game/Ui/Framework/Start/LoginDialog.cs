/*
 * Collects an id and a password, and remembers the chosen login type. Opening fills in the saved
 * id and selects the saved type; submitting copies both inputs and closes the dialog. The callback
 * runs from OnClosed, and only if the dialog was closed by a submission.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A form for an id and a password. The callback gets them when the form has closed.</summary>
public class LoginDialog : Dialog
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

    /// <summary>
    /// Stores the type at once, so it is kept even if the form is closed without submitting.
    /// </summary>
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
        // The password is checked first and the id only if it passes, so a single refusal is shown
        // at a time.
        if (CheckValidPassword() && CheckValidId())
            DoSubmit();
    }

    /// <summary>
    /// Submits without checking lengths; OnSubmitPassword does that before it calls this. A missing
    /// input counts as empty text.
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
        m_loginType = (ELOGIN_TYPE)Prefs.GetInt(Prefs.Type.Player, LoginType);
        m_isInitialzied = true;
        // A stored value that is neither of the two named types selects the email toggle.
        var chosen = m_loginType switch { ELOGIN_TYPE.LOGIN_WITH_AID => m_toggleAid, ELOGIN_TYPE.LOGIN_WITH_NAME => m_toggleName, _ => m_toggleEmail };
        chosen.OrNull()?.Set(true, quietly: true);
    }

    protected override void OnClosed()
    {
        if (m_isSubmit)
        {
            // The submit callback takes the place of the general close callback, which is removed
            // before the base method runs. Its own field is emptied before the call, so it cannot
            // run twice for one submission.
            var submit = m_submitCallback;
            m_submitCallback = null;
            OnCloseCallback = null;
            submit?.Invoke(m_userId, m_userPw);
        }
        base.OnClosed();
    }

    private void Choose(ELOGIN_TYPE type)
    {
        // Only the toggle that was switched on counts, and only after OnOpened has read the stored
        // type; earlier changes could overwrite it.
        if (m_isInitialzied && Toggle.Current is { Value: true } && type != m_loginType)
            SetLoginType(type);
    }

    private static bool Check(TextInput? input, int least, int most, string refusal)
    {
        // Both limits are inclusive. A missing input gives a null length, which fails the
        // comparisons and is refused like a wrong length.
        if (input.OrNull()?.Length is var length && length >= least && length <= most)
            return true;
        DialogManager.Message(refusal);
        return false;
    }
}
