using HttpRecvData;
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Network;

namespace OVMod.UI;

/// <summary>Asks a new player for a name. It stays open until the server has accepted one.</summary>
public class PlayerNameDialog : Dialog
{
    private static readonly Color s_calm = new(0.62f, 0.69f, 0.77f), s_wrong = new(1, 0.69f, 0.18f);

    private Node? m_nonamedGroup;
    private TextInput? m_inputName;

    /// <summary>Says how long a name is. It is lit while the typed one is too short or too long.</summary>
    private Label? m_lengthNote;
    private string m_name = "";
    private Action? m_callback;
    private bool m_isAsking;

    public void SetCallback(Action? callback) => m_callback = callback;

    public void OnSelectedSubmit()
    {
        if (m_isAsking || IsClosing)
            return;
        if (m_nonamedGroup is { ActiveSelf: true })
        {
            m_name = m_inputName.OrNull()?.Value ?? "";
            if (Refusal(m_name) is { } refusal)
            {
                DialogManager.Message(refusal);
                return;
            }
        }
        m_isAsking = true;
        if (HttpNetworkManager.Instance?.ReqPalyerName(m_name, Answered) != true)
            Answered(null);
    }

    public void OnTyped()
    {
        var length = LengthOf(m_inputName.OrNull()?.Value ?? "");
        if (m_lengthNote.Alive())
            m_lengthNote.Color = length == 0 || IsAllowed(length) ? s_calm : s_wrong;
    }

    private static int LengthOf(string name) => System.Text.Encoding.UTF8.GetByteCount(name);

    private static bool IsAllowed(int length) => length is >= Configure.MIN_NAME_LENGTH and <= Configure.MAX_NAME_LENGTH;

    /// <summary>The text id that says what is wrong with a name; null if it can be used.</summary>
    public static string? Refusal(string name) =>
        !ForbiddenNameTable.IsValidNameFormat(name) ? "THIS_NAME_CANNOT_BE_USED"
        : ForbiddenNameTable.IsRegistered && ForbiddenNameTable.Instance.IsForbidden(name) ? "NAME_CANNOT_BE_USED"
        : !IsAllowed(LengthOf(name)) ? "OV_MESSAGE_NAME_LENGTH_ERROR"
        : null;

    protected override void OnStart()
    {
        base.OnStart();
        m_nonamedGroup.Reveal(true);
    }

    private void Answered(IRecv? result)
    {
        m_isAsking = false;
        if (!this.Alive() || IsClosing)
            return;
        if (result is not { isSuccess: true })
        {
            if (result is { Code: HttpNetworkManager.ALREADY_EXISTS_NAME })
                DialogManager.MessageIndirect(TextTable.Format("NAME_IS_ALREADY_USED", m_name));
            else if (result is not null)
                ServerCall.TellRefusal(result, "SERVER_FAILED");
            return;
        }
        var callback = m_callback;
        m_callback = null;
        callback?.Invoke();
        Close();
    }
}
