using OVMod.Data;

namespace OVMod.UI;

/// <summary>What a fight may pay.</summary>
public partial class DeckRewardListPanel : Panel
{
    public void SetRewards(IReadOnlyList<Article>? rewards) => NotBuilt.Yet();
}
