namespace OVMod.UI;

/// <summary>Stats as rows.</summary>
public partial class StatList : StatInfo;
