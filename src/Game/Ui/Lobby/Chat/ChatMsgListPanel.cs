/*
 * Shows one kind of chat as a list of cloned templates and sends what the player types. OnEnable
 * rebuilds the list from the lines that ChannelManager has stored and then subscribes to its
 * events, so that later lines reach AddMessage one by one. OnDisable ends the subscriptions, and
 * the next OnEnable catches up on what came meanwhile. Only the Normal and Whisper types load,
 * listen and send.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using SChatData = OVMod.ChannelManager.SChatData;

namespace OVMod.UI;

/// <summary>The latest lines of one kind of chat, and the field to write the next one.</summary>
public class ChatMsgListPanel : Panel
{
    public enum EPanelType { Normal, Realm, Whisper, Rtb }

    public enum EType { System, Normal }

    /// <summary>The template for one kind of line.</summary>
    public sealed class ElementInfo
    {
        public EType m_type;
        public ChatMsgElement? m_template;
    }

    private const int MAX_ELEMENTS = 50;

    private EPanelType m_type;
    private ElementInfo[] m_elementInfo = [];
    private Label? m_curChannelLabel;
    private ScrollView? m_scrollView;
    private Node? m_emptyGuide;

    /// <summary>The parent of the lines, which puts them one below the other.</summary>
    private Node? m_chatTable;
    private TextInput? m_inputMessage, m_whisperMessage;
    private readonly List<ChatMsgElement> m_chatElementList = [];
    /// <summary>
    /// Counts on after ClearMessageList, so a new clone does not take the name of a removed one:
    /// ELEMENT_000, ELEMENT_001 and so on.
    /// </summary>
    private int m_elementIndex;

    /// <summary>
    /// Realm and Rtb fall under the normal kind here, but Prepare asks for stored lines only for
    /// Normal and Whisper.
    /// </summary>
    private ECHATTING_TYPE Kind => m_type == EPanelType.Whisper ? ECHATTING_TYPE.CHATTING_TYPE_WHISPER : ECHATTING_TYPE.CHATTING_TYPE_NORMAL;

    /// <summary>
    /// Any subtype but NONE uses the System template. If the panel has no template for the type,
    /// AddElement returns null and the line is left out.
    /// </summary>
    public void AddMessage(SChatData line) =>
        AddElement(line.SubType == ChannelManager.ESubType.NONE ? EType.Normal : EType.System)?.SetMessage(line);

    public ChatMsgElement? AddElement(EType type)
    {
        if (FindInfo(type)?.m_template.OrNull() is not { } template)
            return null;
        // Room is made before the new line is added: with 50 lines on show, the oldest at index 0
        // goes, and the count is 50 again afterwards.
        if (m_chatElementList.Count >= MAX_ELEMENTS)
        {
            m_chatElementList[0].Node.Destroy();
            m_chatElementList.RemoveAt(0);
        }
        var element = template.Node.Clone(m_chatTable, Utils.Format("ELEMENT_{0:000}", m_elementIndex++)).Get<ChatMsgElement>()!;
        // OnCreate hides the templates, so the clone has to be switched on.
        element.Node.SetActive(true);
        m_chatElementList.Add(element);
        m_emptyGuide.Reveal(false);
        Delay(0.05f, ShowNewest);
        return element;
    }

    public ElementInfo? FindInfo(EType type) => Array.Find(m_elementInfo, info => info.m_type == type);

    /// <summary>Shows the stored lines, including those that arrived while the panel was hidden.</summary>
    public void Prepare()
    {
        ChangeChannel();
        // The stored lines may include those still on show from the last time, which would appear
        // twice if the list were not emptied first.
        ClearMessageList();
        if (m_type is EPanelType.Normal or EPanelType.Whisper)
            foreach (var line in ChannelManager.Instance.GetChatMsg(Kind) ?? [])
                AddMessage(line);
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
        if (!m_inputMessage.Alive())
            return;
        // Text made only of spaces counts as empty.
        if (m_inputMessage.Value.Trim() is not { Length: > 0 } text)
        {
            m_inputMessage.IsFocused = true; // the receiver's name comes first
            return;
        }
        var channel = ChannelManager.Instance;
        // Outside a room the text stays in its field, to be sent later.
        if (!channel.IsInRoom)
        {
            channel.EnsureRoom(null);
            return;
        }
        if (m_type == EPanelType.Whisper && m_whisperMessage is { Value.Length: 0 })
        {
            m_whisperMessage.IsFocused = true; // the text waits for a receiver
            return;
        }
        // The field is emptied only after the checks above, so a text without a room or a receiver
        // is kept. A text with a forbidden word is cleared and not sent.
        m_inputMessage.Value = "";
        if (ForbiddenWordTable.IsRegistered && ForbiddenWordTable.Instance.IsForbidden(text))
            DialogManager.Message("CANNOT_SENT_MESSAGE");
        else if (m_type == EPanelType.Normal)
            channel.SendNormalMsg(text);
        else if (m_type == EPanelType.Whisper && m_whisperMessage is { Value: { Length: > 0 } receiver })
            channel.SendWhisperMsg(receiver, text);
    }

    public void OnSelectedChannel() => DialogManager.Open("CHAT_CHANNEL_DIALOG");

    /// <summary>
    /// Room 0 leaves the label empty.
    /// </summary>
    public void ChangeChannel() =>
        m_curChannelLabel.Print(ChannelManager.Instance.ChattingRoom is > 0 and var room ? TextTable.Format("CHANNEL_NUMBER", room) : "");

    /// <summary>
    /// Hears ChatDialog.OnSetWhisperUserName only while a whisper panel is enabled.
    /// ChatDialog.SetWhisper therefore needs the tab to be open by the time it sends the name,
    /// which it does after a delay.
    /// </summary>
    public void SetWisperUserName(string name)
    {
        m_whisperMessage.OrNull()?.Value = name;
        m_inputMessage.OrNull()?.IsFocused = true;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var info in m_elementInfo)
            info.m_template.Reveal(false);
        m_inputMessage.OrNull()?.Placeholder = TextTable.Localization("CHAT_HINT");
        m_inputMessage.OrNull()?.LeavesEscape = true;
        m_whisperMessage.OrNull()?.Placeholder = TextTable.Localization("CHAT_HINT_NAME");
        m_whisperMessage.OrNull()?.LeavesEscape = true;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Prepare();
        var chat = ChannelManager.Instance;
        if (m_type == EPanelType.Whisper)
        {
            chat.OnWhisperTypeMsg += AddMessage;
            ChatDialog.OnSetWhisperUserName += SetWisperUserName;
        }
        else if (m_type == EPanelType.Normal)
        {
            chat.OnNormalTypeMsg += AddMessage;
            chat.OnChattingRoomChange += ChangeChannel;
        }
    }

    /// <summary>Gives a text field the focus while the chat is the top dialog, so that the player can type without a click.</summary>
    protected override void OnUpdate()
    {
        // A field that already has the focus keeps it. In a whisper panel the empty receiver field
        // comes first, and once it holds a name the message field is next.
        if (!Keyboard.Focused.Alive() && DialogManager.Instance?.IsOnTop(m_dialog) == true)
            (m_whisperMessage is { Value.Length: 0 } ? m_whisperMessage : m_inputMessage).OrNull()?.IsFocused = true;
    }

    protected override void OnDisable()
    {
        var chat = ChannelManager.Instance;
        // Removing a handler that was not added does nothing, so the type need not be checked as
        // in OnEnable. A handler left behind would add each line twice after the next OnEnable.
        chat.OnWhisperTypeMsg -= AddMessage;
        ChatDialog.OnSetWhisperUserName -= SetWisperUserName;
        chat.OnNormalTypeMsg -= AddMessage;
        chat.OnChattingRoomChange -= ChangeChannel;
        base.OnDisable();
    }

    private void ShowNewest() => m_scrollView.OrNull()?.ResetPosition();
}
