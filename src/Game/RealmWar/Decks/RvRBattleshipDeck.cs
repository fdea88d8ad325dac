namespace OVMod.UI.RvR;

/// <summary>Battleship against battleship.</summary>
public partial class RvRBattleshipDeck : RvRDeck
{
    protected override void Request() => NotBuilt.Yet();
}
