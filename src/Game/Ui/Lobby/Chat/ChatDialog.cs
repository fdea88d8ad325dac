using OVMod.Engine.Ui;
using OVMod.Social;
using SChatData = OVMod.ChannelManager.SChatData;

namespace OVMod.UI;

/// <summary>The chat: the messages of the player's channel, and whispers. A click on a line opens a menu for its sender.</summary>
public class ChatDialog : Dialog
{
    public sealed class ChatGroup
    {
        public ChatMsgListPanel.EPanelType m_type;
        public Node? m_group;
        public ChatMsgListPanel? m_listPanel;
    }

    private const float WhisperDelay = 0.5f;

    private ChatGroup[] m_chatGroup = [];

    /// <summary>The tabs. Each node is named after an <see cref="ChatMsgListPanel.EPanelType"/>.</summary>
    private Toggle[] m_toggle = [];
    private Node? m_menu, m_notiWhisper;
    private Label? m_menuLabel;
    private SChatData? m_data;
    private ChatMsgListPanel.EPanelType m_panelType;
    private string m_setWhisperUserName = "";

    /// <summary>Sent with the name of the player who shall get the next whisper.</summary>
    public static event Action<string>? OnSetWhisperUserName;

    public void OnToggle(object? toggle)
    {
        if (Toggle.Current is { Value: true } current)
            SetActivePanel(current.Node.Name);
    }

    public void SetActivePanel(string name)
    {
        foreach (var group in m_chatGroup)
        {
            var isChosen = group.m_type.ToString() == name;
            if (isChosen)
                m_panelType = group.m_type;
            group.m_group.Reveal(isChosen);
        }
        OnUpdateNotiTags();
    }

    public void SetToggle(string name)
    {
        foreach (var toggle in m_toggle)
            toggle.Value = toggle.Node.Name == name;
    }

    /// <summary>Updates the mark for unread whispers. While the whispers are shown, they count as read.</summary>
    public void OnUpdateNotiTags()
    {
        if (m_panelType == ChatMsgListPanel.EPanelType.Whisper && ChannelManager.Instance.IsWhisper)
            ChannelManager.Instance.IsWhisper = false;
        m_notiWhisper.Reveal(ChannelManager.Instance.IsWhisper);
    }

    public void SetWhisper(string name)
    {
        SetToggle(nameof(ChatMsgListPanel.EPanelType.Whisper));
        m_setWhisperUserName = name;
        Delay(WhisperDelay, SetWhisperUserName);
    }

    public void SetWhisperUserName()
    {
        OnSetWhisperUserName?.Invoke(m_setWhisperUserName);
        m_setWhisperUserName = "";
    }

    /// <summary>Opens the menu for the captain of a line, or closes it.</summary>
    public void SetUserMenu(SChatData? line)
    {
        m_data = line;
        m_menu.Reveal(m_data is not null);
        m_menuLabel.Print(m_data?.UserName);
    }

    public void OnMenuClose() => SetUserMenu(null);

    public void OnMenuWhisperBtn()
    {
        if (m_data is { } line)
        {
            SetToggle(nameof(ChatMsgListPanel.EPanelType.Whisper));
            OnSetWhisperUserName?.Invoke(line.UserName);
        }
        OnMenuClose();
    }

    // On the player's own line, the next two only close the menu.
    public void OnMenuViewBtn()
    {
        if (m_data is { } line && !IsOwn(line))
        {
            Bus.Send(Message.VIEW_SPECIFY_PLAYER, IdOf(line));
            Close();
        }
        OnMenuClose();
    }

    public void OnFriendBtn()
    {
        if (m_data is { } line && !IsOwn(line))
            FriendSystem.Instance?.AcceptFriend(IdOf(line), null);
        OnMenuClose();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.WHISPER_NOTI_UPDATED, OnUpdateNotiTags);
        foreach (var group in m_chatGroup)
        {
            group.m_listPanel.OrNull()?.SetParent(this);
            group.m_group.Reveal(false);
        }
        m_menu.Reveal(false);
        OnUpdateNotiTags();
    }

    private static bool IsOwn(SChatData line) => IdOf(line) == PlayerManager.LocalPlayer?.Id;

    private static string IdOf(SChatData line) => Utils.Format("{0}", line.UserIdx);
}
