namespace OVMod.UI;

/// <summary>The dialog around a <see cref="TeamBonusListPanel"/>.</summary>
public sealed class TeamBonusDialog : Dialog;
