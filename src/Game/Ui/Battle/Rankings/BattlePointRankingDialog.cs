namespace OVMod.UI;

/// <summary>Who did most for one place.</summary>
public class BattlePointRankingDialog : Dialog;
