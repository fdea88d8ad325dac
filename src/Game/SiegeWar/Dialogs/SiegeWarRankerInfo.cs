namespace OVMod.UI;

/// <summary>A line of a siege ranking, which knows no leagues.</summary>
public sealed class SiegeWarRankerInfo : RankerInfo;
