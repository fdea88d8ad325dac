namespace OVMod.UI.RvR;

/// <summary>A realm's base.</summary>
public sealed class SpaceshipDialog : StructureDialog;
