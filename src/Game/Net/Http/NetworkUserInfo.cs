using OVMod.Template;

namespace OVMod.Network;

/// <summary>Who is signed in: every request after the login carries the index and the token.</summary>
public sealed class NetworkUserInfo : TSingleton<NetworkUserInfo>
{
    private const uint NotificationBit = 1;

    private uint m_Option = NotificationBit;

    /// <summary>0 before the first login.</summary>
    public ulong UserIdx { get; set; }

    public string? UserToken { get; set; }

    public uint Option
    {
        get => m_Option;
        set => m_Option = value;
    }

    /// <summary>Push messages are allowed. Writing tells the server.</summary>
    public bool Notification
    {
        get => (m_Option & NotificationBit) != 0;
        set
        {
            m_Option = value ? m_Option | NotificationBit : m_Option & ~NotificationBit;
            UpdateOption();
        }
    }

    /// <summary>Signed out: what is sent from here on belongs to nobody.</summary>
    public void Forget()
    {
        UserIdx = 0;
        UserToken = null;
    }

    private static void UpdateOption() => HttpNetworkManager.Instance?.Req_UpdateOption(null);

    /// <summary>The last login has made the account.</summary>
    public bool IsNewAccount { get; set; }
}
