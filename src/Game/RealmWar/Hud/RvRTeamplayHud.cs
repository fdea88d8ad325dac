namespace OVMod.UI.RvR;

/// <summary>Team against team.</summary>
public partial class RvRTeamplayHud : VersusHud
{
    public void UpdateAttrBonus() => NotBuilt.Yet();

}
