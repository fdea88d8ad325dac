using OVMod.Network;

namespace OVMod.UI;

/// <summary>
/// Keeps the lobby connected to a chat room, because whispers, gifts and maintenance notices come over that connection.
/// After a loss it tells the player once and reconnects in the background, with growing pauses.
/// </summary>
public sealed class ChatLinkKeeper : Component
{
    /// <summary>The pause before an attempt to connect, in seconds of real time. It doubles with each failed attempt.</summary>
    private const float FirstPause = 1, LongestPause = 30;

    private float m_pause = FirstPause, m_waited;
    private bool m_wasInRoom, m_isTrying;

    /// <summary>
    /// Whether the lobby may connect now. A live battle uses the connection for its own server and keeps it up itself. Messages
    /// are answered first, since one of them may say that the server closes.
    /// </summary>
    private static bool IsLinkFree =>
        LobbyNavigationDialog.Instance is { IsSequenceCompleted: true, IsClosing: false } && PlayerManager.LocalPlayer is { Name.Length: > 0 }
        && RtBManager.Instance is { IsMatching: false, IsInRoom: false } && !ChannelManager.Instance.IsConnecting
        && !DialogManager.Instance!.ModalDialog.Alive() && !WaitingDialog.Instance.Alive();

    protected override void OnUpdate()
    {
        var link = TcpNetworkManager.Instance;
        if (ChannelManager.Instance.IsInRoom && !link.IsSilent)
        {
            (m_wasInRoom, m_pause, m_waited) = (true, FirstPause, 0);
            return;
        }
        if (m_isTrying || !IsLinkFree || (m_waited += GameTime.RealDelta) < m_pause)
            return;
        if (link.IsSilent)
            link.Close();
        if (m_wasInRoom && !link.IsConnected)
        {
            DialogManager.Notice("CHAT_LINK_LOST");
            ChannelManager.Instance.AddSystemChatMsg((ushort)ECHATTING_TYPE.CHATTING_TYPE_NORMAL, TextTable.Localization("CHAT_LINK_LOST"));
        }
        (m_wasInRoom, m_isTrying, m_pause, m_waited) = (false, true, Math.Min(m_pause * 2, LongestPause), 0);
        ChannelManager.Instance.EnsureRoom(_ => m_isTrying = false, quietly: true);
    }
}
