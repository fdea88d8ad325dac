using OVMod.Instance;

namespace OVMod.UI;

/// <summary>The lobby of another player.</summary>
public partial class SpecifyLobbyDialog : Dialog
{
    public void SetPlayer(SpecifiedPlayer player) => NotBuilt.Yet();
}
