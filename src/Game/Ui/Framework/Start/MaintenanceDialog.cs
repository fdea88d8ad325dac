using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Tells the player why the servers are closed.</summary>
public class MaintenanceDialog : Dialog
{
    private Label? m_messageLabel;

    public void SetInfo(string message) => m_messageLabel!.Text = message;
}
