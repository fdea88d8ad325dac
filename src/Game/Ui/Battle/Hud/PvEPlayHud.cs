namespace OVMod.UI;

/// <summary>The battles of the campaign and the daily modes.</summary>
public partial class PvEPlayHud : UnitPlayHud;
