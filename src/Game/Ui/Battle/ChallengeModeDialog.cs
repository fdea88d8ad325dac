namespace OVMod.UI;

/// <summary>The hub of the modes beside the campaign.</summary>
public partial class ChallengeModeDialog : Dialog
{
    /// <summary>The way back leads to the lobby.</summary>
    public void SetHomeBack() => NotBuilt.Yet();
}
