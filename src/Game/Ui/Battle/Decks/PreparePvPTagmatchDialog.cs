namespace KW.UI;

/// <summary>The team before a tag match.</summary>
public sealed class PreparePvPTagmatchDialog : PreparePvPDialog;
