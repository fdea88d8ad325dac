namespace OVMod.UI.SiegeWar;

/// <summary>Both captains, the unit that fights for each, and the rest of both crews.</summary>
public sealed class SiegeWarTagmatchHud : VersusHud;
