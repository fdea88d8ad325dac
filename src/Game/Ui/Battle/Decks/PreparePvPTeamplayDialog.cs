namespace KW.UI;

/// <summary>The team screen of the arena in which the whole team fights at once.</summary>
public sealed class PreparePvPTeamplayDialog : PreparePvPDialog;
