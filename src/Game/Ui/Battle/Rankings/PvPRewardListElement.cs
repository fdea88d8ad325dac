namespace OVMod.UI;

/// <summary>What a tier of the ranking pays.</summary>
public partial class PvPRewardListElement : Component;
