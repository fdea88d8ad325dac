namespace OVMod.UI;

/// <summary>A line of a siege war's ranking, which has no leagues.</summary>
public sealed class SiegeWarRankerInfo : RankerInfo;
