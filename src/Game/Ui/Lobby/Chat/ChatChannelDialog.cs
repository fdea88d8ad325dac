/*
 * Reads a channel number from the text field and asks ChannelManager for that room; the answer
 * arrives in OnAnsEnterChattingRoom, which closes the dialog only on success.
 */
using OVMod.Engine.Ui;
using OVMod.Network;

namespace OVMod.UI;

/// <summary>Lets the player change to another chat channel by its number.</summary>
public class ChatChannelDialog : Dialog
{
    private TextInput? m_inputChannel;
    private Label? m_commentLabel;

    public void OnSubmit()
    {
        // TryParse already refuses empty text, "-1" and numbers above 65535, so the request gets
        // only a number within the channel limits.
        if (m_inputChannel.OrNull() is not { } input || !ushort.TryParse(input.Value, out var room) || room is < ChannelManager.ChannelMin or > ChannelManager.ChannelMax)
            DialogManager.Message("INVALID_CHANNEL_NUMBER");
        else
            ChannelManager.Instance.ConnectChattingRoom(room, OnAnsEnterChattingRoom);
    }

    public void OnAnsEnterChattingRoom(bool isSuccess)
    {
        // A failure leaves the dialog open for another try.
        if (!isSuccess)
            DialogManager.Message(TcpNetworkManager.Instance.IsConnected ? "INVALID_CHANNEL_NUMBER" : "CHAT_LINK_LOST");
        else if (this.Alive())
            Close();
    }

    protected override void OnPrepareToOpen()
    {
        base.OnPrepareToOpen();
        m_commentLabel.Print(TextTable.Format("CHATTING_CHANNEL_INFO", ChannelManager.Instance.ChattingRoom, ChannelManager.ChannelMin, ChannelManager.ChannelMax));
    }
}
