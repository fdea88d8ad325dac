namespace OVMod.UI;

/// <summary>Closes once everything in it is agreed to.</summary>
public partial class TermsAndConditionsDialog : Dialog;
