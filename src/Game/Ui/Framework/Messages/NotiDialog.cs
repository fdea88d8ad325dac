namespace OVMod.UI;

/// <summary>Marks a notice's object.</summary>
public sealed class NotiDialog : Component;
