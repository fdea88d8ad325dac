using HttpRecvData;
using OVMod.Instance;

namespace OVMod.UI.RvR;

/// <summary>What the battle changed on the map.</summary>
public partial class RvRResultDialog : RecordResultDialog
{
    public virtual void SetResultInfo(Scene.Play playScene, IRecv? Result, Asset? Reward) => NotBuilt.Yet();
}
