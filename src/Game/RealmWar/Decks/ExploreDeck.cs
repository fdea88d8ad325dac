using OVMod.Instance;

namespace OVMod.UI.RvR;

/// <summary>Sends a unit to explore.</summary>
public partial class ExploreDeck : DeckDialog
{
    public void SetBattlePoint(BattlePoint? battlePoint) => NotBuilt.Yet();

    protected override void Request() => NotBuilt.Yet();
}
