using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>What a battle is called, and what is to be done in it.</summary>
public sealed class MissionInfo : Component
{
    private Label? m_titleLabel, m_commentLabel;

    public void SetTitle(string title) => m_titleLabel.OrNull()?.Text = title;

    public void SetComment(string comment) => m_commentLabel.OrNull()?.Text = comment;
}
