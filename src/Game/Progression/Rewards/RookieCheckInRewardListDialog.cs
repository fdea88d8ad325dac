namespace OVMod.UI;

/// <summary>The rewards of a newcomer's check-ins.</summary>
public partial class RookieCheckInRewardListDialog
{
    /// <summary>The days so far, of which today's has just been paid.</summary>
    public void SetDays(uint days) => NotBuilt.Yet();
}
