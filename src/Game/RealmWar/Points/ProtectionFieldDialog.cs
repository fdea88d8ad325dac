/*
 * Behaves just as StructureDialog does, since it adds no members.
 */
namespace OVMod.UI.RvR;

public sealed class ProtectionFieldDialog : StructureDialog;
