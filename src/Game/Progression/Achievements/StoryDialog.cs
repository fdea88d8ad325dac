namespace OVMod.UI;

/// <summary>A page of the diary that the player has earned.</summary>
public partial class StoryDialog : Dialog
{
    public void SetAchievement(Ach.Achievement achievement) => NotBuilt.Yet();
}
