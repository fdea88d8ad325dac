namespace OVMod.UI;

/// <summary>A marker component without fields or behaviour.</summary>
public sealed class NotiDialog : Component;
