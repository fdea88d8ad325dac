using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The title of a boss's entrance.</summary>
public sealed class BossCaptionDialog : CaptionDialog
{
    private Label? m_bossName;

    public void SetName(string name) => m_bossName.Print(name);
}
