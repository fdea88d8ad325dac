using OVMod.UI;

namespace OVMod;

/// <summary>A picture that moves.</summary>
public class OVImageActionDialog : Dialog;
