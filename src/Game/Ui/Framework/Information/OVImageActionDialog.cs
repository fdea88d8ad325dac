using OVMod.UI;

namespace OVMod;

/// <summary>Shows an animated picture.</summary>
public class OVImageActionDialog : Dialog;
