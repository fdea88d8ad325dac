namespace OVMod.UI;

/// <summary>The rewards of the daily check-in.</summary>
public partial class CheckInRewardListDialog
{
    public void SetDays(uint days) => NotBuilt.Yet();
}
