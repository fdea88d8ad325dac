namespace OVMod;

/// <summary>A marker component without fields or behaviour.</summary>
public sealed class PagableDialog : Component;
