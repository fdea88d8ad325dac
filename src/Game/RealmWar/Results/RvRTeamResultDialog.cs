namespace OVMod.UI.RvR;

public sealed class RvRTeamResultDialog : RvRResultDialog;
