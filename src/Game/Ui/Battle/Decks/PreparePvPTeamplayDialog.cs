namespace KW.UI;

/// <summary>The team before a team battle.</summary>
public sealed class PreparePvPTeamplayDialog : PreparePvPDialog;
