namespace OVMod.UI.SiegeWar;

/// <summary>Both captains before a battle for a planet.</summary>
public partial class SiegeWarMatchInfoDialog : MatchInfoDialog;
