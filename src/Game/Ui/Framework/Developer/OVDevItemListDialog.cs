using OVMod.UI;

namespace OVMod;

/// <summary>All items of the catalogue, to pick from. For testers.</summary>
public sealed class OVDevItemListDialog : Dialog;
