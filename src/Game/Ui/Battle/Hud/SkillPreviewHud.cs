namespace OVMod.UI;

/// <summary>Shows what a unit can do; another one can be picked in between.</summary>
public partial class SkillPreviewHud : PvEPlayHud;
