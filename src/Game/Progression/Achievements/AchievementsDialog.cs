namespace OVMod.UI;

/// <summary>Achievements by category.</summary>
public abstract partial class AchievementsDialog : Dialog
{
    protected virtual void updateList() => NotBuilt.Yet();
}
