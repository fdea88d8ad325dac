using OVMod.UI;

namespace OVMod;

/// <summary>Lets a tester pick from all items of the catalogue.</summary>
public sealed class OVDevItemListDialog : Dialog;
