namespace OVMod.UI;

/// <summary>Holds the list of the bonuses.</summary>
public sealed class TeamBonusDialog : Dialog;
