using OVMod.Instance;

namespace OVMod.UI;

/// <summary>The end of a battle that counts for a ranking.</summary>
public partial class RecordResultDialog : PlayResultDialog
{
    public void SetReward(Asset? asset) => NotBuilt.Yet();
}
