using OVMod.Instance;

namespace OVMod.UI;

/// <summary>How far an exploring unit is.</summary>
public partial class ExplorerInfo : Component
{
    public void SetCharacter(Character? unit) => NotBuilt.Yet();
}
