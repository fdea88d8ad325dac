namespace OVMod.UI.RvR;

/// <summary>Both captains, with their ranks in the war.</summary>
public partial class RvRMatchInfoDialog : MatchInfoDialog;
