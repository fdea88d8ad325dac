namespace OVMod.UI;

/// <summary>The badges of the campaign's episodes.</summary>
public partial class PvEAchievementsDialog : AchievementsDialog
{
    public void SetFilter(string episode, uint difficulty) => NotBuilt.Yet();
}
