namespace OVMod.UI;

/// <summary>The lessons can be left early.</summary>
public partial class TutorialHud : PvEPlayHud;
