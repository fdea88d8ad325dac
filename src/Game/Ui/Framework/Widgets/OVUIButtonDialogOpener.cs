using OVMod.Engine.Ui;
using OVMod.Network;
using OVMod.UI;

namespace OVMod;

/// <summary>Its button opens a dialog by name. Before the chat opens, somebody must be on the air.</summary>
public sealed class OVUIButtonDialogOpener : Component
{
    private const string Chat = "CHAT_DIALOG";

    private string m_dialogName = "";

    public void OnSelected()
    {
        var channel = ChannelManager.Instance;
        if (m_dialogName != Chat)
            Open();
        else if (!TcpNetworkManager.Instance.IsConnected || !channel.EnterChannel)
            channel.ConnectChannelServer(App.CurrentTcpServer.m_port, App.CurrentTcpServer.m_address, isConnected =>
            {
                if (isConnected)
                    EnterRoom();
            });
        else if (channel.ChattingRoom == 0)
            EnterRoom();
        else
            Open();

        void EnterRoom() => channel.ConnectChattingRoom(0, _ => Open());
        void Open() => DialogManager.Open(m_dialogName);
    }

    protected override void OnStart() => Get<Button>()?.Click.Add(OnSelected);
}
