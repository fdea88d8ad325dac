namespace OVMod.UI.RvR;

/// <summary>A black or a white hole.</summary>
public sealed class BlackholeDialog : BattlePointDialog;
