using OVMod.Template;
using OVMod.UI;

namespace OVMod.Network;

/// <summary>Who is signed in: every request after the login carries the index and the token.</summary>
public sealed class NetworkUserInfo : TSingleton<NetworkUserInfo>
{
    private const uint NotificationBit = 1;

    private uint m_option = NotificationBit;

    /// <summary>0 before the first login.</summary>
    public ulong UserIdx { get; set; }

    public string? UserToken { get; set; }

    public uint Option
    {
        get => m_option;
        set => m_option = value;
    }

    /// <summary>Whether push messages are allowed. Setting it informs the server, and is undone if the server refuses.</summary>
    public bool Notification
    {
        get => (m_option & NotificationBit) != 0;
        set
        {
            var before = m_option;
            m_option = value ? m_option | NotificationBit : m_option & ~NotificationBit;
            UpdateOption(before);
        }
    }

    /// <summary>True when the last login has created the account.</summary>
    public bool IsNewAccount { get; set; }

    /// <summary>Clears the user index and the token at a sign-out.</summary>
    public void Forget()
    {
        UserIdx = 0;
        UserToken = null;
    }

    private void UpdateOption(uint before)
    {
        if (UserIdx == 0 || !HttpNetworkManager.IsValidInstance)
            return;
        ServerCall.Load((http, answer) => http.Req_UpdateOption(answer), null, () =>
        {
            m_option = before;
            if (FirebaseManager.IsValidInstance)
                FirebaseManager.Instance!.UpdateAllowNotification();
            Bus.Send(Message.SYSTEM_UPDATE_NOTICE);
        }, "REQUEST_REFUSED");
    }
}
