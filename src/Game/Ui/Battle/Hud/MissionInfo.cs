using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows a battle's name and its objective.</summary>
public sealed class MissionInfo : Component
{
    private Label? m_titleLabel, m_commentLabel;

    public void SetTitle(string title) => m_titleLabel.Print(title);

    public void SetComment(string comment) => m_commentLabel.Print(comment);
}
