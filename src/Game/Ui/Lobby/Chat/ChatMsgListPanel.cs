using OVMod.Data;
using OVMod.Engine.Ui;
using SChatData = OVMod.ChannelManager.SChatData;

namespace OVMod.UI;

/// <summary>The latest lines of one kind of chat, and the field for the next one.</summary>
public class ChatMsgListPanel : Panel
{
    public enum EPanelType { Normal, Realm, Whisper, Rtb }

    private const int MAX_ELEMENTS = 50;

    private EPanelType m_Type;
    private ChatMsgElement? m_normalTemplate, m_systemTemplate;
    private Label? m_curChannelLabel;
    private ScrollView? m_scrollView;
    private Node? m_emptyGuide;

    /// <summary>Holds the lines below each other.</summary>
    private Node? m_chatTable;
    private TextInput? m_inputMessage, m_whisperMessage;
    private readonly List<ChatMsgElement> m_chatElementList = [];
    private int m_elementIndex;

    public void AddMessage(SChatData line)
    {
        var template = line.SubType == ChannelManager.ESubType.NONE && line.Type != (ushort)ECHATTING_TYPE.CHATTING_TYPE_NOTICE ? m_normalTemplate : m_systemTemplate;
        if (!template.Alive())
            return;
        if (m_chatElementList.Count >= MAX_ELEMENTS)
        {
            m_chatElementList[0].Node.Destroy();
            m_chatElementList.RemoveAt(0);
        }
        var element = template.Node.Clone(m_chatTable, Utils.Format("ELEMENT_{0:000}", m_elementIndex++)).Get<ChatMsgElement>()!;
        element.Node.SetActive(true);
        element.SetMessage(line);
        m_chatElementList.Add(element);
        m_emptyGuide.Reveal(false);
        Delay(0.05f, ShowNewest);
    }

    public void ClearMessageList()
    {
        foreach (var element in m_chatElementList)
            element.Node.Destroy();
        m_chatElementList.Clear();
        m_emptyGuide.Reveal(true);
        m_scrollView.OrNull()?.ResetPosition();
    }

    public void OnSubmit()
    {
        if (!m_inputMessage.Alive() || m_inputMessage.Value.Trim() is not { Length: > 0 } text)
            return;
        var channel = ChannelManager.Instance;
        if (!Network.TcpNetworkManager.Instance.IsConnected)
        {
            channel.Rejoin(); // the line stays in its field until it can be sent
            return;
        }
        m_inputMessage.Value = "";
        if (ForbiddenWordTable.IsRegistered && ForbiddenWordTable.Instance.IsForbidden(text))
            DialogManager.Message("CANNOT_SENT_MESSAGE");
        else if (m_Type == EPanelType.Normal)
            channel.SendNormalMsg(text);
        else if (m_Type == EPanelType.Whisper && m_whisperMessage is { Value: { Length: > 0 } receiver })
            channel.SendWhisperMsg(receiver, text);
    }

    public void OnSelectedChannel() => DialogManager.Open("CHAT_CHANNEL_DIALOG");

    public void ChangeChannel()
    {
        if (m_curChannelLabel.Alive())
            m_curChannelLabel.Text = TextTable.Format("CHANNEL_NUMBER", ChannelManager.Instance.ChattingRoom);
    }

    public void SetWisperUserName(string name)
    {
        if (m_whisperMessage.Alive())
            m_whisperMessage.Value = name;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_normalTemplate.Reveal(false);
        m_systemTemplate.Reveal(false);
        m_inputMessage.OrNull()?.Placeholder = TextTable.Localization("CHAT_HINT");
        m_whisperMessage.OrNull()?.Placeholder = TextTable.Localization("CHAT_HINT_NAME");
    }

    /// <summary>Lines that came while nobody looked are shown now.</summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        ChangeChannel();
        ClearMessageList();
        var chat = ChannelManager.Instance;
        var isWhisper = m_Type == EPanelType.Whisper;
        foreach (var line in chat.GetChatMsg(isWhisper ? ECHATTING_TYPE.CHATTING_TYPE_WHISPER : ECHATTING_TYPE.CHATTING_TYPE_NORMAL) ?? [])
            AddMessage(line);
        if (isWhisper)
        {
            chat.OnWhisperTypeMsg += AddMessage;
            ChatDialog.OnSetWhisperUserName += SetWisperUserName;
        }
        else
        {
            chat.OnNormalTypeMsg += AddMessage;
            chat.OnChattingRoomChange += ChangeChannel;
        }
    }

    protected override void OnDisable()
    {
        var chat = ChannelManager.Instance;
        chat.OnWhisperTypeMsg -= AddMessage;
        ChatDialog.OnSetWhisperUserName -= SetWisperUserName;
        chat.OnNormalTypeMsg -= AddMessage;
        chat.OnChattingRoomChange -= ChangeChannel;
        base.OnDisable();
    }

    private void ShowNewest() => m_scrollView.OrNull()?.ResetPosition();
}
