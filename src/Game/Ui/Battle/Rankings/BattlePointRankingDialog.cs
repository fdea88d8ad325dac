namespace OVMod.UI;

/// <summary>Who did most for one place.</summary>
public partial class BattlePointRankingDialog : Dialog;
