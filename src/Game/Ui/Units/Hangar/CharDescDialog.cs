namespace OVMod.UI;

/// <summary>Describes one unit of the catalogue.</summary>
public sealed class CharDescDialog : CharRankDialog;
