namespace KW.UI;

/// <summary>The team screen of the arena in which one unit fights at a time.</summary>
public sealed class PreparePvPTagmatchDialog : PreparePvPDialog;
