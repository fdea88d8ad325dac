/*
 * A component for one kind of stat; its setter only calls NotBuilt.Yet.
 */
namespace OVMod.UI;

/// <summary>One kind of stat.</summary>
public partial class SpecifyStatInfo : Component
{
    public void SetStatControler(Stats.Controller? controller, Stats.Controller? baseController) => NotBuilt.Yet();
}
