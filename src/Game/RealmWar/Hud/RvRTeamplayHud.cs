namespace OVMod.UI.RvR;

/// <summary>Team against team.</summary>
public partial class RvRTeamplayHud : UnitPlayHud
{
    public void UpdateAttrBonus() => NotBuilt.Yet();

    protected virtual void OnChangedTactics(OVTactics.Type type) => NotBuilt.Yet();
}
