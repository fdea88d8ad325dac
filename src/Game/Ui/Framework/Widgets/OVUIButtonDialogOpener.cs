using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>Opens a dialog by name when its button is pressed. For the chat it first connects and enters a room.</summary>
public sealed class OVUIButtonDialogOpener : Component
{
    private const string Chat = "CHAT_DIALOG";

    [Names("dialog")]
    private string m_dialogName = "";

    public void OnSelected()
    {
        if (m_dialogName != Chat)
        {
            DialogManager.Open(m_dialogName);
            return;
        }
        ChannelManager.Instance.EnsureRoom(_ =>
        {
            if (ChannelManager.Instance.EnterChannel)
                DialogManager.Open(Chat);
        });
    }

    protected override void OnStart() => Get<Button>()?.Click.Add(OnSelected);
}
