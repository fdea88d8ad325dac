namespace OVMod.UI.Tutorial;

/// <summary>Points at what a lesson wants pressed.</summary>
public partial class GuideIndicator : Dialog
{
    public void OnConfirm() => NotBuilt.Yet();
}
