/*
 * Fills the labels of one chat line and keeps its data, so that a click can hand the same line to
 * the menu of the chat dialog.
 */
using OVMod.Engine.Ui;
using SChatData = OVMod.ChannelManager.SChatData;

namespace OVMod.UI;

/// <summary>One chat line. The player's own name is coloured.</summary>
public class ChatMsgElement : Component
{
    private static readonly Color s_own = new(0.36f, 0.88f, 0.54f);

    private Label? m_msgLabel, m_nameLabel;
    private SChatData? m_data;

    public void SetMessage(SChatData line)
    {
        m_data = line;
        m_msgLabel.Print(line.ChatMsg);
        if (!m_nameLabel.Alive())
            return;
        var own = PlayerManager.LocalPlayer?.Name ?? "";
        // A whisper from Ann to Bob reads "Ann >> Bob" on Ann's side, where UserName holds the
        // receiver.
        m_nameLabel.Text = line.bSend && line.Type == (ushort)ECHATTING_TYPE.CHATTING_TYPE_WHISPER ? $"{own} >> {line.UserName}" : line.UserName;
        if (line.bSend || line.UserName == own)
            m_nameLabel.Color = s_own;
    }

    public void OnClick()
    {
        // Lines of another subtype, or a click before SetMessage, open no menu.
        if (m_data is { SubType: ChannelManager.ESubType.NONE } line)
            (DialogManager.Instance?.GetDialog("CHAT_DIALOG") as ChatDialog)?.SetUserMenu(line);
    }
}
