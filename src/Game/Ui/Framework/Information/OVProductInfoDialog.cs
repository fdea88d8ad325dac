using OVMod.UI;

namespace OVMod;

/// <summary>What a product holds.</summary>
public class OVProductInfoDialog : Dialog;
