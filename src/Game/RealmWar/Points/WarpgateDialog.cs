/*
 * Works just as StructureDialog does, with no members of its own.
 */
namespace OVMod.UI.RvR;

public sealed class WarpgateDialog : StructureDialog;
