namespace OVMod.UI.RvR;

/// <summary>Battleship against battleship.</summary>
public partial class RvRShipHud : PlayerPlayHud;
