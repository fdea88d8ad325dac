/*
 * Switches the laboratory's list between four tiers, numbered 0 to 3. While the research system is
 * locked for the player, opening the page also opens a guide, and closing that guide leaves the
 * page again.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI.Research;

/// <summary>The laboratory. Shows the researches of one tier.</summary>
public class ResearchDialog : Dialog
{
    private ResearchListPanel? m_techListPanel;

    public void OnElementary() => Choose(0);

    public void OnIntermediate() => Choose(1);

    public void OnAdvanced() => Choose(2);

    public void OnHardcore() => Choose(3);

    protected override void OnOpened()
    {
        base.OnOpened();
        if (PlayerManager.LocalPlayer?.IsUnlockResearchSystem == true || DialogManager.Open<GuideDialog>("COMMON_GUIDE_DIALOG") is not { } guide)
            return;
        guide.SetMessage("LAB_EXPLAIN");
        guide.AddCloseCallback(() => this.OrNull()?.TryBackKey());
    }

    private void Choose(uint grade)
    {
        // Ignores a tab that is being switched off.
        if (Toggle.Current is { Value: true })
            m_techListPanel.OrNull()?.SetGrade(grade);
    }
}
