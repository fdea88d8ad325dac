namespace OVMod.UI.SiegeWar;

/// <summary>Whose a planet is.</summary>
public enum SiegeOwner { Nobody, Local, Other }
