namespace OVMod.UI;

/// <summary>The ranking dialog of a battle point.</summary>
public class BattlePointRankingDialog : Dialog;
