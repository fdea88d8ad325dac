/*
 * Adds nothing to RvRResultDialog, so DescribeDefenders gives an empty text.
 */
namespace OVMod.UI.RvR;

public sealed class RvRShipResultDialog : RvRResultDialog;
