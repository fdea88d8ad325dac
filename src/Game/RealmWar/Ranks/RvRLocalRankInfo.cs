namespace OVMod.UI;

/// <summary>Marks the place of the player's own rank on a screen of the realm war.</summary>
public sealed class RvRLocalRankInfo : LocalRankInfo;
