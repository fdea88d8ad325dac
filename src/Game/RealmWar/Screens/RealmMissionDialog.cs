namespace OVMod.UI;

/// <summary>The missions of the realm war.</summary>
public class RealmMissionDialog : AchievementsDialog
{
    protected override void OnStart()
    {
        base.OnStart();
        UpdateList();
    }
}
