namespace OVMod.UI.SiegeWar;

/// <summary>Who holds a planet.</summary>
public enum SiegeOwner { Nobody, Local, Other }
