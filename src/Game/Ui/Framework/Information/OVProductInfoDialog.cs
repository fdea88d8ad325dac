using OVMod.UI;

namespace OVMod;

/// <summary>Shows the content of a product.</summary>
public class OVProductInfoDialog : Dialog;
