namespace OVMod.UI;

/// <summary>A row of the achievements.</summary>
public partial class AchievementInfo : Component;
