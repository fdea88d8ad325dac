namespace OVMod.UI;

/// <summary>A ranking, best first.</summary>
public partial class RankerListPanel : Panel
{
    public void UpdateRankerList(uint league, List<CRanker>? rankerList) => NotBuilt.Yet();
}
