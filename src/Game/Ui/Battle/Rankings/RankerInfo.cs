namespace OVMod.UI;

/// <summary>A row of a ranking.</summary>
public partial class RankerInfo : Component
{
    public virtual void SetRanker(CRanker? ranker) => NotBuilt.Yet();
}
