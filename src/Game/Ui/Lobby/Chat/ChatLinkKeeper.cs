using OVMod.Network;

namespace OVMod.UI;

/// <summary>
/// Keeps the lobby in a chat room, since whispers, gifts and the maintenance notice come over that link. A loss is told
/// once; then it connects again in the background, with growing pauses.
/// </summary>
public sealed class ChatLinkKeeper : Component
{
    /// <summary>Real seconds before an attempt.</summary>
    private const float FirstPause = 1, LongestPause = 30;

    private float m_pause = FirstPause, m_waited;
    private bool m_wasInRoom, m_isTrying;

    /// <summary>A live battle moves the link to its own server and looks after it itself.</summary>
    private static bool IsLinkFree =>
        LobbyNavigationDialog.Instance is { IsSequenceCompleted: true, IsClosing: false } && PlayerManager.LocalPlayer is { Name.Length: > 0 }
        && RtBManager.Instance is { IsMatching: false, IsInRoom: false } && !ChannelManager.Instance.IsConnecting
        && !HttpNetworkManager.IsLost && !WaitingDialog.Instance.Alive();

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
